import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { PrescriptionForm } from '../prescription-form/prescription-form';
import { PrescriptionFragment } from '../prescription-fragment/prescription-fragment';
import { supplyPanelStyles } from './supply-panel-styles';

/** The supplies among the session visit's prescriptions, and the form that writes them. Loads nothing. */
export const SupplyPanel = componentFactory(
  'SupplyPanel',
  ({ Parent }) =>
    class SupplyPanel extends Parent {
      override styleSheet = supplyPanelStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ editMode: false }),
          selectedPrescription: args.selectors.getSelectedPrescription(args.state),
          loadFailure: args.selectors.getPrescriptionLoadFailure(args.state),
        };
      }

      onShowEditForm(): void {
        this.setState({ editMode: true });
      }

      onHideEditForm(): void {
        this.setState({ editMode: false });
      }

      async onEditPrescription({ prescription }: { prescription: PrescriptionRecord }): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionVisitPrescriptionSelectedPrescriptionID(prescription.id));
        this.onShowEditForm();
      }

      async onAddMedication(): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.resetSessionVisitPrescriptionSelectedPrescriptionID());
        this.onShowEditForm();
      }

      override render(): ReactNode {
        const { editMode, visit, selectedPrescription, loadFailure } = this.getState();
        if (editMode) {
          return (
            <View style={this.style('container')}>
              <PrescriptionForm
                key={visit?.id}
                hidePharmacy
                viewOnly={selectedPrescription?.status === 'submitted'}
                onPrescriptionCreated={this.onHideEditForm}
                onPrescriptionUpdated={this.onHideEditForm}
                onPrescriptionDeleted={this.onHideEditForm}
                onCancel={this.onHideEditForm}
              />
            </View>
          );
        }
        return super.render(
          <>
            <PrescriptionFragment
              excludeMedications
              emptyMessage={this.langTerm('no_supplies_saved')}
              onEditPrescription={this.onEditPrescription}
            />
            <NavigationButtons vertical style={this.style('buttonsContainer')}>
              <IconButton
                icon="thin-plus"
                caption={this.langTerm('add_supply')}
                eventID="addPrescription"
                testID="addPrescription"
                border={1}
                radius={this.styleProp('DEFAULT_ICON_BUTTON_RADIUS')}
                activeOpacity={1}
                disabled={Boolean(loadFailure)}
                onPress={this.onAddMedication}
              />
            </NavigationButtons>
          </>,
        );
      }
    },
  PanelBase,
);
