import type { Medication } from '#/api/routes/medication-routes';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { Latest } from '#/core/latest';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { SessionEndedError } from '#/core/session-ended-error';
import { isRecord } from '#/core/utils/records';
import { computeDispense, type Dosing, findDirection, settleUnit, type UnitOrigin, writeDirections } from '../dosing';
import { PrescriptionWriting } from '../prescription-writing';
import { EMPTY_FORM, findEntry, type PrescriptionValues, readMedication, readPrescription } from './form-start';
import type { PrescriptionFormProps } from './prescription-form-props';

interface OwnState {
  /** What the fields start from. */
  start: PrescriptionValues;
  /** Goes up when the whole form is filled anew, which begins it afresh. */
  fillNumber: number;
  frequency: string | null;
  /** A medication has been chosen, and the fields below its name are shown. */
  isMedicationSelected: boolean;
  isRestored: boolean;
  strengthOptions: readonly string[];
  strengthFailure: { message: string; retry: () => unknown } | null;
  /** The search for the typed name has found nothing. */
  isUnknownMedication: boolean;
  favoriteMedications: readonly Medication[];
  /** The list of favourites is open. */
  isFavorite: boolean;
}

/** A strength of a medication, with what the drug database knows it by. */
interface ChosenDrug {
  name: string | null;
  strength: string | null;
  identifiers: Partial<Medication>;
}

