import { getStatus } from '#/api/api-error';
import type { Medication } from '#/api/routes/medication-routes';
import type { PrescriptionDraft } from '#/api/routes/prescription-draft';
import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { SessionEndedError } from '#/core/session-ended-error';
import { get } from '#/core/utils/records';
import type { TextTermKey } from '#/locales/terms';
import { type PrescribingVisit, PrescriptionActions } from './prescription-actions';

/** After a refusal nothing was done; after anything else only the lists can tell. */
function wasRefused(error: unknown): boolean {
  const status = getStatus(error);
  return status >= 400 && status < 500;
}

function isOrderOf({ strength, quantity, instructions }: PrescriptionRecord, draft: PrescriptionDraft): boolean {
  return (
    (draft.is_dme || strength === draft.strength) &&
    Number(quantity) === Number(draft.dispense) &&
    instructions?.trim() === draft.directionsToPatient?.trim()
  );
}

/**
 * The requests of the prescription form. What the server has done counts, whatever became of its answer: a second try
 * would prescribe twice.
 */
export const PrescriptionWriting = mixinFactory(
  'PrescriptionWriting',
  ({ Parent }) =>
    class PrescriptionWriting extends Parent {
      /** A new prescription whose request went unanswered, and those that were there before it. */
      private unanswered?: { draft: PrescriptionDraft; known: readonly PrescriptionRecord[] };

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          healthRecord: args.selectors.getCurrentVisitHealthRecord(args.state),
        };
      }

      /** Says what failed, and why. */
      private fail(error: unknown, term: TextTermKey): never {
        if (error instanceof SessionEndedError || get(error, 'error_codes')) throw error;
        return this.throwError('Prescription', this.langTerm(term), { originalError: error });
      }

      getMedicationAction(term: string): Promise<Medication[]> {
        return this.ombrixAPI('doseSpotSearchMedications', { term });
      }

      getStrengthAction(medication: string): Promise<string[]> {
        return this.ombrixAPI('doseSpotGetMedicationStrength', { medication });
      }

      selectMedicationAction(medication: string, strength: string): Promise<Medication> {
        return this.ombrixAPI('doseSpotSelectMedication', { medication, strength });
      }

      favoritesQuickSearchAction(): Promise<Medication[]> {
        return this.ombrixAPI('doseSpotFavoritesQuickSearch');
      }

      /** Gives the new prescription's id. One that the server has written counts, also when its answer was lost. */
      async createPrescriptionAction(
        visit: PrescribingVisit,
        prescription: PrescriptionDraft,
      ): Promise<ID | undefined> {
        const errorTerm = prescription.is_dme ? 'supply_save_error' : 'medication_save_error';
        const former =
          this.unanswered && (await this.findUnanswered(visit).catch((error) => this.fail(error, errorTerm)));
        if (former) {
          const changed = { ...former, ...prescription, id: former.id, quantity: prescription.dispense };
          await this.savePrescriptionAction(visit, changed);
          return former.id;
        }
        try {
          const { savedPrescriptions } = this.getState();
          this.unanswered = { draft: prescription, known: savedPrescriptions };
          const answer = await this.ombrixAPI('createPrescription', { ...visit, prescription });
          this.unanswered = undefined;
          await this.getPrescriptionsByVisitID(visit).catch(() => {});
          return answer.entered_dosespot_prescription_ids?.at(-1);
        } catch (error) {
          if (wasRefused(error)) this.unanswered = undefined;
          const written = await this.findUnanswered(visit).catch(() => undefined);
          return written ? written.id : this.fail(error, errorTerm);
        }
      }

      private async findUnanswered(visit: PrescribingVisit): Promise<PrescriptionRecord | undefined> {
        if (!this.unanswered) return undefined;
        const { draft, known } = this.unanswered;
        const { savedPrescription } = await this.getPrescriptionsByVisitID(visit);
        return savedPrescription.find(
          (candidate) => !known.some(({ id }) => isSameID(id, candidate.id)) && isOrderOf(candidate, draft),
        );
      }

      async savePrescriptionAction(visit: PrescribingVisit, prescription: PrescriptionDraft): Promise<void> {
        try {
          await this.ombrixAPI('savePrescription', { ...visit, prescription });
        } catch (error) {
          this.fail(error, prescription.is_dme ? 'supply_save_error' : 'medication_save_error');
        }
        await this.getPrescriptionsByVisitID(visit).catch(() => {});
      }

      async deletePrescriptionAction(visit: PrescribingVisit, { id, is_dme }: PrescriptionRecord): Promise<void> {
        const { healthRecord } = this.getState();
        const failure = await this.ombrixAPI('deletePrescription', { ...visit, prescriptionID: id }).then(
          () => null,
          (error: unknown) => ({ error }),
        );
        const lists = await this.getPrescriptionsByVisitID(visit).catch(() => undefined);
        const listed = lists && [...lists.savedPrescription, ...lists.submittedPrescription];
        const isGone = listed?.every((other) => !isSameID(other.id, id));
        if (failure && !isGone) this.fail(failure.error, is_dme ? 'supply_delete_error' : 'medication_delete_error');
        // Without its prescription the entry is never read, so it may as well stay.
        const entry = { prescriptions: { id: Number(id) } };
        this.updateHealthDocument(healthRecord, entry, { delete: true, awaitingState: false }).catch(() => {});
      }

      async saveMedicationToFavoritesAction(prescription: PrescriptionDraft): Promise<void> {
        try {
          await this.ombrixAPI('doseSpotSaveMedicationToFavorites', { prescription });
        } catch (error) {
          this.fail(error, 'unable_to_add_favourite');
        }
      }
    },
  PrescriptionActions,
);
