import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { PrescriptionFragment } from '#/features/prescribing/prescription-fragment/prescription-fragment';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { PrescriptionListPanel } from '../prescription-list-panel/prescription-list-panel';
import { supplyPanelStyles } from './supply-panel-styles';

/** The supplies among the session visit's prescriptions, and the form that writes them. Loads nothing. */
export const SupplyPanel = componentFactory(
  'SupplyPanel',
  ({ Parent }) =>
    class SupplyPanel extends Parent {
      override styleSheet = supplyPanelStyles;

      override render(): ReactNode {
        if (this.getState('editMode')) return this.renderForm();
        return super.render(
          <>
            <PrescriptionFragment
              excludeMedications
              emptyMessage={this.langTerm('no_supplies_saved')}
              onEditPrescription={this.onEditPrescription}
            />
            <NavigationButtons vertical style={this.style('buttonsContainer')}>
              {this.renderAddButton(this.langTerm('add_supply'))}
            </NavigationButtons>
          </>,
        );
      }
    },
  PrescriptionListPanel,
);