/** The lower layer of `PrescriptionForm`: what it starts from, and the strengths, amounts and directions that follow. */
export const PrescriptionFillingLayer = componentFactory(
  'PrescriptionFillingLayer',
  ({ Parent }) =>
    class PrescriptionFillingLayer extends Parent {
      declare readonly props: PrescriptionFormProps;
      static defaultProps = { medicationMode: false } satisfies Partial<PrescriptionFormProps>;

      private drug?: ChosenDrug;
      /** Typed in this form. Any other directions are written anew with the dose, or they would go on telling the former. */
      private hasOwnDirections = false;
      protected unitOrigin: UnitOrigin = 'proposed';
      private readonly searches = new Latest();
      private readonly strengthLoads = new Latest();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const own = this.getState<OwnState & { selectedPrescription: PrescriptionRecord | null }>({
          start: EMPTY_FORM,
          fillNumber: 0,
          frequency: null,
          isMedicationSelected: false,
          isRestored: false,
          strengthOptions: [],
          strengthFailure: null,
          isUnknownMedication: false,
          favoriteMedications: [],
          isFavorite: false,
          // As it was when the form opened: the lists are loaded anew while it is still shown.
          selectedPrescription: selectors.getSelectedPrescription(state) ?? null,
        });
        const pharmacy = own.selectedPrescription?.pharmacy;
        const visitPharmacy = selectors.getCurrentVisitPharmacy(state);
        return {
          ...super.resolveState(args),
          ...own,
          selectedPharmacy: selectors.getPharmacy(state, pharmacy?.id) ?? pharmacy ?? visitPharmacy,
          visitPharmacy,
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(this.isEditFlow() ? this.restorePrescription : this.loadFavorites);
      }

      /** Sent from another device: shows what went out, in place of what was being typed. */
      onPropUpdated_viewOnly(viewOnly: boolean | undefined, _previous: unknown, initial: boolean): void {
        if (viewOnly && !initial) this.runHandler(this.restorePrescription);
      }

      isEditFlow(): boolean {
        return Boolean(this.getState('selectedPrescription'));
      }

      async loadFavorites(): Promise<void> {
        const favourites = await this.runDataAction('favoritesQuickSearch');
        const { medicationMode } = this.props;
        this.setState({ favoriteMedications: favourites.filter(({ is_dme }) => Boolean(is_dme) !== medicationMode) });
      }

      /** Once, so that nothing that arrives later undoes what is being typed, and again when nothing can be typed any more. */
      async restorePrescription(): Promise<void> {
        const { healthRecord } = this.getState();
        const [selectedPrescription, document] = await Promise.all([
          this.loadSelectedPrescription(),
          this.getHealthDocument(healthRecord, { force: true }).catch((error) => void this.showToastError(error)),
        ]);
        if (!selectedPrescription) return;
        const start = readPrescription(selectedPrescription, findEntry(document, selectedPrescription.id));
        this.drug = { name: start.medicationName, strength: start.strength, identifiers: {} };
        this.fillForm(start);
        this.setState({ selectedPrescription, isRestored: true });
        const { medicationMode, viewOnly } = this.props;
        if (medicationMode && !viewOnly && start.medicationName) await this.loadStrengths(start.medicationName);
      }

      /** As another device may have left it. Without an answer, what is known stands. */
      private async loadSelectedPrescription(): Promise<PrescriptionRecord | null> {
        const { selectedPrescription } = this.getState();
        const lists = await this.loadPrescriptions();
        const all = [lists?.savedPrescription, lists?.submittedPrescription].flat();
        const known = this.getStore(({ state, selectors }) => selectors.getSelectedPrescription(state));
        return all.find((one) => isSameID(one?.id, selectedPrescription?.id)) ?? known ?? selectedPrescription;
      }

      private fillForm(start: PrescriptionValues): void {
        this.unitOrigin = 'chosen before';
        this.hasOwnDirections = false;
        this.setState(({ fillNumber }) => ({
          start,
          fillNumber: fillNumber + 1,
          frequency: start.frequency,
          isMedicationSelected: true,
          isFavorite: false,
        }));
      }

      populateFavorite(medication: Medication): void {
        const start = readMedication(medication);
        const isIdentified = medication.lexi_gen_product_id != null;
        this.drug = isIdentified
          ? { name: start.medicationName, strength: start.strength, identifiers: medication }
          : undefined;
        this.fillForm(start);
      }

      onToggleFavoriteList(): void {
        this.setState(({ isFavorite }) => ({ isFavorite: !isFavorite }));
      }

      /** What belongs to the former name must not be saved under the new one. */
      onTextChange(): void {
        this.searches.overtake();
        this.strengthLoads.overtake();
        const nothingKnown = { strengthFailure: null, isUnknownMedication: false, isMedicationSelected: false };
        this.setState({ isFavorite: false, ...nothingKnown });
      }

      async searchMedication(term: string): Promise<Medication[]> {
        if (!term.trim()) return [];
        const isLatest = this.searches.begin();
        const found = await this.waitOn('getMedication', () => this.getMedicationAction(term));
        if (isLatest()) this.setState({ isUnknownMedication: found.length === 0 });
        return found;
      }

      onMedicationChange(chosen: unknown): void {
        if (!isRecord(chosen)) return;
        const medication = chosen as unknown as Medication;
        if (this.props.medicationMode) this.runHandler(() => this.loadStrengths(medication.name, medication));
        else this.populateFavorite(medication);
      }

      /** For the name, which a medication that was just chosen then fills the form from. */
      async loadStrengths(name: string, chosen?: Medication): Promise<void> {
        const isLatest = this.strengthLoads.begin();
        this.setState({ isFavorite: false, strengthFailure: null });
        if (chosen) this.setState({ isMedicationSelected: false });
        try {
          const strengthOptions = await this.waitOn('getStrength', () => this.getStrengthAction(name));
          if (!isLatest()) return;
          this.setState({ strengthOptions });
          if (chosen) this.populateFavorite(chosen);
        } catch (error) {
          if (!isLatest() || error instanceof SessionEndedError) return;
          const retry = () => this.loadStrengths(name, chosen);
          this.setState({ strengthFailure: { message: this.getErrorMessage(error), retry } });
        }
      }

      onStrengthSelect(strength: unknown): void {
        if (this.unitOrigin === 'chosen after') this.unitOrigin = 'chosen before';
        this.runHandler(() => this.findDrug(this.getState('start').medicationName, String(strength)));
      }

      /** What the database knows this very strength by, whatever was looked up before. */
      async findDrug(name: string | null, strength: string | null): Promise<Partial<Medication>> {
        if (this.drug?.name === name && this.drug.strength === strength) return this.drug.identifiers;
        const { fillNumber } = this.getState();
        const identifiers = await this.runDataAction('selectMedication', name ?? '', strength ?? '');
        this.drug = { name, strength, identifiers };
        const isShown = this.getReference('form') && fillNumber === this.getState('fillNumber');
        if (isShown && this.getFormData<PrescriptionValues>(false).strength === strength)
          this.adoptUnit(Number(identifiers.dispense_unit_id) || null);
        return identifiers;
      }

      private adoptUnit(proposed: number | null): void {
        const shown = this.getFormData<PrescriptionValues>(false).dispenseUnitID;
        const dispenseUnitID = settleUnit(shown, this.unitOrigin, proposed);
        if (dispenseUnitID === shown) return;
        this.unitOrigin = 'proposed';
        this.setFormData({ dispenseUnitID });
        this.updateDirectionsToPatient({ dispenseUnitID });
      }

      /** Where the amount doesn't follow from a dose: as the frequency says, and while none is known. */
      isAmountTyped(frequency: unknown = this.getState('frequency')): boolean {
        if (!this.props.medicationMode) return true;
        const direction = findDirection(frequency);
        return direction ? Boolean(direction.needs_dispense_input) : this.isFrequencyUnknown();
      }

      /** A prescription that was saved without its frequency needn't be given one. */
      isFrequencyUnknown(): boolean {
        const { fillNumber, start } = this.getState();
        return this.isEditFlow() && fillNumber === 1 && !start.frequency;
      }

      private readDosing(change: Dosing): Dosing {
        return { ...this.getFormData<Dosing>(false), ...change };
      }

      updateDispenseAmount(change: Dosing): void {
        const dosing = this.readDosing(change);
        const amount = this.isAmountTyped(dosing.frequency) ? undefined : computeDispense(dosing);
        if (amount === undefined) return;
        this.triggerAnalyticsEvent({ action: 'changed', actionTarget: 'dispenseAmount', targetType: 'field' });
        this.setFormData({ dispense: String(amount) });
      }

      updateDirectionsToPatient(change: Dosing): void {
        const dosing = this.readDosing(change);
        if (!this.props.medicationMode || this.hasOwnDirections || !dosing.frequency) return;
        this.setFormData({ directionsToPatient: writeDirections(dosing) });
      }

      onFrequencySelect(frequency: unknown): void {
        this.setState({ frequency: String(frequency) });
        this.updateDispenseAmount({ frequency });
        this.updateDirectionsToPatient({ frequency });
      }

      onDoseChange(dose: unknown): void {
        this.updateDispenseAmount({ dose });
        this.updateDirectionsToPatient({ dose });
      }

      onDurationChange(duration: unknown): void {
        this.updateDispenseAmount({ duration });
      }

      onUnitSelect(dispenseUnitID: unknown): void {
        this.unitOrigin = 'chosen after';
        this.updateDirectionsToPatient({ dispenseUnitID });
      }

      onChangeDirections(): void {
        this.hasOwnDirections = true;
      }
    },
  { mixins: [PrescriptionWriting] },
);
