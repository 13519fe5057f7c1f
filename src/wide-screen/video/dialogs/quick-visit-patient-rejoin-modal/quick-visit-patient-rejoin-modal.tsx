import { componentFactory } from '#/component/component-factory';
import { QuickVisitModal } from '#/features/video/dialogs/quick-visit-modal/quick-visit-modal';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';

/** Offers the guest the way back into a visit that did not take place. */
export const QuickVisitPatientRejoinModal = componentFactory(
  'QuickVisitPatientRejoinModal',
  ({ Parent }) =>
    class QuickVisitPatientRejoinModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        return {
          ...super.resolveProps(props),
          icon: 'screen-ok-success',
          title: this.langTerm('we_are_sorry_you_were_unable_to_see_your_provider', '{^term}'),
          message: this.langTerm('you_can_rejoin_the_visit_any_time', '{^term}'),
        };
      }

      override getButtons(): DialogButtons {
        return [
          this.getLeaveButton('quickVisitPatientRejoinModalLeave'),
          {
            caption: this.langTerm('rejoin'),
            testID: 'quickVisitPatientRejoinModalRejoin',
            theme: 'default',
            onPress: async (press) => {
              await this.runDataAction('rejoinVisit');
              return this.resolve(undefined, 1, press);
            },
          },
        ];
      }
    },
  QuickVisitModal,
);
