import { componentFactory } from '#/component/component-factory';
import { fetchVisit } from '#/push/visit-event';
import type { DialogButtons, DialogPress } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome } from '#/ui/toolkit/dialogs/modal/modal-result';
import { describeChange, tellChange } from '../../visit-question';
import { ScheduledVisitModal } from '../scheduled-visit-modal/scheduled-visit-modal';

/** Staff have booked an appointment, which the patient must confirm. */
export const ScheduledVisitConfirmModal = componentFactory(
  'ScheduledVisitConfirmModal',
  ({ Parent }) =>
    class ScheduledVisitConfirmModal extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        const { visit, user } = props;
        return {
          ...super.resolveProps(props),
          title: this.langTerm('confirm_visit'),
          message: this.langTerm('patient_has_a_visit_with_provider', {
            patientName: visit.patient_data?.full_name || this.langTerm('patient', '{^term}'),
            time: this.writeDate(visit.scheduled_at, 'proposal'),
            providerName: user?.full_name || 'user',
          }),
        };
      }

      async onConfirm(press: DialogPress): CloseOutcome {
        const { visit: seen } = this.props;
        // No event tells of another hour, and a phone that was locked has missed them all.
        await fetchVisit(this, seen.id, { glance: true }).catch(() => {});
        // Dismissed meanwhile.
        if (this._closing) return false;
        const visit = this.getVisit();
        const change = describeChange(this, seen, visit);
        if (change) {
          this.showToastError(tellChange(this, seen, change));
          return this.resolve(undefined, 0, press);
        }
        if (!(await this.openVisitInSession(visit))) return false;
        await this.navigateTo({ flow: 'confirmVisit', page: 'VisitDetailsPage' });
        return this.resolve(undefined, 1, press);
      }

      override getButtons(): DialogButtons {
        return [
          this.getDismissButton('ConfirmVisitModal'),
          { caption: this.langTerm('confirm'), theme: 'default', onPress: this.onConfirm },
        ];
      }
    },
  ScheduledVisitModal,
);
