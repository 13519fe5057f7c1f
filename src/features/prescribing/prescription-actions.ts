import type { PrescriptionsPayload } from '#/api/translators/prescriptions';
import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { Latest } from '#/core/latest';
import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import { type Tries, type Write, write } from '#/store/write';

/** Whose prescriptions are written, in the words of the requests. */
export interface PrescribingVisit {
  visitID: ID;
  patientID: ID;
  practiceID: ID;
}

export type PrescriptionLists = PrescriptionsPayload['visit']['prescription'];

/** All changes of a visit's prescriptions take turns. */
interface PrescriptionWrite<Result, Wish>
  extends Pick<Write<Result, Wish>, 'wish' | 'former' | 'check' | 'send'>,
    Required<Pick<Write<Result, Wish>, 'item'>> {
  pick(lists: PrescriptionLists, tries: Tries<Wish>): Result | undefined;
}

const prescriptionsOf = (visitID: ID | null | undefined) => `prescriptions of visit ${visitID}`;

/** The session visit's, of each store. An earlier one may lack what was written since. */
const loads = new Latest();

/** Loads and changes the session visit's prescriptions. */
export const PrescriptionActions = mixinFactory(
  'PrescriptionActions',
  ({ Parent }) =>
    class PrescriptionActions extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visitID = selectors.getCurrentVisitID(state);
        return {
          ...super.resolveState(args),
          visitID,
          patientID: selectors.getCurrentVisitPatientID(state),
          practiceID: selectors.getCurrentVisitPracticeID(state),
          savedPrescriptions: selectors.getSavedPrescription(state),
          submittedPrescriptions: selectors.getSubmittedPrescription(state),
          loadFailure: selectors.getPrescriptionLoadFailure(state),
          isWriting: selectors.isBeingWritten(state, prescriptionsOf(visitID)),
        };
      }

      getPrescribingVisit(): PrescribingVisit | undefined {
        const { visitID, patientID, practiceID } = this.getState();
        return visitID && patientID && practiceID ? { visitID, patientID, practiceID } : undefined;
      }

      /** Another visit, or another person's session, may have taken its place since. */
      private isSessionVisit({ visitID }: PrescribingVisit): boolean {
        const { selectors, getState } = this.getStore();
        return isSameID(selectors.getCurrentVisitID(getState()), visitID);
      }

      /** Puts the visit's lists into the session, or there why they could not be loaded, and gives or fails likewise. */
      async getPrescriptionsByVisitID(visit: PrescribingVisit): Promise<PrescriptionLists> {
        const store = this.getStore();
        const isLatest = this.isSessionVisit(visit) ? loads.begin(store) : () => false;
        const isWanted = () => isLatest() && this.isSessionVisit(visit);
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
      async loadPrescriptions(): Promise<PrescriptionLists | undefined> {
        const visit = this.getPrescribingVisit();
        if (!visit) return undefined;
        // At once: a page that slides in must not say meanwhile that there are none.
        this.setAwaiting('data');
        const lists = await this.getPrescriptionsByVisitID(visit).catch(() => undefined);
        this.unsetAwating('data');
        return lists;
      }

      /** Changes the visit's prescriptions, and loads them whatever came of it. `pick` finds in them what is done already. */
      writePrescriptions<Result, Wish = unknown>(
        visit: PrescribingVisit,
        { pick, send, ...rest }: PrescriptionWrite<Result, Wish>,
      ): Promise<Result> {
        const reload = async () => {
          if (this.isSessionVisit(visit)) await this.getPrescriptionsByVisitID(visit).catch(() => {});
        };
        return write<Result, Wish>(this, {
          subject: prescriptionsOf(visit.visitID),
          visit: visit.visitID,
          ...rest,
          send: (done) => this.getAPI().withinSession(send(done).finally(reload)),
          find: async (tries) => pick(await this.getPrescriptionsByVisitID(visit), tries),
        });
      }
    },
);
