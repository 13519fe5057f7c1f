import type { Medication } from '#/api/routes/medication-routes';
import type { PrescriptionDraft } from '#/api/routes/prescription-draft';
import { componentFactory } from '#/component/component-factory';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { findDirection, readAmount } from '../dosing';
import type { PrescribingVisit } from '../prescription-actions';
import { getPrescriptionName } from '../prescription-name';
import { PrescriptionRow } from '../prescription-row/prescription-row';
import { isSameOrder, isWrittenFrom } from '../same-prescription';
import { PrescriptionFillingLayer } from './filling-layer';
import { findEntry, type PrescriptionValues } from './form-start';

/** The counter that is raised from the reading of the form to the end of the save. */
export const SAVING = 'savePrescription';

type FormValues = PrescriptionValues & { addToFavorites?: boolean; notControlled?: boolean };

/** The middle layer of `PrescriptionForm`: saves and deletes what it holds. */
export const PrescriptionSavingLayer = componentFactory(
  'PrescriptionSavingLayer',
  ({ Parent }) =>
    class PrescriptionSavingLayer extends Parent {
      /** What this form has sent as a change, perhaps without hearing whether it was made. */
      private latestDraft?: PrescriptionDraft;

      getKind(): string {
        return this.langTerm(this.props.medicationMode ? 'medication' : 'supply');
      }

      async onSavePrescription(): Promise<void> {
        const visit = this.getPrescribingVisit();
        const drug = await this.findDrugToSave();
        const values = await this.getFormData<FormValues>();
        if (visit) await this.waitOn(SAVING, () => this.savePrescription(visit, drug, values));
      }

      private async savePrescription(
        visit: PrescribingVisit,
        drug: Partial<Medication>,
        { addToFavorites, notControlled, ...values }: FormValues,
      ): Promise<void> {
        const { medicationMode } = this.props;
        const { selectedPrescription, selectedPharmacy, healthRecord } = this.getState();
        let draft: PrescriptionDraft;
        let id: ID | undefined;
        if (selectedPrescription) {
          id = selectedPrescription.id;
          draft = { ...selectedPrescription, ...drug, ...values, id, quantity: values.dispense };
          await this.runDataAction('requireSeen', visit, selectedPrescription);
          this.latestDraft = draft;
          await this.runDataAction('savePrescription', visit, draft);
        } else {
          draft = { ...drug, ...values, pharmacyID: selectedPharmacy?.dosespot_pharmacy_id, is_dme: !medicationMode };
          id = await this.runDataAction('createPrescription', visit, draft);
          if (addToFavorites) void this.runAction('saveMedicationToFavorites', draft);
        }
        this.showToastSuccess(this.langTerm('prescription_saved_success', { item: this.getKind() }));
        await this.updatePrescriptionData(Number(id), values, healthRecord);
        await this.callProvidedCallback(selectedPrescription ? 'onPrescriptionUpdated' : 'onPrescriptionCreated');
      }

      /** The look-up of a strength may have failed until now, and then tells its unit only here. */
      private async findDrugToSave(): Promise<Partial<Medication>> {
        const { medicationName, strength } = await this.getFormData<FormValues>();
        if (this.unitOrigin === 'proposed') this.unitOrigin = 'chosen before';
        return this.props.medicationMode ? this.findDrug(medicationName, strength) : {};
      }

      /** Fails once for what another device has changed since the form opened. The next press then knows of it. */
      async requireSeenAction(visit: PrescribingVisit, seen: PrescriptionRecord): Promise<void> {
        const { savedPrescription } = await this.getPrescriptionsByVisitID(visit);
        const newest = savedPrescription.find(({ id }) => isSameID(id, seen.id));
        const isOwn = newest && this.latestDraft && isWrittenFrom(newest, this.latestDraft);
        if (!newest || isOwn || isSameOrder(newest, seen)) return;
        this.setState({ selectedPrescription: newest });
        const { quantity, refills } = newest;
        const prescription = `${getPrescriptionName(newest)}, ${this.langTerm('dispense_and_refills', { quantity, refills })}`;
        this.throwError('Prescription', this.langTerm('prescription_changed_meanwhile', { prescription }));
      }

      /** Keeps what the server has no place for. The prescription stands also when that fails. */
      private async updatePrescriptionData(
        id: number,
        values: PrescriptionValues,
        healthRecord: ReturnType<this['getState']>['healthRecord'],
      ): Promise<void> {
        if (!id) return;
        const { medicationName: medication_name, frequency, medicationType } = values;
        const dose = findDirection(frequency)?.needs_dispense_input ? null : (readAmount(values.dose) ?? null);
        const known = {
          id,
          medication_name,
          ...(frequency && { frequency, dose }),
          ...(medicationType && { free_text_type: medicationType }),
        };
        try {
          await this.updateHealthDocument(healthRecord, (newest) => ({
            prescriptions: { ...findEntry(newest, id), ...known },
          }));
        } catch (error) {
          const reason = this.getErrorMessage(error);
          this.showLoss(this.langTerm('prescription_details_not_kept', { item: this.getKind(), reason }));
        }
      }

      onDeletePrescription(): void {
        const { selectedPrescription } = this.getState();
        const visit = this.getPrescribingVisit();
        if (!selectedPrescription || !visit) return;
        const kind = this.props.medicationMode ? 'medication' : 'supply';
        this.showConfirmModal({
          title: this.langTerm(`${kind}_are_you_sure_delete_title`),
          children: ({ ref }) => (
            <>
              {ref.renderMessage(this.langTerm(`${kind}_are_you_sure_delete_message`))}
              <PrescriptionRow prescription={selectedPrescription} hidePharmacyInfo showLeftIcon={false} disabled />
            </>
          ),
          onConfirm: () => this.runHandler(() => this.deletePrescription(visit, selectedPrescription)),
        });
      }

      private async deletePrescription(visit: PrescribingVisit, prescription: PrescriptionRecord): Promise<void> {
        await this.runDataAction('requireSeen', visit, prescription);
        await this.runDataAction('deletePrescription', visit, prescription);
        this.showToastSuccess(this.langTerm('prescription_deleted_success', { item: this.getKind() }));
        await this.callProvidedCallback('onPrescriptionDeleted');
      }
    },
  PrescriptionFillingLayer,
);
