import { mixinFactory } from '#/component/component-factory';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { PrescriptionRecord } from '#/core/records/prescription';
import type { DataStore } from '#/store/data-store';
import { type PrescribingVisit, PrescriptionActions, type PrescriptionLists } from './prescription-actions';
import { getPrescriptionName } from './prescription-name';
import { PrescriptionRow } from './prescription-row/prescription-row';
import { isSameOrder } from './same-prescription';

/** What a toast tells of as not sent. */
interface Loss {
  visitID: ID;
  drugs: readonly PrescriptionRecord['drug_name'][];
  takeDown: () => void;
}

/** Of each store: whoever prescribes it anew, for another pharmacy, has left the page that told of it. */
const losses = new WeakMap<DataStore, readonly Loss[]>();

/** Sends the session visit's saved prescriptions to the pharmacy, as they were read and confirmed. */
export const PrescriptionSubmission = mixinFactory(
  'PrescriptionSubmission',
  ({ Parent }) =>
    class PrescriptionSubmission extends Parent {
      /** Asks about what the server holds now, which another device may have changed. */
      async confirmSubmission(): Promise<void> {
        const visit = this.getPrescribingVisit();
        const lists = await this.loadPrescriptions();
        // Whoever has gone on to another page meanwhile is not asked there.
        if (visit && lists && this.canUpdateState()) this.askToSubmit(visit, lists.savedPrescription);
      }

      private askToSubmit(
        visit: PrescribingVisit,
        prescriptions: readonly PrescriptionRecord[],
        notice?: string,
      ): void {
        if (prescriptions.length === 0) return;
        this.showConfirmModal({
          title: this.langTerm('submit_all_prescriptions'),
          children: ({ ref }) => (
            <>
              {notice && ref.renderMessage(notice)}
              {ref.renderMessage(this.langTerm('are_you_sure_you_want_to_submit_all_prescriptions'))}
              {prescriptions.map((prescription) => (
                <PrescriptionRow
                  key={prescription.id}
                  prescription={prescription}
                  hidePharmacyInfo
                  showDirections
                  showLeftIcon={false}
                  disabled
                />
              ))}
            </>
          ),
          onConfirm: () => this.runHandler(() => this.runTransitionAction('sendPrescription', visit, prescriptions)),
        });
      }

      async sendPrescriptionAction(visit: PrescribingVisit, confirmed: readonly PrescriptionRecord[]): Promise<void> {
        let changed: readonly PrescriptionRecord[] | undefined;
        const unsent = await this.sendToPharmacy(visit, confirmed, async () => {
          const { savedPrescription: newest } = await this.getPrescriptionsByVisitID(visit);
          const isAsConfirmed = confirmed.every((one) => newest.some((current) => isSameOrder(current, one)));
          changed = isAsConfirmed ? undefined : newest;
          return changed && [];
        });
        if (changed) this.askToSubmit(visit, changed, this.langTerm('prescriptions_changed_meanwhile'));
        else this.tellOfSubmission(visit, confirmed, unsent);
      }

      private tellOfSubmission(
        { visitID, patientID }: PrescribingVisit,
        tried: readonly PrescriptionRecord[],
        unsent: readonly PrescriptionRecord[],
      ): void {
        const store = this.getStore();
        const isTriedAgain = (loss: Loss) =>
          isSameID(loss.visitID, visitID) &&
          loss.drugs.every((drug) => tried.some(({ drug_name }) => drug_name === drug));
        const earlier = losses.get(store) ?? [];
        for (const { takeDown } of earlier.filter(isTriedAgain)) takeDown();
        const others = earlier.filter((loss) => !isTriedAgain(loss));
        losses.set(store, others);
        if (unsent.length > 0) {
          const patient = store.selectors.getStoredUser(store.getState(), patientID)?.full_name;
          const names = unsent.map(getPrescriptionName).join(', ');
          const message = this.langTerm('prescriptions_not_sent', { names: patient ? `${names} (${patient})` : names });
          const drugs = unsent.map(({ drug_name }) => drug_name);
          losses.set(store, [...others, { visitID, drugs, takeDown: this.showLoss(message) }]);
        } else if (this.getState('loadFailure')) {
          this.showToastSuccess(this.langTerm('prescriptions_sent'));
        }
      }

      /**
       * Gives those that were not sent. What the server has sent counts as sent, whatever became of its answer or of the
       * lists. When the check gives something, nothing is sent.
       */
      private sendToPharmacy(
        visit: PrescribingVisit,
        prescriptions: readonly PrescriptionRecord[],
        check: () => Promise<PrescriptionRecord[] | undefined>,
      ): Promise<PrescriptionRecord[]> {
        const prescriptionIDs = prescriptions.map(({ id }) => id);
        const wish = prescriptionIDs.join();
        const findUnsent = ({ submittedPrescription }: PrescriptionLists) =>
          prescriptions.filter(({ id }) => !submittedPrescription.some((sent) => isSameID(sent.id, id)));
        return this.writePrescriptions<PrescriptionRecord[], string>(visit, {
          check,
          item: { id: 'submission', isSame: (earlier) => earlier === wish },
          wish,
          send: async (left) => {
            if (left) return left;
            const answer = await this.ombrixAPI('sendPrescription', { ...visit, prescriptionIDs });
            return findUnsent(answer.visit.prescription);
          },
          pick: (lists) => {
            const left = findUnsent(lists);
            return left.length < prescriptions.length ? left : undefined;
          },
        });
      }
    },
  PrescriptionActions,
);
