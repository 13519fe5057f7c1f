import { componentFactory } from '#/component/component-factory';
import type { CardUser } from '#/ui/people/user-card/user-card-base';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { UserCardModal, type UserCardModalProps } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';

export interface PatientReassignedModalProps extends UserCardModalProps {
  /** Speaks to the patient; otherwise to the provider who made the change. */
  patient?: boolean;
  /** The one who takes over. */
  provider?: CardUser;
}

/** The patient now goes to another provider. */
export const PatientReassignedModal = componentFactory(
  'PatientReassignedModal',
  ({ Parent }) =>
    class PatientReassignedModal extends Parent {
      declare readonly props: PatientReassignedModalProps;

      override resolveProps(props: this['props']): this['props'] {
        const { patient } = props;
        return {
          ...super.resolveProps(props),
          title: this.langTerm(patient ? 'you_have_been_assigned_to' : 'the_patient_has_been_successfully_assigned_to'),
          message: this.langTerm(
            patient ? 'you_will_be_seen_as_soon_as_possible' : 'you_will_see_details_once_provider_ends_visit',
          ),
        };
      }

      override getUser(): CardUser {
        return this.props.provider ?? (this.props.patient ? this.getState('provider') : undefined);
      }

      override getButtons(): DialogButtons {
        return super.getButtons({
          caption: this.langTerm(this.props.patient ? 'got_it' : 'okay'),
          testID: 'patientReassignedSuccessfullyModalConfirm',
        });
      }
    },
  UserCardModal,
);
