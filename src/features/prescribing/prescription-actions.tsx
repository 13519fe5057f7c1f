import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { SessionEndedError } from '#/core/session-ended-error';
import type { DataStore } from '#/store/data-store';
import { getPrescriptionName } from './prescription-name';
import { PrescriptionRow } from './prescription-row/prescription-row';

/** Whose prescriptions are written, in the words of the requests. */
export interface PrescribingVisit {
  visitID: ID;
  patientID: ID;
  practiceID: ID;
}

/** The load that each store saw start last. An earlier one may lack what was written since. */
const newestLoads = new WeakMap<DataStore, object>();

/** Loads the session visit's prescriptions, and sends the saved ones to the pharmacy. */
export const PrescriptionActions = mixinFactory(
  'PrescriptionActions',
  ({ Parent }) =>
    class PrescriptionActions extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          visitID: selectors.getCurrentVisitID(state),
          patientID: selectors.getCurrentVisitPatientID(state),
          practiceID: selectors.getCurrentVisitPracticeID(state),
          savedPrescriptions: selectors.getSavedPrescription(state),
          submittedPrescriptions: selectors.getSubmittedPrescription(state),
          loadFailure: selectors.getPrescriptionLoadFailure(state),
        };
      }

      getPrescribingVisit(): PrescribingVisit | undefined {
        const { visitID, patientID, practiceID } = this.getState();
        return visitID && patientID && practiceID ? { visitID, patientID, practiceID } : undefined;
      }

      /** Puts the visit's lists into the session, or there why they could not be loaded, and gives or fails likewise. */
      async getPrescriptionsByVisitID(visit: PrescribingVisit) {
        const store = this.getStore();
        const load = {};
        newestLoads.set(store, load);
        const isWanted = () =>
          newestLoads.get(store) === load &&
          isSameID(store.selectors.getCurrentVisitID(store.getState()), visit.visitID);
        try {
          const answer = await this.ombrixAPI('getPrescriptionsByVisitID', { ...visit });
          const prescription = { ...answer.visit.prescription, loadFailure: null };
          if (isWanted()) {
            await store.multiDispatch({
              set: { data: { session: { visit: { prescription } } } },
              update: { data: { pharmacies: answer.pharmacies } },
            });
          }
          return answer.visit.prescription;
        } catch (error) {
          if (isWanted() && !(error instanceof SessionEndedError)) {
            const reason = this.getErrorMessage(error);
            await store.dispatch(store.actions.setSessionVisitPrescriptionLoadFailure(reason));
          }
          throw error;
        }
      }

      /** For whoever shows the lists, where a failure stands in their place. */
      async loadPrescriptions(): Promise<void> {
        const visit = this.getPrescribingVisit();
        if (!visit) return;
        // At once: a page that slides in must not say meanwhile that there are none.
        this.setAwaiting('data');
        await this.getPrescriptionsByVisitID(visit).catch(() => {});
        this.unsetAwating('data');
      }

      /** Asks first, and sends what the question shows. */
      confirmSubmission(): void {
        const visit = this.getPrescribingVisit();
        const prescriptions = this.getState('savedPrescriptions');
        if (!visit || prescriptions.length === 0) return;
        this.showConfirmModal({
          title: this.langTerm('submit_all_prescriptions'),
          children: ({ ref }) => (
            <>
              {ref.renderMessage(this.langTerm('are_you_sure_you_want_to_submit_all_prescriptions'))}
              {prescriptions.map((prescription) => (
                <PrescriptionRow
                  key={prescription.id}
                  prescription={prescription}
                  hidePharmacyInfo
                  showLeftIcon={false}
                  disabled
                />
              ))}
            </>
          ),
          onConfirm: () => this.runHandler(() => this.runTransitionAction('sendPrescription', visit, prescriptions)),
        });
      }

      /** What the server has sent counts as sent, whatever became of its answer or of the lists. */
      async sendPrescriptionAction(
        visit: PrescribingVisit,
        prescriptions: readonly PrescriptionRecord[],
      ): Promise<void> {
        const prescriptionIDs = prescriptions.map(({ id }) => id);
        const { answer, failure } = await this.ombrixAPI('sendPrescription', { ...visit, prescriptionIDs }).then(
          (payload) => ({ answer: payload.visit.prescription, failure: undefined }),
          (error: unknown) => ({ answer: undefined, failure: { error } }),
        );
        if (failure?.error instanceof SessionEndedError) throw failure.error;

        const reloaded = await this.getPrescriptionsByVisitID(visit).catch((error: unknown) => {
          if (error instanceof SessionEndedError) throw error;
          return undefined;
        });
        const lists = reloaded ?? answer;
        if (!lists) throw failure?.error;
        const isAmong = (list: readonly PrescriptionRecord[], wanted: ID) =>
          list.some(({ id }) => isSameID(id, wanted));
        const unsent = prescriptions.filter(({ id }) => !isAmong(lists.submittedPrescription, id));
        if (unsent.length === 0) {
          if (!reloaded) this.showToastSuccess(this.langTerm('prescriptions_sent'));
          return;
        }
        if (failure && unsent.every(({ id }) => isAmong(lists.savedPrescription, id))) throw failure.error;
        const names = unsent.map(getPrescriptionName).join(', ');
        this.showToastError(this.langTerm('prescriptions_not_sent', { names }));
      }
    },
);
