import type { VisitTransition } from '#/api/routes/visit-routes';
import { mixinFactory } from '#/component/component-factory';
import type { ModalCloser } from '#/component/modal-context';
import { openCall } from '#/component/open-call';
import { dayjs } from '#/core/dates/dayjs';
import { getUserPhoneNumber } from '#/core/domain/users';
import { isVisitActive, isVisitImpending, isVisitScheduled, isVisitStartedBy } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { get } from '#/core/utils/records';
import type { StyleValue } from '#/framework/theme/style';
import { noteJoinedCall } from './joined-call';
import { askAbout } from './visit-question';
import { checkSeen, takeVisitStep } from './visit-step';
import { VisitSummaryDownload } from './visit-summary-download';

export interface CancelDialogOptions {
  visit: VisitRecord;
  contentContainerStyle?: StyleValue;
}

const PAYMENT_ERRORS = ['preauth-error', 'no-card-on-file'];

function getStartTransitions(visit: VisitRecord, isPatient: boolean, userID: ID | null | undefined): VisitTransition[] {
  if (isPatient) return [isVisitImpending(visit) ? 'begin_impending' : 'start'];
  // A start that broke off halfway goes on from there.
  if (isVisitStartedBy(visit, userID)) return [];
  return visit.state === 'confirmed' ? ['initiate'] : ['confirm', 'initiate'];
}

