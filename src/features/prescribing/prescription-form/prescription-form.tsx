import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Medication } from '#/api/routes/medication-routes';
import type { PrescriptionDraft } from '#/api/routes/prescription-draft';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { SessionEndedError } from '#/core/session-ended-error';
import { get, isRecord } from '#/core/utils/records';
import { escapeValidatorValue } from '#/core/validation/specification';
import { isSamePharmacy } from '#/features/pharmacy/pharmacies';
import { AutoCompleteField } from '#/ui/fields/auto-complete/auto-complete-field';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { Form } from '#/ui/fields/form/form';
import { NumberField } from '#/ui/fields/number/number-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { TextField } from '#/ui/fields/text/text-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { PharmacyRow } from '#/ui/visits/pharmacy-row/pharmacy-row';
import { computeDispense, type Dosing, findDirection, readAmount, writeDirections } from '../dosing';
import { DIRECTIONS, DME_TYPES, UNITS } from '../dosing-tables';
import type { PrescribingVisit } from '../prescription-actions';
import { PrescriptionRow } from '../prescription-row/prescription-row';
import { PrescriptionWriting } from '../prescription-writing';
import { EMPTY_FORM, findEntry, type PrescriptionValues, readMedication, readPrescription } from './form-start';
import { prescriptionFormStyles } from './prescription-form-styles';

const FREQUENCIES = DIRECTIONS.map(({ label }) => label);

export interface PrescriptionFormProps extends ComponentProps {
  /** For a medication; else for a supply, which is written in the provider's own words. */
  medicationMode: boolean;
  /** Leaves out the pharmacy, as long as it is the visit's present one. */
  hidePharmacy?: boolean;
  showIconTittle?: boolean;
  viewOnly?: boolean;
  onPrescriptionCreated?: () => unknown;
  onPrescriptionUpdated?: () => unknown;
  onPrescriptionDeleted?: () => unknown;
  onCancel?: () => unknown;
}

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

type FormValues = PrescriptionValues & { addToFavorites?: boolean; notControlled?: boolean };

const getMedicationName = (option: unknown) => (isRecord(option) ? option.name : option);
/** Favourites of one drug may differ in their strengths. */
const describeMedication = (option: unknown) =>
  [getMedicationName(option), get(option, 'strength')].filter(Boolean).join(' ');

const noSuggestions = () => [];

/**
 * Writes a new prescription for the session's visit, or changes or deletes the selected one. Its host gives it the
 * visit's id as `key`, so that nothing typed for one patient is ever saved for the next.
 */
