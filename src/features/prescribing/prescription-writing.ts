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
import { isRepeated, isUpToDate, isWrittenFrom } from './same-prescription';

/** The requests of the prescription form. */
export const PrescriptionWriting = mixinFactory(
  'PrescriptionWriting',
  ({ Parent }) =>
    class PrescriptionWriting extends Parent {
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

      /** Gives the new prescription's id. What is corrected between two tries stays one prescription. */
      async createPrescriptionAction(visit: PrescribingVisit, draft: PrescriptionDraft): Promise<ID | undefined> {
        const { savedPrescriptions, submittedPrescriptions } = this.getState();
        const shown = [...savedPrescriptions, ...submittedPrescriptions];
        const { id } = await this.writePrescriptions<Partial<PrescriptionRecord>, PrescriptionDraft>(visit, {
          item: {
            name: draft.medicationName,
            isSame: (earlier, isSameForm) => isSameForm || isRepeated(earlier, draft, shown),
          },
          wish: draft,
          former: shown,
          send: async (written) => {
            if (!written) {
              const answer = await this.ombrixAPI('createPrescription', { ...visit, prescription: draft });
              return { id: answer.entered_dosespot_prescription_ids?.at(-1) };
            }
            const prescription = { ...written, ...draft, id: written.id, quantity: draft.dispense };
            if (!isUpToDate(written, draft)) await this.ombrixAPI('savePrescription', { ...visit, prescription });
            return written;
          },
          // Another device may have sent it on to the pharmacy.
          pick: ({ savedPrescription, submittedPrescription }, { wishes, isNew }) =>
            [...savedPrescription, ...submittedPrescription].find(
              (one) => isNew(one) && wishes.some((sent) => isWrittenFrom(one, sent)),
            ),
        }).catch((error) => this.fail(error, draft.is_dme ? 'supply_save_error' : 'medication_save_error'));
        return id;
      }

      async savePrescriptionAction(visit: PrescribingVisit, draft: PrescriptionDraft): Promise<void> {
        await this.writePrescriptions<Partial<PrescriptionRecord>>(visit, {
          item: { id: draft.id, name: draft.medicationName },
          send: async (saved) =>
            saved && isUpToDate(saved, draft)
              ? saved
              : this.ombrixAPI('savePrescription', { ...visit, prescription: draft }),
          pick: (lists) => lists.savedPrescription.find((one) => isSameID(one.id, draft.id)),
        }).catch((error) => this.fail(error, draft.is_dme ? 'supply_save_error' : 'medication_save_error'));
      }

      async deletePrescriptionAction(
        visit: PrescribingVisit,
        { id, is_dme, drug_name }: PrescriptionRecord,
      ): Promise<void> {
        const { healthRecord } = this.getState();
        await this.writePrescriptions<unknown>(visit, {
          item: { id, name: drug_name },
          send: async (isGone) => isGone ?? this.ombrixAPI('deletePrescription', { ...visit, prescriptionID: id }),
          // One that was sent meanwhile is not gone.
          pick: ({ savedPrescription, submittedPrescription }) =>
            [...savedPrescription, ...submittedPrescription].every((one) => !isSameID(one.id, id)) || undefined,
        }).catch((error) => {
          // Another device may have deleted it.
          if (getStatus(error) !== 404) this.fail(error, is_dme ? 'supply_delete_error' : 'medication_delete_error');
        });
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
