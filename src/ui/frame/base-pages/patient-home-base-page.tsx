import { Fragment, type ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { RouteRequest } from '#/component/navigation-services';
import { nameMatches, REQUEST_FLOWS } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import { isModalSuppressed, type SuppressibleModal } from '#/core/suppressed-modals';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { readInsurance } from '#/ui/people/patient-insurance';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { type ProviderChoice, ProviderRow, type ProviderRowProps } from '#/ui/people/provider-row/provider-row';
import { renderSeparatorFactory } from '#/ui/toolkit/layout/separator/separator';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { ScheduledVisitAlertModal } from '#/ui/visits/dialogs/scheduled-visit-alert-modal/scheduled-visit-alert-modal';
import { ScheduledVisitConfirmModal } from '#/ui/visits/dialogs/scheduled-visit-confirm-modal/scheduled-visit-confirm-modal';
import { changePatient, checkPatient } from '#/ui/visits/request-patient';
import { storeChangedRequest } from '#/ui/visits/store-changed-request';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { askAbout } from '#/ui/visits/visit-question';
import { BasePage } from './base-page';
import { basePageStyles } from './base-page-styles';

const patientHomeBasePageStyles = ombrixStyleFactory(
  (theme) => ({
    pageStyle: { alignItems: 'stretch', justifyContent: 'flex-start' },
    message: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL },
    userList: { flexGrow: 0 },
    patientRowContainer: {},
  }),
  basePageStyles,
);

