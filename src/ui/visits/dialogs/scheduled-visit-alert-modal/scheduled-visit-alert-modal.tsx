import { componentFactory } from '#/component/component-factory';
import type { StoreUpdate } from '#/component/store-binding';
import { isVisitActiveOrPending, isVisitPending } from '#/core/domain/visit-states';
import type { DialogButtons, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { type CloseOutcome, DISMISSAL } from '#/ui/toolkit/dialogs/modal/modal-result';
import { askAbout, describeChange } from '../../visit-question';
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

      override storeWillUpdateState(update: StoreUpdate<this>): void {
        super.storeWillUpdateState(update);
        const isStarted = isVisitPending(update.selectors.getVisit(update.state, this.props.visit));
        // On another phone.
        if (isStarted && !this.isWaiting()) void this.close(DISMISSAL);
      }

      /** After a failure it stays, for another try, unless there is nothing left to start. */
      async onStart(press: DialogPress): CloseOutcome {
        const { visit: seen } = this.props;
        const visit = this.getVisit();
        // As it was shown, so that a refusal tells what has become of it since. A call by now is joined.
        const hasStarted = await this.startVisit(isVisitActiveOrPending(visit) ? visit : seen, true);
        if (!hasStarted && !describeChange(this, seen, this.getVisit())) return false;
        return this.resolve(undefined, hasStarted ? 1 : 0, press);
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
