import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isHistoricalVisit, isVisitActive } from '#/core/domain/visit-states';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { PrescriptionFragment } from '#/features/prescribing/prescription-fragment/prescription-fragment';
import { PrescriptionSubmission } from '#/features/prescribing/prescription-submission';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import type { PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { PrescriptionListPanel } from '../prescription-list-panel/prescription-list-panel';
import { medicationPanelStyles } from './medication-panel-styles';

export interface MedicationPanelProps extends PanelProps {
  /** The form has taken the place of the lists, or gone again. */
  onToggleEditMode?: () => unknown;
}

/** The session visit's prescriptions, with the form that writes them and their submission. Its host loads the lists. */
export const MedicationPanel = componentFactory(
  'MedicationPanel',
  ({ Parent }) =>
    class MedicationPanel extends Parent {
      declare readonly props: MedicationPanelProps;
      static defaultProps = { title: { term: 'prescriptions' } } satisfies Partial<MedicationPanelProps>;
      override styleSheet = medicationPanelStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ medicationMode: true }) };
      }

      override onShowEditForm(prescription?: PrescriptionRecord): unknown {
        this.setState({ medicationMode: !prescription?.is_dme });
        super.onShowEditForm();
        return this.callProvidedCallback('onToggleEditMode');
      }

      override onHideEditForm(): unknown {
        super.onHideEditForm();
        return this.callProvidedCallback('onToggleEditMode');
      }

      toggleMedicationMode(): void {
        this.setState(({ medicationMode }) => ({ medicationMode: !medicationMode }));
      }

      private renderTab(isForMedication: boolean): ReactNode {
        const isCurrent = this.getState('medicationMode') === isForMedication;
        return (
          <View style={this.style('tab', isCurrent && 'currentTab')}>
            <IconButton
              icon={isForMedication ? 'pill' : 'wheelchair'}
              caption={this.langTerm(isForMedication ? 'medication' : 'supply')}
              eventID={isForMedication ? 'selectMedication' : 'selectSupply'}
              testID={isForMedication ? 'medicationIconButton' : 'supplyIconButton'}
              disabled={isCurrent}
              onPress={this.toggleMedicationMode}
            />
          </View>
        );
      }

      private renderTabs(): ReactNode {
        return (
          <View style={this.style('tabs')}>
            {this.renderTab(true)}
            {this.renderTab(false)}
          </View>
        );
      }

      override render(): ReactNode {
        const { visit, editMode, medicationMode, selectedPrescription, savedPrescriptions, loadFailure, isWriting } =
          this.getState();
        if (editMode) {
          const showIconTittle = Boolean(selectedPrescription);
          return this.renderForm({ medicationMode, showIconTittle }, !showIconTittle && this.renderTabs());
        }
        const canSubmit =
          savedPrescriptions.length > 0 && !loadFailure && (isVisitActive(visit) || isHistoricalVisit(visit));
        return super.render(
          <>
            <PrescriptionFragment
              emptyMessage={this.langTerm('no_saved_prescriptions')}
              onEditPrescription={this.onEditPrescription}
            />
            <NavigationButtons vertical style={this.style('buttons')}>
              {this.renderAddButton(this.langTerm('add_medication'))}
              {canSubmit && (
                <Button
                  caption={this.langTerm('submit_all')}
                  eventID="submitAllPrescription"
                  testID="submitAllPrescription"
                  disabled={isWriting || this.isWaiting('data', 'transition')}
                  onPress={this.confirmSubmission}
                />
              )}
            </NavigationButtons>
          </>,
        );
      }
    },
  { parent: PrescriptionListPanel, mixins: [PrescriptionSubmission] },
);
