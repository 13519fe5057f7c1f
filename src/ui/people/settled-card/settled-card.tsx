/*
 * Shows its children while there is no card change, and otherwise a spinner or a failure to load.
 * A change that is no longer under way makes `loadCards` load the family again, and a failure
 * there is kept in the state for `render`.
 */
import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { FreshRecords } from '#/component/fresh-records';
import type { ResolveArgs } from '#/component/store-binding';
import type { OpenWrite } from '#/store/models/open-writes';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { FamilyCards } from '../family-cards';

/** Stands around a card or a pharmacy that is shown, and hides it while another may have taken its place. */
export const SettledCard = componentFactory(
  'SettledCard',
  ({ Parent }) =>
    class SettledCard extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ failure: string | null }>({ failure: null }) };
      }

      /**
       * Lets a failure pass to the caller, unlike `loadCards`, which keeps it for display.
       */
      override loadFreshRecords(): Promise<unknown> {
        return this.loadFamily();
      }

      onStateUpdated_cardChange(change: OpenWrite | undefined): void {
        if (change && !change.isUnderWay) this.runHandler(this.loadCards);
      }

      async loadCards(): Promise<void> {
        // Cleared first, so that a retry shows the spinner in place of the old failure.
        this.setState({ failure: null });
        await this.loadFamily().catch((error) => this.setState({ failure: this.getErrorMessage(error) }));
      }

      override render(): ReactNode {
        const { cardChange, failure } = this.getState();
        if (!cardChange) return this.getChildren();
        // After the change has ended, the spinner stays until `cardChange` is gone or loading has
        // failed.
        if (cardChange.isUnderWay || !failure) return <LoadingSpinner size="small" />;
        return <LoadFailure message={failure} onRetry={this.loadCards} />;
      }
    },
  { mixins: [FreshRecords, FamilyCards] },
);
