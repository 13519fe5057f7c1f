import { componentFactory } from '#/component/component-factory';
import { isVisitActiveOrPending } from '#/core/domain/visit-states';
import type { DialogButtons, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';
import { askAbout } from '../../visit-question';
import { ScheduledVisitModal } from '../scheduled-visit-modal/scheduled-visit-modal';

/** An appointment is due, and the patient can join it. */
export const ScheduledVisitAlertModal = componentFactory(
  'ScheduledVisitAlertModal',
  ({ Parent }) =>
    class ScheduledVisitAlertModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        const providerName = props.user?.full_name || 'user';
        return {
          ...super.resolveProps(props),
          title: this.langTerm('visit_is_starting'),
          message: askAbout(
            this,
            props.visit,
            this.langTerm('you_can_now_join_your_visit_with_providername', { providerName }),
          ),
        };
      }

      async onStart(press: DialogPress): CloseOutcome {
        const visit = this.getVisit();
        // As it was shown, so that a refusal tells what has become of it since. A call by now is joined.
        await this.startVisit(isVisitActiveOrPending(visit) ? visit : this.props.visit, true);
        return this.resolve(undefined, 1, press);
      }

      override getButtons(): DialogButtons {
        return [
          this.getDismissButton('AlertVisitModal'),
          { caption: this.langTerm('start'), theme: 'default', onPress: this.onStart },
        ];
      }
    },
  ScheduledVisitModal,
);
