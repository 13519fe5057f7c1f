import { componentFactory } from '#/component/component-factory';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';

/** The guest waits to be let in. */
export const QuickVisitPatientWaitingModal = componentFactory(
  'QuickVisitPatientWaitingModal',
  ({ Parent }) =>
    class QuickVisitPatientWaitingModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          icon: 'clock',
          title: this.langTerm('waiting_for_your_provider', '{^term}'),
          message: this.langTerm('waiting_for_your_provider_to_join_visit'),
        };
      }

      override getButtons(): DialogButtons {
        return [this.getLeaveButton('quickVisitPatientWaitingModalLeave')];
      }
    },
  QuickVisitModal,
);