/** Moves a visit through its life on the server, and mirrors the answered state into the store. */
export const VideoChatActions = mixinFactory(
  'VideoChatActions',
  ({ Parent }) =>
    class VideoChatActions extends Parent {
      _closeCancelVisitNotice: ModalCloser | undefined;
      private isStartingVisit = false;

      /** Deals with its own failure, and then answers nothing. */
      async startVisitAction(visit: VisitRecord, isPatient = false, navigate = true): Promise<VisitRecord | undefined> {
        const getStoredVisit = () => this.getStore(({ state, selectors }) => selectors.getVisit(state, visit));
        const otherCall = this.getOtherCall(visit);
        try {
          const value = visit.submitted_at ? dayjs().diff(visit.submitted_at, 'minute') : 0;
          this.triggerAnalyticsEvent({
            action: 'videoChatJoin',
            actionTarget: 'waitingTime',
            targetType: 'visit',
            value,
          });

          // First, since the push event of the step may come before its answer. Who is early only joins the queue.
          if (!(isPatient && isVisitImpending(visit))) await noteJoinedCall(this.getStore(), visit.id);

          const userID = this.getStore(({ state, selectors }) => selectors.getMasterUserID(state));
          let state = visit.state ?? undefined;
          for (const transition of getStartTransitions(visit, isPatient, userID)) {
            state = await takeVisitStep(this, visit, transition);
          }
          // Any other state came by a push event and is newer, but for the step between the provider's two.
          const storedState = getStoredVisit()?.state;
          if (storedState === visit.state || (!isPatient && storedState === 'confirmed')) {
            await this.storeVisitState(visit, state);
          }
          if (navigate) await openCall(this.getApp(), this.getStore(), visit);
          return getStoredVisit();
        } catch (error) {
          // Another device may join yet, and this one must not follow it unasked.
          await noteJoinedCall(this.getStore(), otherCall);
          const needsPayment = PAYMENT_ERRORS.includes(get(error, 'message', ''));
          // Only the patient's side can put it right.
          const isPatientSide = this.getStore(({ state, selectors }) => selectors.isCurrentUserAPatient(state));
          if (needsPayment && isPatientSide) {
            // That page is about the session's visit, and leads on to it.
            const isInSession = this.getStore(
              ({ state, selectors }) => selectors.getCurrentVisitID(state) === visit.id,
            );
            if (isInSession || (await this.openVisitInSession(visit)))
              await this.getNavigationService().navigateTo({ flow: 'preAuth' });
          } else {
            this.showToastError(needsPayment ? this.describeRefusedCard(visit) : error);
          }
          return undefined;
        }
      }

      /** The other visit whose call this device is in, and to which it returns when it can't get into this one's. */
      private getOtherCall(visit: VisitRecord): ID | null {
        const joinedVisitID = this.getStore(({ state, selectors }) => selectors.getJoinedVisitID(state));
        return joinedVisitID === visit.id ? null : joinedVisitID;
      }

      /** For staff, who can't change the card: the patient learns of it from them alone. */
      private describeRefusedCard(visit: VisitRecord): string {
        const patient = this.getStore(({ state, selectors }) => selectors.getVisitPatient(state, visit));
        const notice = this.langTerm('card_refused_for_patient', {
          patient: patient?.full_name || this.langTerm('patient', '{term}'),
        });
        // A child may have no number, and has the guarantor's e-mail address.
        return `${notice} ${getUserPhoneNumber(patient) || (patient?.email ?? '')}`.trim();
      }

      async endVisitAction(visit: VisitRecord, cancel = false): Promise<{ state?: string } | undefined> {
        if (visit.kind === 'quick') {
          if (cancel) await checkSeen(this, visit, 'provider_cancel_visit_are_you_sure_title');
          return this.ombrixAPI('completeQuickVisit', { visitID: visit.id });
        }
        const state = await takeVisitStep(this, visit, cancel ? 'cancel' : 'end');
        await this.storeVisitState(visit, state);
        return undefined;
      }

      async rescheduleVisitAction(visit: VisitRecord | null | undefined): Promise<void> {
        if (!visit) return;
        const state = await takeVisitStep(this, visit, 'reschedule');
        await this.storeVisitState(visit, state);
      }

      /** Never fails. */
      async logVideoEventAction(visitID: ID | null | undefined, event: { type: string; data?: object }): Promise<void> {
        if (!visitID) return;
        try {
          await this.ombrixAPI('logVisitEvent', { ...event, visitID });
        } catch {
          console.warn(`The video event "${event.type}" of visit ${visitID} could not be logged`);
        }
      }

      /** Over the stored record, which may be newer than the one that the caller holds. */
      private async storeVisitState(visit: VisitRecord, newState: string | undefined): Promise<void> {
        await this.getStore(({ state, selectors, dispatch, actions }) => {
          // Signed out meanwhile: the visit must not come back into the emptied store.
          if (!selectors.getMasterUserID(state) && !selectors.getVisit(state, visit.id)) return undefined;
          return dispatch(actions.updateVisits([{ ...selectors.getVisit(state, visit), state: newState }]));
        });
      }

      /** Loads the visit into the session, starts it and opens the video page. A failure is told, and gives false. */
      async startVisit(visit: VisitRecord, isPatient = false): Promise<boolean> {
        if (this.isStartingVisit) return false;
        this.isStartingVisit = true;
        try {
          if (!(await this.openVisitInSession(visit))) return false;
          return Boolean(await this.runTransitionAction('startVisit', visit, isPatient));
        } finally {
          this.isStartingVisit = false;
        }
      }

      /** Takes a patient into a call from anywhere, be it called just now or running. A failure is told, and gives false. */
      async joinCall(visit: VisitRecord): Promise<boolean> {
        const otherCall = this.getOtherCall(visit);
        if (isVisitActive(visit)) await noteJoinedCall(this.getStore(), visit.id);
        else if (!(await this.runTransitionAction('startVisit', visit, true, false))) return false;
        if (!(await this.openVisitInSession(visit))) {
          await noteJoinedCall(this.getStore(), otherCall);
          return false;
        }
        // The page of another call turns to this one by itself. A second page would lose its session to the first.
        const navigation = this.getNavigationService();
        // Not by the page's own step, since the provider waits wherever the patient has gone meanwhile.
        if (navigation.getCurrentRoute()?.page !== 'VideoChatPage')
          await navigation.navigateTo({ flow: 'visit', reset: true });
        return true;
      }

      /** False when the load failed, which is shown, or when the person has turned to something else meanwhile. */
      async openVisitInSession(visit: VisitRecord, isWanted?: () => boolean): Promise<boolean> {
        try {
          if (!(await this.loadVisitIntoSession(visit, { isWanted }))) return false;
        } catch (error) {
          this.showToastError(error);
          return false;
        }
        const { actions, dispatch } = this.getStore();
        // A time that was picked earlier and never confirmed must not pass for the visit's own.
        void dispatch(actions.resetSessionVisitScheduledAt());
        return true;
      }

      /** Asks first, and answers what was chosen; nothing while the question is already open. */
      cancelVisit(visit: VisitRecord): Promise<boolean> | undefined {
        return this._closeCancelVisitNotice ? undefined : this._showCancelConfirmDialog({ visit });
      }

      _showCancelConfirmDialog(options: CancelDialogOptions): Promise<boolean> {
        return this.showCancelConfirmDialog(options);
      }

      showCancelConfirmDialog({ visit, contentContainerStyle }: CancelDialogOptions): Promise<boolean> {
        // An appointment is not in the waiting room yet.
        const [title, message] = isVisitScheduled(visit)
          ? (['cancel_appointment', 'you_want_cancel_appointment'] as const)
          : (['provider_cancel_visit_are_you_sure_title', 'provider_cancel_visit_are_you_sure_message'] as const);
        return new Promise((resolve) => {
          this._closeCancelVisitNotice = this.showConfirmModal({
            title: this.langTerm(title),
            message: askAbout(this, visit, this.langTerm(message)),
            contentContainerStyle,
            onClose: ({ result }) => {
              this._closeCancelVisitNotice = undefined;
              resolve(result === 1);
              if (result === 1) this.runHandler(() => this.cancelAndLeave(visit));
            },
          });
        });
      }

      private async cancelAndLeave(visit: VisitRecord): Promise<void> {
        const getStay = () => this.getNavigationService().getCurrentRoute()?.stay;
        const stay = getStay();
        await this.runTransitionAction('endVisit', visit, true);
        // The provider may be in the next patient's call by now.
        if (getStay() === stay) await this.leaveCanceledVisit();
      }

      /** A list of visits stays where it is. */
      leaveCanceledVisit(): unknown {
        return this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', reset: true });
      }
    },
  VisitSummaryDownload,
);
