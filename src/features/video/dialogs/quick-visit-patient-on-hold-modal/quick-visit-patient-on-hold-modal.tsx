import { componentFactory } from '#/component/component-factory';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';

/** The provider has sent the guest back to wait. */
export const QuickVisitPatientOnHoldModal = componentFactory(
  'QuickVisitPatientOnHoldModal',
  ({ Parent }) =>
    class QuickVisitPatientOnHoldModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          icon: 'pause-circle',
          iconStyle: this.style('iconIssue'),
          title: this.langTerm('your_provider', '{^^term}:'),
          message: this.langTerm('your_provider_has_put_you_on_hold'),
        };
      }

      override getButtons(): DialogButtons {
        return [this.getLeaveButton('quickVisitPatientOnHoldModalLeave')];
      }
    },
  QuickVisitModal,
);