export const PrescriptionForm = componentFactory(
  'PrescriptionForm',
  ({ Parent }) =>
    class PrescriptionForm extends Parent {
      declare readonly props: PrescriptionFormProps;
      static defaultProps = { medicationMode: false } satisfies Partial<PrescriptionFormProps>;
      override styleSheet = prescriptionFormStyles;

      private drug?: ChosenDrug;
      /** The provider's own words are never replaced by generated ones. */
      private hasOwnDirections = false;
      private strengthLoad?: object;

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

      isEditFlow(): boolean {
        return Boolean(this.getState('selectedPrescription'));
      }

      private getKind(): string {
        return this.langTerm(this.props.medicationMode ? 'medication' : 'supply');
      }

      async loadFavorites(): Promise<void> {
        const favourites = await this.runDataAction('favoritesQuickSearch');
        const { medicationMode } = this.props;
        this.setState({ favoriteMedications: favourites.filter(({ is_dme }) => Boolean(is_dme) !== medicationMode) });
      }

      /** Once, so that nothing that arrives later undoes what is being typed. */
      async restorePrescription(): Promise<void> {
        const { selectedPrescription, healthRecord } = this.getState();
        if (!selectedPrescription) return;
        const document = await this.getHealthDocument(healthRecord).catch((error) => void this.showToastError(error));
        const start = readPrescription(selectedPrescription, findEntry(document, selectedPrescription.id));
        this.drug = { name: start.medicationName, strength: start.strength, identifiers: {} };
        this.fillForm(start);
        this.setState({ isRestored: true });
        const { medicationMode, viewOnly } = this.props;
        if (medicationMode && !viewOnly && start.medicationName) await this.loadStrengths(start.medicationName);
      }

      private fillForm(start: PrescriptionValues): void {
        const { directionsToPatient } = start;
        this.hasOwnDirections = Boolean(directionsToPatient) && directionsToPatient !== writeDirections(start);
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
        this.strengthLoad = undefined;
        this.setState({ isFavorite: false, strengthFailure: null, isMedicationSelected: false });
      }

      searchMedication(term: string): Promise<Medication[]> | [] {
        return term.trim() ? this.waitOn('getMedication', () => this.getMedicationAction(term)) : [];
      }

      onMedicationChange(chosen: unknown): void {
        if (!isRecord(chosen)) return;
        const medication = chosen as unknown as Medication;
        if (this.props.medicationMode) this.runHandler(() => this.loadStrengths(medication.name, medication));
        else this.populateFavorite(medication);
      }

      /** For the name, which a medication that was just chosen then fills the form from. */
      async loadStrengths(name: string, chosen?: Medication): Promise<void> {
        const load = {};
        this.strengthLoad = load;
        this.setState({ isFavorite: false, strengthFailure: null });
        if (chosen) this.setState({ isMedicationSelected: false });
        try {
          const strengthOptions = await this.waitOn('getStrength', () => this.getStrengthAction(name));
          if (load !== this.strengthLoad) return;
          this.setState({ strengthOptions });
          if (chosen) this.populateFavorite(chosen);
        } catch (error) {
          if (load !== this.strengthLoad || error instanceof SessionEndedError) return;
          const retry = () => this.loadStrengths(name, chosen);
          this.setState({ strengthFailure: { message: this.getErrorMessage(error), retry } });
        }
      }

      onStrengthSelect(strength: unknown): void {
        this.runHandler(async () => {
          const { fillNumber, start } = this.getState();
          const drug = await this.findDrug(start.medicationName, String(strength));
          const dispenseUnitID = Number(drug.dispense_unit_id);
          const hasMovedOn = !this.getReference('form') || fillNumber !== this.getState('fillNumber');
          if (hasMovedOn || this.getFormData<PrescriptionValues>(false).strength !== strength || !dispenseUnitID)
            return;
          this.setFormData({ dispenseUnitID });
          this.updateDirectionsToPatient({ dispenseUnitID });
        });
      }

      /** What the database knows this very strength by, whatever was looked up before. */
      private async findDrug(name: string | null, strength: string | null): Promise<Partial<Medication>> {
        if (this.drug?.name === name && this.drug.strength === strength) return this.drug.identifiers;
        const identifiers = await this.runDataAction('selectMedication', name ?? '', strength ?? '');
        this.drug = { name, strength, identifiers };
        return identifiers;
      }

      /** Where the amount doesn't follow from a dose: as the frequency says, and while none is known. */
      private isAmountTyped(frequency: unknown = this.getState('frequency')): boolean {
        if (!this.props.medicationMode) return true;
        const direction = findDirection(frequency);
        return direction ? Boolean(direction.needs_dispense_input) : this.isFrequencyUnknown();
      }

      /** A prescription that was saved without its frequency needn't be given one. */
      private isFrequencyUnknown(): boolean {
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
        this.updateDirectionsToPatient({ dispenseUnitID });
      }

      onChangeDirections(): void {
        this.hasOwnDirections = true;
      }

      async onSavePrescription(): Promise<void> {
        const visit = this.getPrescribingVisit();
        const { addToFavorites, notControlled, ...values } = await this.getFormData<FormValues>();
        if (!visit) return;
        const { medicationMode } = this.props;
        const { selectedPrescription, selectedPharmacy, healthRecord } = this.getState();
        const drug = medicationMode ? await this.findDrug(values.medicationName, values.strength) : {};
        let draft: PrescriptionDraft;
        let id: ID | undefined;
        if (selectedPrescription) {
          id = selectedPrescription.id;
          draft = { ...selectedPrescription, ...drug, ...values, id, quantity: values.dispense };
          await this.runDataAction('savePrescription', visit, draft);
        } else {
          draft = { ...drug, ...values, pharmacyID: selectedPharmacy?.dosespot_pharmacy_id, is_dme: !medicationMode };
          id = await this.runDataAction('createPrescription', visit, draft);
          if (addToFavorites) void this.runAction('saveMedicationToFavorites', draft);
        }
        await this.updatePrescriptionData(Number(id), values, healthRecord);
        this.showToastSuccess(this.langTerm('prescription_saved_success', { item: this.getKind() }));
        await this.callProvidedCallback(selectedPrescription ? 'onPrescriptionUpdated' : 'onPrescriptionCreated');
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
          this.showToastError(this.langTerm('prescription_details_not_kept', { item: this.getKind(), reason }));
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
        await this.runDataAction('deletePrescription', visit, prescription);
        this.showToastSuccess(this.langTerm('prescription_deleted_success', { item: this.getKind() }));
        await this.callProvidedCallback('onPrescriptionDeleted');
      }

      onCancel(): unknown {
        return this.callProvidedCallback('onCancel');
      }

      private renderNameField(): ReactNode {
        const { medicationMode, viewOnly } = this.props;
        const { start, isFavorite, favoriteMedications } = this.getState();
        const hasFavorites =
          favoriteMedications.length > 0 && !this.isEditFlow() && !(medicationMode && this.isWaiting('getMedication'));
        return (
          <AutoCompleteField
            field="medicationName"
            testID={medicationMode ? 'medicationName' : 'supplyName'}
            caption={this.langTerm('medication_name')}
            colSpan={2}
            validate="required"
            canClear={false}
            value={start.medicationName}
            disabled={viewOnly || (medicationMode && this.isEditFlow() && this.isWaiting('getStrength'))}
            displayField={describeMedication}
            optionFormatter={getMedicationName}
            options={isFavorite ? favoriteMedications : undefined}
            popupVisible={isFavorite}
            fetchOptions={medicationMode ? this.searchMedication : noSuggestions}
            icon={hasFavorites ? (isFavorite ? 'star-full' : 'star-empty') : undefined}
            iconLabel={this.langTerm(medicationMode ? 'favorite_medications' : 'favorite_supply')}
            iconEventID="toggleFavorites"
            onIconPress={this.onToggleFavoriteList}
            onTextChange={this.onTextChange}
            onChange={this.onMedicationChange}
          />
        );
      }

      private renderUnitField(testID: string): ReactNode {
        return (
          <SelectBoxField
            field="dispenseUnitID"
            testID={testID}
            caption={this.langTerm('unit')}
            validate="required"
            options={UNITS}
            displayField="name"
            valueField="id"
            value={this.getState('start').dispenseUnitID}
            disabled={this.props.viewOnly}
            onChange={this.onUnitSelect}
          />
        );
      }

      /** It stays one and the same field, wherever it stands and whoever fills it. */
      private renderDispenseField(isTyped: boolean): ReactNode {
        const { medicationMode, viewOnly } = this.props;
        const testID = medicationMode ? 'medicationDispense' : 'supplyDispense';
        return (
          <NumberField
            field="dispense"
            testID={isTyped ? testID : 'dispense'}
            caption={this.langTerm('dispense')}
            colSpan={isTyped ? 1 : 2}
            validate={isTyped ? 'required,amount' : 'computedAmount'}
            value={this.getState('start').dispense}
            disabled={viewOnly || !isTyped}
          />
        );
      }

      renderDetails(): ReactNode {
        const { medicationMode, viewOnly } = this.props;
        const { start } = this.getState();
        return (
          <>
            <NumberField
              field="duration"
              testID="duration"
              caption={this.langTerm('duration_days_supply')}
              colSpan={2}
              validate="days"
              value={start.duration}
              disabled={viewOnly}
              onChange={this.onDurationChange}
            />
            {!this.isAmountTyped() && this.renderDispenseField(false)}
            <NumberField
              field="refills"
              testID="refills"
              caption={this.langTerm('refills')}
              colSpan={2}
              validate="required,refills"
              value={start.refills}
              disabled={viewOnly}
            />
            <CheckBoxField
              field="substitutionAllowed"
              testID="substitutionsAllowed"
              caption={this.langTerm('allow_substitutions')}
              colSpan={2}
              value={start.substitutionAllowed}
              disabled={viewOnly}
            />
            <TextField
              field="directionsToPatient"
              testID="directionsToPatient"
              caption={this.langTerm('directions_to_patient')}
              colSpan={2}
              autoExpand
              validate="required"
              value={start.directionsToPatient}
              disabled={viewOnly}
              onChange={this.onChangeDirections}
            />
            <TextField
              field="directionsToPharmacy"
              testID="directionsToPharmacy"
              caption={this.langTerm('directions_to_pharmacy')}
              colSpan={2}
              autoExpand
              value={start.directionsToPharmacy}
              disabled={viewOnly}
            />
            {!this.isEditFlow() && (
              <CheckBoxField
                field="addToFavorites"
                testID="addToFavorites"
                caption={this.langTerm(medicationMode ? 'favorite_medications' : 'favorite_supply')}
                colSpan={2}
              />
            )}
          </>
        );
      }

      renderSupplyForm(): ReactNode {
        const { viewOnly } = this.props;
        const warning = escapeValidatorValue(this.langTerm('confirm_prescription_not_contain_substances'));
        return (
          <>
            {this.renderNameField()}
            <SelectBoxField
              field="medicationType"
              testID="supplyType"
              caption={this.langTerm('type')}
              colSpan={2}
              validate="required"
              options={DME_TYPES}
              value={this.getState('start').medicationType}
              disabled={viewOnly}
            />
            {this.renderDispenseField(true)}
            {this.renderUnitField('supplyUnit')}
            {this.renderDetails()}
            {!this.isEditFlow() && (
              <CheckBoxField
                field="notControlled"
                testID="confirmPrescriptionSubstances"
                caption={this.langTerm('confirm_prescription_substances')}
                colSpan={2}
                validate={`required(message:${warning}),truthy(message:${warning})`}
              />
            )}
          </>
        );
      }

      renderMedicationForm(): ReactNode {
        const { viewOnly } = this.props;
        const { start, isMedicationSelected, strengthOptions } = this.getState();
        if (!isMedicationSelected) return this.renderNameField();
        const isAmountTyped = this.isAmountTyped();
        const { strength } = start;
        const isOffered = !strength || strengthOptions.includes(strength);
        return (
          <>
            {this.renderNameField()}
            <SelectBoxField
              field="strength"
              testID="medicationStrength"
              caption={this.langTerm('strength')}
              colSpan={2}
              validate="required"
              canClear={false}
              options={isOffered ? strengthOptions : [strength, ...strengthOptions]}
              value={strength}
              disabled={viewOnly}
              onChange={this.onStrengthSelect}
            />
            <SelectBoxField
              field="frequency"
              testID="medicationFrequency"
              caption={this.langTerm('frequency')}
              colSpan={2}
              validate={this.isFrequencyUnknown() ? null : 'required'}
              options={FREQUENCIES}
              value={start.frequency}
              disabled={viewOnly}
              onChange={this.onFrequencySelect}
            />
            <NumberField
              field="dose"
              testID="medicationDose"
              caption={this.langTerm('dose')}
              hidden={isAmountTyped}
              validate="required,amount"
              value={start.dose}
              disabled={viewOnly}
              onChange={this.onDoseChange}
            />
            {isAmountTyped && this.renderDispenseField(true)}
            {this.renderUnitField(isAmountTyped ? 'medicationDispenseUnitID' : 'medicationUnit')}
            {this.renderDetails()}
          </>
        );
      }

      private renderStrengthLoad(): ReactNode {
        const { strengthFailure, isMedicationSelected } = this.getState();
        if (strengthFailure) return <LoadFailure message={strengthFailure.message} onRetry={strengthFailure.retry} />;
        if (isMedicationSelected || !this.isWaiting('getStrength')) return null;
        return <LoadingSpinner size="tiny" containerStyle={this.style('spinner')} />;
      }

      private renderButtons(): ReactNode {
        const isEditFlow = this.isEditFlow();
        const isComplete = !this.props.medicationMode || this.getState('isMedicationSelected');
        const isWaiting = this.isWaiting();
        return (
          <View style={this.style('buttons')}>
            {!this.props.viewOnly && isComplete && (
              <NavigationButtons vertical={!isEditFlow}>
                {isEditFlow && (
                  <Button
                    caption={this.langTerm('delete')}
                    eventID="deletePrescription"
                    testID="deleteRX"
                    theme="white"
                    disabled={isWaiting}
                    onPress={this.onDeletePrescription}
                  />
                )}
                <Button
                  caption={this.langTerm('save')}
                  eventID="savePrescription"
                  testID="saveRX"
                  disabled={isWaiting}
                  onPress={this.onSavePrescription}
                />
              </NavigationButtons>
            )}
            <NavigationButtons vertical>
              <Button
                type={isComplete ? 'link' : undefined}
                caption={this.langTerm('cancel')}
                eventID="cancelEditPrescription"
                testID="cancelEditRX"
                disabled={isWaiting}
                onPress={this.onCancel}
              />
            </NavigationButtons>
          </View>
        );
      }

      override render(): ReactNode {
        const { medicationMode, hidePharmacy, showIconTittle } = this.props;
        const { selectedPrescription, selectedPharmacy, visitPharmacy, fillNumber, isRestored } = this.getState();
        const isElsewhere = selectedPharmacy !== visitPharmacy && !isSamePharmacy(selectedPharmacy, visitPharmacy);
        const submittedAt = selectedPrescription?.status === 'submitted' && selectedPrescription.date_prescribed;
        return (
          <View style={this.style('container', this.props.style)} testID="prescriptionForm">
            {(!hidePharmacy || isElsewhere) && (
              <PharmacyRow pharmacy={selectedPharmacy} testID="prescriptionPharmacy" />
            )}
            {showIconTittle && (
              <IconButton
                disabled
                icon={medicationMode ? 'pill' : 'wheelchair'}
                caption={this.getKind()}
                containerStyle={this.style('title')}
              />
            )}
            {selectedPrescription && !isRestored ? (
              <LoadingSpinner size="small" containerStyle={this.style('spinner')} />
            ) : (
              <Form key={fillNumber} ref={this.setFormReference} columns={2} forceMobileColumns>
                {medicationMode ? this.renderMedicationForm() : this.renderSupplyForm()}
              </Form>
            )}
            {this.renderStrengthLoad()}
            {submittedAt && (
              <AdvancedText style={this.style('submittedOn')}>
                {this.langTerm('submitted_on', { date: this.writeDate(submittedAt, 'submissionDay') })}
              </AdvancedText>
            )}
            {this.renderButtons()}
          </View>
        );
      }
    },
  { mixins: [PrescriptionWriting] },
);
