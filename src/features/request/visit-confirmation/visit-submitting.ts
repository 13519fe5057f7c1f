import { componentFactory } from '#/component/component-factory';
import { openCall } from '#/component/open-call';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import {
  isVisitCanceled,
  isVisitComplete,
  isVisitImpending,
  isVisitPending,
  isVisitPendingSubmission,
  isVisitUnsubmitted,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { reload } from '#/store/reload';
import { write } from '#/store/write';
import { VisitDetailsBasePage } from '#/ui/frame/base-pages/visit-details-base-page';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { checkSeen, takeVisitStep } from '#/ui/visits/visit-step';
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
          chosenTime: state.data.session.visit.scheduledAt,
          scheduledAt: state.data.session.visit.scheduledAt || visit?.scheduled_at,
        };
      }

      async submit(): Promise<void> {
        const { visit, patient, provider, visitType, chosenTime, scheduledAt } = this.getState();
        if (!visit || !patient || !provider || !visitType) return;
        if (isVisitComplete(visit)) {
          // By way of another device.
          const isOwnStep = this.getStore(({ state, selectors }) => selectors.hasUserCanceledVisit(state, visit));
          const refusal = isOwnStep ? 'visit_request_was_canceled' : 'your_provider_has_declined_your_visit';
          const message = this.langTerm(isVisitCanceled(visit) ? refusal : 'visit_has_ended');
          await this.navigateTo({ flow: 'patientHome', reset: true, toast: { type: 'error', message } });
          return;
        }
        await this.checkAgreement();
        await this.runTransitionAction('submitVisit', visit, chosenTime);
        if (this.isJoining(visit)) await this.runTransitionAction('startVisit', visit, true);
        else await this.leaveSubmittedVisit(visit, Boolean(scheduledAt));
      }

      /** The patient has come by way of "Join Now" to an appointment that is due. */
      private isJoining(visit: VisitRecord): boolean {
        return isVisitImpending(visit) && this.isCurrentFlow('requestVisit');
      }

      private async checkAgreement(): Promise<void> {
        const { billingNoticeAgreed } = await this.getFormData<{ billingNoticeAgreed?: boolean }>();
        const action = billingNoticeAgreed ? 'complete' : 'incomplete';
        this.triggerAnalyticsEvent({ action, actionTarget: 'form', targetType: 'visit' });
        if (!billingNoticeAgreed)
          this.refuseFormData(this.langTerm('you_need_to_agree_to_the_terms_and_policies'), ['billingNoticeAgreed']);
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

      async submitVisitAction(visit: VisitRecord, chosenTime: string | null | undefined): Promise<void> {
        await restoreShownChoices({ app: this.getApp(), store: this.getStore() }, visit);
        await this.ombrixAPI('createVisitTermsAgreement', { visitID: visit.id });
        if (isVisitPendingSubmission(visit)) {
          await this.writeTypedAnswers(visit);
          return this.handIn(visit);
        }
        if (!isVisitUpcoming(visit) || this.isJoining(visit)) return;
        if (!chosenTime && !visit.needs_patient_confirmation) return;
        const agreed = await checkSeen(this, visit, 'are_you_sure');
        if (chosenTime && !dayjs(chosenTime).isSame(agreed.scheduled_at)) await this.moveTo(agreed, chosenTime);
        if (agreed.needs_patient_confirmation) await this.confirmSchedule(agreed);
      }

      /** Whoever has left the form without "Continue" has not waited for the vault. */
      private async writeTypedAnswers(visit: VisitRecord): Promise<void> {
        if (!this.getAPI().zemloxAPI.hasUnwrittenChanges()) return;
        await this.updateHealthDocument(
          this.getStore(({ state, selectors }) => selectors.getVisitHealthRecord(state, visit)),
        );
      }

      private async handIn(visit: VisitRecord): Promise<void> {
        const step = isVisitUnsubmitted(visit) ? 'submit' : 'schedule';
        const reached = await takeVisitStep(this, visit, step);
        // A push event may have told of a later state before the answer came.
        const stored = this.getStore(({ state, selectors }) => selectors.getVisit(state, visit.id));
        if (isVisitPendingSubmission(stored)) await this.storeChange({ id: visit.id, state: reached });
      }

      private async moveTo(visit: VisitRecord, time: string): Promise<void> {
        const slot = this.getStore(({ state, selectors }) => ({
          estimatedDuration: selectors.getEstimatedDuration(state, visit),
          athenaAppointmentID: selectors.getCurrentVisitAthenaAppointmentID(state),
        }));
        const visitID = visit.id;
        await write<true>(this, {
          subject: `time of visit ${visitID}`,
          visit,
          send: async (isMoved) => {
            if (!isMoved) await this.ombrixAPI('updateVisitScheduledDate', { ...slot, visitID, time });
            return true;
          },
          find: async () => {
            const stored = (await reload(this, () => this.ombrixAPI('getVisit', { visitID }))).visit;
            return dayjs(time).isSame(stored?.scheduled_at ?? null) || undefined;
          },
        });
        await this.storeChange({ id: visitID, scheduled_at: time });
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
