import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { type ButtonDefinitions, ButtonsHelper, type ButtonsHelperProps } from '#/ui/toolkit/buttons/buttons-helper';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { PharmacyActions } from '../pharmacy-actions';
import {
  type PharmacyChoice,
  PharmacySearchFragment,
  type PharmacySearchOptions,
} from '../pharmacy-search-fragment/pharmacy-search-fragment';
import { pharmacySearchPanelStyles } from './pharmacy-search-panel-styles';

export interface PharmacySearchPanelProps extends PanelProps, PharmacySearchOptions, ButtonsHelperProps {
  /** Leaves out the current pharmacy above the search. */
  hidePharmacyInfo?: boolean;
  onCancel?: () => unknown;
  /** Asked by Update; false saves nothing. */
  onSavePharmacy?: (choice: PharmacyChoice) => unknown;
}

/** The current pharmacy, and the search for another. Without `confirmSelection` a choice waits for Update. */
export const PharmacySearchPanel = componentFactory(
  'PharmacySearchPanel',
  ({ Parent }) =>
    class PharmacySearchPanel extends Parent {
      declare readonly props: PharmacySearchPanelProps;
      static defaultProps = {
        confirmSelection: true,
        verticalLayout: true,
      } satisfies Partial<PharmacySearchPanelProps>;
      override styleSheet = pharmacySearchPanelStyles;
      private removeReminder?: () => void;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ pharmacy?: PharmacyRecord }>({}) };
      }

      override getButtons(): ButtonDefinitions {
        const isSaving = this.isWaiting('transition');
        return [
          {
            name: 'cancel',
            isAside: true,
            eventID: 'cancelEditPharmacy',
            testID: 'cancelEditPharmacy',
            caption: this.langTerm('cancel'),
            onPress: this.onCancel,
          },
          {
            name: 'update',
            eventID: 'updateEditPharmacy',
            testID: 'updateEditPharmacy',
            caption: this.langTerm('update'),
            disabled: isSaving,
            waiting: isSaving,
            onPress: this.onSavePharmacy,
          },
        ];
      }

      onPharmacySelect({ pharmacy }: PharmacyChoice): boolean {
        this.setState({ pharmacy });
        this.removeReminder?.();
        const isWanted = this.callProvidedCallback('onPharmacySelect', { pharmacy }) !== false;
        return isWanted && this.props.confirmSelection;
      }

      async onSavePharmacy(): Promise<void> {
        const pharmacy = this.getState('pharmacy');
        if (!pharmacy) {
          this.removeReminder = this.showComplaint(this.langTerm('please_select_a_pharmacy'));
          return;
        }
        if (this.callProvidedCallback('onSavePharmacy', { pharmacy }) === false) return;
        await this.saveSelectedPharmacy(pharmacy);
        await this.callProvidedCallback('onPharmacySaved', { pharmacy });
      }

      onCancel(): unknown {
        return this.callProvidedCallback('onCancel');
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      override render(): ReactNode {
        const { hidePharmacyInfo, confirmSelection, verticalLayout, listStyle, pharmacyRowStyle, onPharmacySaved } =
          this.props;
        return super.render(
          <>
            {!hidePharmacyInfo && <PharmacyRow pharmacy={this.getState('patientPharmacy')} testID="currentPharmacy" />}
            <PharmacySearchFragment
              confirmSelection={confirmSelection}
              verticalLayout={verticalLayout}
              listStyle={listStyle}
              pharmacyRowStyle={pharmacyRowStyle}
              onPharmacySelect={this.onPharmacySelect}
              onPharmacySaved={onPharmacySaved}
            />
            {this._renderButtons()}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [PharmacyActions, ButtonsHelper] },
);
