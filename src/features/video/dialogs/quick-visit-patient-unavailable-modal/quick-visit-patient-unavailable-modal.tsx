import { componentFactory } from '#/component/component-factory';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';

/** The guest has come to a visit that is over. */
export const QuickVisitPatientUnavailableModal = componentFactory(
  'QuickVisitPatientUnavailableModal',
  ({ Parent }) =>
    class QuickVisitPatientUnavailableModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          icon: 'deny',
          iconStyle: this.style('iconError'),
          title: this.langTerm('looks_like_your_provider', '{^term}'),
          message: this.langTerm('your_provider_is_unavailable_at_this_time'),
        };
      }

      override getButtons(): DialogButtons {
        return [this.getLeaveButton('quickVisitPatientUnavailableModalLeave')];
      }
    },
  QuickVisitModal,
);
