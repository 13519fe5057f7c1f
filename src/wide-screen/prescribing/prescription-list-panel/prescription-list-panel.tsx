import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { PrescriptionActions } from '#/features/prescribing/prescription-actions';
import { PrescriptionForm } from '#/features/prescribing/prescription-form/prescription-form';
import type { PrescriptionFormProps } from '#/features/prescribing/prescription-form/prescription-form-props';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';

/** Prescriptions of the session's visit. The form that writes one takes the place of the list. */
export const PrescriptionListPanel = componentFactory(
  'PrescriptionListPanel',
  ({ Parent }) =>
    class PrescriptionListPanel extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ editMode: false }),
          selectedPrescription: selectors.getSelectedPrescription(state),
        };
      }

      onShowEditForm(_prescription?: PrescriptionRecord): unknown {
        this.setState({ editMode: true });
        return undefined;
      }

      onHideEditForm(): unknown {
        this.setState({ editMode: false });
        return undefined;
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

      renderForm(props?: Partial<PrescriptionFormProps>, tabs?: ReactNode): ReactNode {
        const { visitID, selectedPrescription } = this.getState();
        return (
          <View style={this.style('container')}>
            {tabs}
            <PrescriptionForm
              {...props}
              key={`${visitID}-${props?.medicationMode}`}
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

      renderAddButton(caption: string): ReactNode {
        return (
          <IconButton
            icon="thin-plus"
            caption={caption}
            eventID="addPrescription"
            testID="addPrescription"
            border={1}
            radius={this.styleProp('DEFAULT_ICON_BUTTON_RADIUS')}
            disabled={this.getState('isWriting') || Boolean(this.getState('loadFailure'))}
            onPress={this.onAddMedication}
          />
        );
      }
    },
  { parent: PanelBase, mixins: [PrescriptionActions] },
);
