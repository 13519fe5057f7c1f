import { componentFactory } from '#/component/component-factory';
import type { VisitRecord } from '#/core/records/visit';
import { type SuppressibleModal, suppressModal } from '#/core/suppressed-modals';
import type { CardUser } from '#/ui/people/user-card/user-card-base';
import type { DialogButton } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { UserCardModal, type UserCardModalProps } from '#/ui/visits/dialogs/user-card-modal/user-card-modal';

export interface ScheduledVisitModalProps extends UserCardModalProps {
  visit: VisitRecord;
}

/** The base of the two prompts about an appointment. `user` is its provider. */
export const ScheduledVisitModal = componentFactory(
  'ScheduledVisitModal',
  ({ Parent }) =>
    class ScheduledVisitModal extends Parent {
      declare readonly props: ScheduledVisitModalProps;

      /** Never the provider of the session's visit, which may be another one. */
      override getUser(): CardUser {
        return this.props.user;
      }

      /** The visit may have moved on while the prompt stood open. */
      getVisit(): VisitRecord {
        const { visit } = this.props;
        return this.getStore(({ state, selectors }) => selectors.getVisit(state, visit)) ?? visit;
      }

      getDismissButton(name: SuppressibleModal): DialogButton {
        return {
          caption: this.langTerm('dismiss'),
          disabled: this.isWaiting(),
          onPress: async (press) => {
            // A device that can't remember it only asks again.
            await suppressModal(this.props.visit.id, name).catch(() => {});
            return this.resolve(undefined, 0, press);
          },
        };
      }
    },
  UserCardModal,
);
