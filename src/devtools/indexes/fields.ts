import { AttendeeAutoCompleteField } from '#/features/guests/attendee-auto-complete-field/attendee-auto-complete-field';
import { attendeeAutoCompleteFieldStyles } from '#/features/guests/attendee-auto-complete-field/attendee-auto-complete-styles';
import { AddressField } from '#/ui/fields/address/address-field';
import { addressFieldStyles } from '#/ui/fields/address/address-styles';
import { AutoCompleteField } from '#/ui/fields/auto-complete/auto-complete-field';
import { autoCompleteFieldStyles } from '#/ui/fields/auto-complete/auto-complete-styles';
import { CalendarField } from '#/ui/fields/calendar/calendar-field';
import { ChartField } from '#/ui/fields/chart/chart-field';
import { chartFieldStyles } from '#/ui/fields/chart/chart-styles';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { checkBoxFieldStyles } from '#/ui/fields/check-box/check-box-styles';
import { DateField } from '#/ui/fields/date/date-field';
import { DateRangeAccordionField } from '#/ui/fields/date-range/date-range-accordion-field';
import { DateRangeField } from '#/ui/fields/date-range/date-range-field';
import { dateRangeFieldStyles } from '#/ui/fields/date-range/date-range-styles';
import { EmailField } from '#/ui/fields/email/email-field';
import { Field } from '#/ui/fields/field/field';
import { fieldStyles } from '#/ui/fields/field/field-styles';
import { GenderField } from '#/ui/fields/gender/gender-field';
import { GroupRadioButtonField } from '#/ui/fields/group-radio-button/group-radio-button-field';
import { groupRadioButtonFieldStyles } from '#/ui/fields/group-radio-button/group-radio-button-styles';
import { MoneyField } from '#/ui/fields/money/money-field';
import { NumberField } from '#/ui/fields/number/number-field';
import { PasswordField } from '#/ui/fields/password/password-field';
import { CardExpiryDateField } from '#/ui/fields/payment-card/card-expiry-date-field';
import { CardNumberField } from '#/ui/fields/payment-card/card-number-field';
import { CardSecurityCodeField } from '#/ui/fields/payment-card/card-security-code-field';
import { cardSecurityCodeFieldStyles } from '#/ui/fields/payment-card/card-security-code-styles';
import { CCSymbol } from '#/ui/fields/payment-card/cc-symbol';
import { cCSymbolStyles } from '#/ui/fields/payment-card/cc-symbol-styles';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { RadioButtonField } from '#/ui/fields/radio-button/radio-button-field';
import { radioButtonFieldStyles } from '#/ui/fields/radio-button/radio-button-styles';
import { RatingField } from '#/ui/fields/rating/rating-field';
import { ratingFieldStyles } from '#/ui/fields/rating/rating-styles';
import { SchedulingTimeField } from '#/ui/fields/scheduling-time/scheduling-time-field';
import { schedulingTimeFieldStyles } from '#/ui/fields/scheduling-time/scheduling-time-styles';
import { OptionListLayer } from '#/ui/fields/select-box/option-list-layer';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { selectBoxFieldStyles } from '#/ui/fields/select-box/select-box-styles';
import { SelectVisitTypeField } from '#/ui/fields/select-visit-type/select-visit-type-field';
import { selectVisitTypeFieldStyles } from '#/ui/fields/select-visit-type/select-visit-type-styles';
import { SliderField } from '#/ui/fields/slider/slider-field';
import { sliderFieldStyles } from '#/ui/fields/slider/slider-styles';
import { SlidingKnob } from '#/ui/fields/switch/sliding-knob';
import { SwitchField } from '#/ui/fields/switch/switch-field';
import { switchFieldStyles } from '#/ui/fields/switch/switch-styles';
import { FloatingCaption } from '#/ui/fields/text/floating-caption';
import { TextField } from '#/ui/fields/text/text-field';
import { textFieldStyles } from '#/ui/fields/text/text-styles';
import { TickField } from '#/ui/fields/tick/tick-field';
import { tickFieldStyles } from '#/ui/fields/tick/tick-styles';
import { YesNoField } from '#/ui/fields/yes-no/yes-no-field';
import { yesNoFieldStyles } from '#/ui/fields/yes-no/yes-no-styles';
import { NewPatientForm } from '#/ui/people/select-user-field/new-patient-form';
import { SelectUserField } from '#/ui/people/select-user-field/select-user-field';
import { selectUserFieldStyles } from '#/ui/people/select-user-field/select-user-styles';

/** Every field, with its parts and its style sheet. */
export const Fields = {
  AddressField,
  AttendeeAutoCompleteField,
  AutoCompleteField,
  CCSymbol,
  CalendarField,
  CardExpiryDateField,
  CardNumberField,
  CardSecurityCodeField,
  ChartField,
  CheckBoxField,
  DateRangeAccordionField,
  DateRangeField,
  dateRangeFieldStyles,
  DateField,
  EmailField,
  Field,
  FloatingCaption,
  GenderField,
  GroupRadioButtonField,
  MoneyField,
  NewPatientForm,
  NumberField,
  OptionListLayer,
  PasswordField,
  PhoneField,
  RadioButtonField,
  RatingField,
  SchedulingTimeField,
  SelectBoxField,
  SelectUserField,
  SelectVisitTypeField,
  SliderField,
  SlidingKnob,
  SwitchField,
  TextField,
  TickField,
  YesNoField,
  addressFieldStyles,
  attendeeAutoCompleteFieldStyles,
  autoCompleteFieldStyles,
  cCSymbolStyles,
  cardSecurityCodeFieldStyles,
  chartFieldStyles,
  checkBoxFieldStyles,
  fieldStyles,
  groupRadioButtonFieldStyles,
  radioButtonFieldStyles,
  ratingFieldStyles,
  schedulingTimeFieldStyles,
  selectBoxFieldStyles,
  selectUserFieldStyles,
  selectVisitTypeFieldStyles,
  sliderFieldStyles,
  switchFieldStyles,
  textFieldStyles,
  tickFieldStyles,
  yesNoFieldStyles,
};
