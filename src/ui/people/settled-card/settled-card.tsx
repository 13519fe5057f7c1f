import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { OpenWrite } from '#/store/models/open-writes';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { FamilyCards } from '../family-cards';

interface OwnState {
  /** The change after which the cards were loaded. */
  known: OpenWrite | null;
  failure: string | null;
}

/** Stands around a card that is shown, and hides it while another may be the one that pays. */
export const SettledCard = componentFactory(
  'SettledCard',
  ({ Parent }) =>
    class SettledCard extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<OwnState>({ known: null, failure: null }) };
      }

      onStateUpdated_cardChange(change: OpenWrite | undefined): void {
        if (change && !change.isUnderWay) this.runHandler(this.loadCards);
      }

      async loadCards(): Promise<void> {
        const known = this.getState('cardChange') ?? null;
        this.setState({ failure: null });
        await this.loadFamily().then(
          () => this.setState({ known }),
          (error) => this.setState({ failure: this.getErrorMessage(error) }),
        );
      }

      override render(): ReactNode {
        const { cardChange, known, failure } = this.getState();
        if (!cardChange || cardChange === known) return this.getChildren();
        return failure ? <LoadFailure message={failure} onRetry={this.loadCards} /> : <LoadingSpinner size="small" />;
      }
    },
  { mixins: [FamilyCards] },
);