/** The base of the patient's home and of the first pages of a visit request. */
export const PatientHomeBasePage = componentFactory(
  'PatientHomeBasePage',
  ({ Parent }) =>
    class PatientHomeBasePage extends Parent {
      static override pagePrefix = 'PatientHome';
      override styleSheet = patientHomeBasePageStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const guarantor = selectors.getMasterUser(state);
        return {
          ...super.resolveState(args),
          scheduledVisits: selectors.getScheduledVisits(state),
          unconfirmedVisit: selectors.getScheduledVisitRequiresPatientConfirmation(state),
          impendingVisit: selectors.getImpendingVisit(state),
          guarantor,
          dependents: selectors.getDependents(state, guarantor),
          visit: selectors.getCurrentVisit(state),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        // Staff see pages of this base too, with their patients' visits in the store.
        const isPatient = this.getStore(({ state, selectors }) => selectors.isCurrentUserAPatient(state));
        if (isPatient) this.runHandler(this.promptForScheduledVisits);
      }

      /** The visit that is about to start comes last, and so lies on top. */
      private async promptForScheduledVisits(): Promise<void> {
        const unconfirmed = await this.getPrompt(this.getState('unconfirmedVisit'), 'ConfirmVisitModal');
        const impending = await this.getPrompt(this.getState('impendingVisit'), 'AlertVisitModal');
        if (this.hasBeenLeft()) return;
        if (unconfirmed) this.pushModal(<ScheduledVisitConfirmModal {...unconfirmed} />);
        if (impending) this.pushModal(<ScheduledVisitAlertModal {...impending} />);
      }

      /** The properties of the visit's prompt; nothing once the patient has dismissed it. */
      private async getPrompt(visit: VisitRecord | undefined, modal: SuppressibleModal) {
        if (!visit || (await isModalSuppressed(visit.id, modal))) return undefined;
        const user = this.getStore(({ state, selectors }) =>
          selectors.getProvider(state, visit.preferred_physician_id),
        );
        return { visit, user };
      }

      /** A patient's row was pressed. */
      selectPatient(_selection: { patient: UserRecord }): unknown {
        return this.navigateTo({ flow: 'requestVisit', page: 'ChoosePatientPage', reset: true });
      }

      renderPatientRow(patient: UserRecord, index: number): ReactNode {
        return (
          <Fragment key={index}>
            <PatientRow patient={patient} style={this.style('patientRowContainer')} onSelect={this.selectPatient} />
            {renderSeparatorFactory(this.style('listRowSeparator'))(0, index)}
          </Fragment>
        );
      }

      /** "See Now" or "Schedule" was pressed. Supplied by the pages that list providers. */
      selectProvider?(choice: ProviderChoice): unknown;

      /** A list of providers may hold messages between them. */
      renderProviderRow(
        row: UserRecord | { message: string },
        sectionID: number,
        rowID: number,
        waiting?: boolean,
        props?: Partial<ProviderRowProps>,
      ): ReactNode {
        const key = `row-${sectionID}-${rowID}`;
        if ('message' in row) return <MessageRow key={key} message={row.message} />;
        return (
          <ProviderRow
            key={key}
            index={rowID}
            provider={row}
            waiting={waiting}
            onSeeNow={this.selectProvider}
            onScheduleVisit={this.selectProvider}
            {...props}
          />
        );
      }

      async onRescheduleVisit(visit: VisitRecord): Promise<void> {
        const { needs_patient_confirmation } = visit;
        await this.runDataAction(
          'openVisit',
          visit,
          needs_patient_confirmation ? { flow: 'confirmVisit' } : { flow: 'editVisit', page: 'ScheduleVisitPage' },
        );
      }

      /** Makes the visit the session's and goes to a page about it. */
      async openVisitAction(visit: VisitRecord, route: RouteRequest): Promise<void> {
        if (await this.openVisitInSession(visit, () => !this.hasBeenLeft())) await this.navigateTo(route);
      }

      onJoinVisit(visit: VisitRecord): Promise<unknown> {
        return this.startVisit(visit, true);
      }

      onCancelVisit(visit: VisitRecord): void {
        this.showConfirmModal({
          title: this.langTerm('please_confirm'),
          message: askAbout(this, visit, this.langTerm('patient_are_you_sure_cancel_visit_title')),
          onConfirm: () => this.runHandler(() => this.cancelAsPatient(visit)),
        });
      }

      private async cancelAsPatient(visit: VisitRecord): Promise<void> {
        const { dispatch, actions } = this.getStore();
        // Noted first: the server's announcement may come before its answer, and must not read as the provider's doing.
        void dispatch(actions.updateVisits([{ id: visit.id, canceled_by: 'patient' }]));
        try {
          await this.runAction('endVisit', { ...visit, canceled_by: 'patient' }, true);
        } catch (error) {
          if (error instanceof SessionEndedError) return;
          await dispatch(actions.updateVisits([{ id: visit.id, canceled_by: visit.canceled_by ?? null }]));
          throw error;
        }
      }

      /** From here on the request runs as this patient. When the server refuses, nothing changes. */
      async selectPatientAction(patientID: ID): Promise<void> {
        const { dispatch, actions, selectors, getState } = this.getStore();
        const visit = this.getState('visit');
        if (visit && isVisitPendingSubmission(visit)) await this.changeVisitPatient(visit, patientID);
        // Whoever has gone on meanwhile, perhaps to their own account, must not find another person's there.
        if (this.hasBeenLeft()) return;
        await dispatch(actions.updateSessionCurrentUserID(patientID));
        const patient = selectors.getStoredUser(getState(), patientID);
        if (patient) await this.getApp().keepAliveHeartbeat(true, patient);
      }

      private async changeVisitPatient(visit: VisitRecord, patientID: ID): Promise<void> {
        const services = { app: this.getApp(), store: this.getStore() };
        // The insurance goes along with the change.
        await Promise.all([checkPatient(services, visit), readInsurance(services, patientID)]);
        const answers = this.getStore(({ state, selectors }) => selectors.getVisitHealthRecord(state, visit));
        await this.zemloxAPI('movePHIDocument', this, answers, async () => {
          const answer = await changePatient(services, visit, patientID);
          if (this.isFormerPatientKept(visit)) await this.returnToFormerPatient(visit);
          else await storeChangedRequest(services.store, visit, answer, { patientID });
        });
      }

      /**
       * Whoever has gone back to the request reads the former name there. Whoever only looks at another page meanwhile
       * still means their choice.
       */
      private isFormerPatientKept({ id }: VisitRecord): boolean {
        const isInRequest = nameMatches(this.getNavigationService().getCurrentFlow(), REQUEST_FLOWS);
        const visit = this.getStore(({ state, selectors }) => selectors.getVisit(state, id));
        return this.hasBeenLeft() && (isInRequest || !isVisitPendingSubmission(visit));
      }

      /** At once, or the answers would be looked for in a vault that they have left. */
      private async returnToFormerPatient({ id }: VisitRecord): Promise<void> {
        const visit = this.getStore(({ state, selectors }) => selectors.getVisit(state, id));
        if (!visit?.patient_id || !isVisitPendingSubmission(visit)) return;
        // What fails is made up for before the request is handed in.
        await changePatient({ app: this.getApp(), store: this.getStore() }, visit, visit.patient_id).catch(() => {});
      }
    },
  { parent: BasePage, mixins: [VideoChatActions] },
);
