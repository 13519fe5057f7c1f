import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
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
import { DIRECTIONS, DME_TYPES, UNITS } from '../dosing-tables';
import type { PrescriptionValues } from './form-start';
import { prescriptionFormStyles } from './prescription-form-styles';
import { PrescriptionSavingLayer, SAVING } from './saving-layer';
// Adds the validators that the fields name.
import '../dosing';

const FREQUENCIES = DIRECTIONS.map(({ label }) => label);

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
      override styleSheet = prescriptionFormStyles;

      onCancel(): unknown {
        return this.callProvidedCallback('onCancel');
      }

      private getFieldProps<Name extends keyof PrescriptionValues>(field: Name) {
        return { field, value: this.getState('start')[field] };
      }

      private renderNameField(): ReactNode {
        const { medicationMode } = this.props;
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
            disabled={medicationMode && this.isEditFlow() && this.isWaiting('getStrength')}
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
            {...this.getFieldProps('dispenseUnitID')}
            testID={testID}
            caption={this.langTerm('unit')}
            validate="required"
            options={UNITS}
            displayField="name"
            valueField="id"
            onChange={this.onUnitSelect}
          />
        );
      }

      /** It stays one and the same field, wherever it stands and whoever fills it. */
      private renderDispenseField(isTyped: boolean): ReactNode {
        const { medicationMode } = this.props;
        const testID = medicationMode ? 'medicationDispense' : 'supplyDispense';
        return (
          <NumberField
            field="dispense"
            testID={isTyped ? testID : 'dispense'}
            caption={this.langTerm('dispense')}
            colSpan={isTyped ? 1 : 2}
            validate={isTyped ? 'required,amount' : 'computedAmount'}
            value={this.getState('start').dispense}
            disabled={!isTyped}
          />
        );
      }

      renderDetails(): ReactNode {
        return (
          <>
            <NumberField
              {...this.getFieldProps('duration')}
              testID="duration"
              caption={this.langTerm('duration_days_supply')}
              colSpan={2}
              validate="days"
              onChange={this.onDurationChange}
            />
            {!this.isAmountTyped() && this.renderDispenseField(false)}
            <NumberField
              {...this.getFieldProps('refills')}
              testID="refills"
              caption={this.langTerm('refills')}
              colSpan={2}
              validate="required,refills"
            />
            <CheckBoxField
              {...this.getFieldProps('substitutionAllowed')}
              testID="substitutionsAllowed"
              caption={this.langTerm('allow_substitutions')}
              colSpan={2}
            />
            <TextField
              {...this.getFieldProps('directionsToPatient')}
              testID="directionsToPatient"
              caption={this.langTerm('directions_to_patient')}
              colSpan={2}
              autoExpand
              validate="required"
              onChange={this.onChangeDirections}
            />
            <TextField
              {...this.getFieldProps('directionsToPharmacy')}
              testID="directionsToPharmacy"
              caption={this.langTerm('directions_to_pharmacy')}
              colSpan={2}
              autoExpand
            />
            {!this.isEditFlow() && (
              <CheckBoxField
                field="addToFavorites"
                testID="addToFavorites"
                caption={this.langTerm(this.props.medicationMode ? 'favorite_medications' : 'favorite_supply')}
                colSpan={2}
              />
            )}
          </>
        );
      }

      renderSupplyForm(): ReactNode {
        const warning = escapeValidatorValue(this.langTerm('confirm_prescription_not_contain_substances'));
        return (
          <>
            {this.renderNameField()}
            <SelectBoxField
              {...this.getFieldProps('medicationType')}
              testID="supplyType"
              caption={this.langTerm('type')}
              colSpan={2}
              validate="required"
              options={DME_TYPES}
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
        const { start, isMedicationSelected, strengthOptions } = this.getState();
        if (!isMedicationSelected) return this.renderNameField();
        const isAmountTyped = this.isAmountTyped();
        const { strength } = start;
        const isOffered = !strength || strengthOptions.includes(strength);
        return (
          <>
            {this.renderNameField()}
            <SelectBoxField
              {...this.getFieldProps('strength')}
              testID="medicationStrength"
              caption={this.langTerm('strength')}
              colSpan={2}
              validate="required"
              canClear={false}
              options={isOffered ? strengthOptions : [strength, ...strengthOptions]}
              onChange={this.onStrengthSelect}
            />
            <SelectBoxField
              {...this.getFieldProps('frequency')}
              testID="medicationFrequency"
              caption={this.langTerm('frequency')}
              colSpan={2}
              validate={this.isFrequencyUnknown() ? null : 'required'}
              options={FREQUENCIES}
              onChange={this.onFrequencySelect}
            />
            <NumberField
              {...this.getFieldProps('dose')}
              testID="medicationDose"
              caption={this.langTerm('dose')}
              hidden={isAmountTyped}
              validate="required,amount"
              onChange={this.onDoseChange}
            />
            {isAmountTyped && this.renderDispenseField(true)}
            {this.renderUnitField(isAmountTyped ? 'medicationDispenseUnitID' : 'medicationUnit')}
            {this.renderDetails()}
          </>
        );
      }

      private renderLookup(): ReactNode {
        const { strengthFailure, isUnknownMedication, isMedicationSelected } = this.getState();
        if (strengthFailure) return <LoadFailure message={strengthFailure.message} onRetry={strengthFailure.retry} />;
        if (isUnknownMedication && !isMedicationSelected) {
          return (
            <AdvancedText role="status" style={this.style('notice')}>
              {this.langTerm('no_medications_found')}
            </AdvancedText>
          );
        }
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
                isAside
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
        const { selectedPrescription, selectedPharmacy, visitPharmacy, start, fillNumber, isRestored } =
          this.getState();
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
              <Form
                key={fillNumber}
                ref={this.setFormReference}
                about={[selectedPrescription?.id, start.medicationName].join()}
                disabled={this.props.viewOnly || this.isWaiting(SAVING)}
                columns={2}
                forceMobileColumns
              >
                {medicationMode ? this.renderMedicationForm() : this.renderSupplyForm()}
              </Form>
            )}
            {this.renderLookup()}
            {submittedAt && (
              <AdvancedText style={this.style('notice')}>
                {this.langTerm('submitted_on', { date: this.writeDate(submittedAt, 'submissionDay') })}
              </AdvancedText>
            )}
            {this.renderButtons()}
          </View>
        );
      }
    },
  PrescriptionSavingLayer,
);
