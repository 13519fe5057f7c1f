import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isHistoricalVisit, isVisitActive } from '#/core/domain/visit-states';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { PrescriptionActions } from '../prescription-actions';
import { PrescriptionForm } from '../prescription-form/prescription-form';
import { PrescriptionFragment } from '../prescription-fragment/prescription-fragment';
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
        return {
          ...super.resolveState(args),
          ...this.getState({ editMode: false, medicationMode: true }),
          selectedPrescription: args.selectors.getSelectedPrescription(args.state),
        };
      }

      onShowEditForm(prescription?: PrescriptionRecord): unknown {
        this.setState({ editMode: true, medicationMode: !prescription?.is_dme });
        return this.callProvidedCallback('onToggleEditMode');
      }

      onHideEditForm(): unknown {
        this.setState({ editMode: false });
        return this.callProvidedCallback('onToggleEditMode');
      }

      async onEditPrescription({ prescription }: { prescription: PrescriptionRecord }): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionVisitPrescriptionSelectedPrescriptionID(prescription.id));
        this.onShowEditForm(prescription);
      }

      async onAddMedication(): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.resetSessionVisitPrescriptionSelectedPrescriptionID());
        this.onShowEditForm();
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

      private renderForm(): ReactNode {
        const { medicationMode, selectedPrescription, visitID } = this.getState();
        return (
          <View style={this.style('container')}>
            {!selectedPrescription && (
              <View style={this.style('tabs')}>
                {this.renderTab(true)}
                {this.renderTab(false)}
              </View>
            )}
            <PrescriptionForm
              key={`${visitID}-${medicationMode}`}
              hidePharmacy
              medicationMode={medicationMode}
              showIconTittle={Boolean(selectedPrescription)}
              viewOnly={selectedPrescription?.status === 'submitted'}
              onPrescriptionCreated={this.onHideEditForm}
              onPrescriptionUpdated={this.onHideEditForm}
              onPrescriptionDeleted={this.onHideEditForm}
              onCancel={this.onHideEditForm}
            />
          </View>
        );
      }

      override render(): ReactNode {
        const { visit, editMode, savedPrescriptions, loadFailure } = this.getState();
        if (editMode) return this.renderForm();
        const canSubmit =
          savedPrescriptions.length > 0 && !loadFailure && (isVisitActive(visit) || isHistoricalVisit(visit));
        return super.render(
          <>
            <PrescriptionFragment
              emptyMessage={this.langTerm('no_saved_prescriptions')}
              onEditPrescription={this.onEditPrescription}
            />
            <NavigationButtons vertical style={this.style('buttons')}>
              <IconButton
                icon="thin-plus"
                caption={this.langTerm('add_medication')}
                eventID="addPrescription"
                testID="addPrescription"
                border={1}
                radius={this.styleProp('DEFAULT_ICON_BUTTON_RADIUS')}
                disabled={Boolean(loadFailure)}
                onPress={this.onAddMedication}
              />
              {canSubmit && (
                <Button
                  caption={this.langTerm('submit_all')}
                  eventID="submitAllPrescription"
                  testID="submitAllPrescription"
                  disabled={this.isWaiting('data', 'transition')}
                  onPress={this.confirmSubmission}
                />
              )}
            </NavigationButtons>
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [PrescriptionActions] },
);
