import { componentFactory } from '#/component/component-factory';
import { openCall } from '#/component/open-call';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import {
  isVisitCanceled,
  isVisitImpending,
  isVisitPending,
  isVisitPendingSubmission,
  isVisitUnsubmitted,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { VisitDetailsBasePage } from '#/ui/frame/base-pages/visit-details-base-page';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { restoreShownChoices } from '../shown-choices';

/** The lower layer of `VisitConfirmationPage`: sending the request off. */
export const VisitSubmitting = componentFactory(
  'VisitSubmitting',
  ({ Parent }) =>
    class VisitSubmitting extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          visit,
          patient: selectors.getCurrentVisitPatient(state),
          provider: selectors.getCurrentVisitProvider(state),
          visitType: selectors.getCurrentVisitType(state),
          scheduledAt: state.data.session.visit.scheduledAt || visit?.scheduled_at,
        };
      }

      async submit(): Promise<void> {
        const { visit, patient, provider, visitType, scheduledAt } = this.getState();
        if (!visit || !patient || !provider || !visitType) return;
        if (isVisitCanceled(visit)) {
          // On another device.
          const isOwnStep = this.getStore(({ state, selectors }) => selectors.hasUserCanceledVisit(state, visit));
          const reason = isOwnStep ? 'visit_request_was_canceled' : 'your_provider_has_declined_your_visit';
          const toast = { type: 'error', message: this.langTerm(reason) } as const;
          await this.navigateTo({ flow: 'patientHome', reset: true, toast });
          return;
        }
        if (!(await this.checkAgreement())) return;
        await this.runTransitionAction('submitVisit', visit, scheduledAt);
        if (this.isJoining(visit)) await this.runTransitionAction('startVisit', visit, true);
        else await this.leaveSubmittedVisit(visit, Boolean(scheduledAt));
      }

      /** The patient has come by way of "Join Now" to an appointment that is due. */
      private isJoining(visit: VisitRecord): boolean {
        return isVisitImpending(visit) && this.isCurrentFlow('requestVisit');
      }

      private async checkAgreement(): Promise<boolean> {
        const { billingNoticeAgreed } = await this.getFormData<{ billingNoticeAgreed?: boolean }>();
        const action = billingNoticeAgreed ? 'complete' : 'incomplete';
        this.triggerAnalyticsEvent({ action, actionTarget: 'form', targetType: 'visit' });
        if (!billingNoticeAgreed) {
          this.showComplaint(this.langTerm('you_need_to_agree_to_the_terms_and_policies'));
        }
        return Boolean(billingNoticeAgreed);
      }

      private async leaveSubmittedVisit(visit: VisitRecord, isScheduled: boolean): Promise<void> {
        const { dispatch, actions, selectors, getState } = this.getStore();
        // An appointment that has begun leads to the call, which needs the session's visit.
        if (isScheduled && !isVisitPending(selectors.getVisit(getState(), visit.id))) {
          await this.navigateNext({
            toast: { type: 'success', message: this.langTerm('visit_scheduled_successfully') },
          });
          // The home page may have put another visit there by now.
          if (selectors.getCurrentVisit(getState())?.id === visit.id) await dispatch(actions.resetSessionVisit());
        } else {
          void dispatch(actions.setSessionCurrentlySelectedVisitID(visit.id));
          // Only the video page tells the patient that the provider is ready.
          await (this.hasBeenLeft() ? openCall(this.getApp(), this.getStore(), visit) : this.navigateNext());
        }
      }

      async submitVisitAction(visit: VisitRecord, scheduledAt: string | null | undefined): Promise<void> {
        await Promise.all([
          this.ombrixAPI('createVisitTermsAgreement', { visitID: visit.id }),
          restoreShownChoices({ app: this.getApp(), store: this.getStore() }, visit),
        ]);
        if (isVisitPendingSubmission(visit)) return this.handIn(visit);
        if (!isVisitUpcoming(visit) || this.isJoining(visit)) return;
        if (scheduledAt && !dayjs(scheduledAt).isSame(visit.scheduled_at)) await this.moveTo(visit, scheduledAt);
        if (visit.needs_patient_confirmation) await this.confirmSchedule(visit);
      }

      private async handIn(visit: VisitRecord): Promise<void> {
        const step = isVisitUnsubmitted(visit) ? 'submit' : 'schedule';
        const reached = await this.ombrixAPI('updateVisitState', { visitID: visit.id, state: step });
        // A push event may have told of a later state before the answer came.
        const stored = this.getStore(({ state, selectors }) => selectors.getVisit(state, visit.id));
        if (isVisitPendingSubmission(stored)) await this.storeChange({ id: visit.id, state: reached });
      }

      private async moveTo(visit: VisitRecord, time: string): Promise<void> {
        const slot = this.getStore(({ state, selectors }) => ({
          estimatedDuration: selectors.getEstimatedDuration(state, visit.preferred_physician_id),
          athenaAppointmentID: selectors.getCurrentVisitAthenaAppointmentID(state),
        }));
        await this.ombrixAPI('updateVisitScheduledDate', { ...slot, visitID: visit.id, time });
        await this.storeChange({ id: visit.id, scheduled_at: time });
      }

      private async confirmSchedule(visit: VisitRecord): Promise<void> {
        await this.ombrixAPI('confirmScheduleVisit', { visitID: visit.id });
        await this.storeChange({ id: visit.id, needs_patient_confirmation: false });
      }

      private async storeChange(change: VisitRecord): Promise<void> {
        await this.getStore(({ dispatch, actions }) => dispatch(actions.updateVisits([change])));
      }
    },
  { parent: VisitDetailsBasePage, mixins: [VideoChatActions] },
);
