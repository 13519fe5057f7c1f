import { componentFactory } from '#/component/component-factory';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';

/** The provider has ended the visit, or turned the guest away. */
export const QuickVisitPatientEndedModal = componentFactory(
  'QuickVisitPatientEndedModal',
  ({ Parent }) =>
    class QuickVisitPatientEndedModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          icon: 'phone-with-circle',
          title: this.langTerm('your_provider', '{^^term}:'),
          message: this.langTerm('your_provider_has_ended_this_visit'),
        };
      }

      override getButtons(): DialogButtons {
        return [this.getLeaveButton('quickVisitPatientEndedModalLeave')];
      }
    },
  QuickVisitModal,
);
