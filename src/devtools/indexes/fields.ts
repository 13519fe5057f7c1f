import { AddressField } from '#/app/components/field/address/address-field';
import { addressFieldStyles } from '#/app/components/field/address/address-styles';
import { AutoCompleteField } from '#/app/components/field/auto-complete/auto-complete-field';
import { autoCompleteFieldStyles } from '#/app/components/field/auto-complete/auto-complete-styles';
import { CalendarField } from '#/app/components/field/calendar/calendar-field';
import { ChartField } from '#/app/components/field/chart/chart-field';
import { chartFieldStyles } from '#/app/components/field/chart/chart-styles';
import { CheckBoxField } from '#/app/components/field/check-box/check-box-field';
import { checkBoxFieldStyles } from '#/app/components/field/check-box/check-box-styles';
import { DateField } from '#/app/components/field/date/date-field';
import { EmailField } from '#/app/components/field/email/email-field';
import { Field } from '#/app/components/field/field';
import { fieldStyles } from '#/app/components/field/field-styles';
import { GenderField } from '#/app/components/field/gender/gender-field';
import { GroupRadioButtonField } from '#/app/components/field/group-radio-button/group-radio-button-field';
import { groupRadioButtonFieldStyles } from '#/app/components/field/group-radio-button/group-radio-button-styles';
import { MoneyField } from '#/app/components/field/money/money-field';
import { NumberField } from '#/app/components/field/number/number-field';
import { PasswordField } from '#/app/components/field/password/password-field';
import { PhoneField } from '#/app/components/field/phone/phone-field';
import { RadioButtonField } from '#/app/components/field/radio-button/radio-button-field';
import { radioButtonFieldStyles } from '#/app/components/field/radio-button/radio-button-styles';
import { RatingField } from '#/app/components/field/rating/rating-field';
import { ratingFieldStyles } from '#/app/components/field/rating/rating-styles';
import { SchedulingTimeField } from '#/app/components/field/scheduling-time/scheduling-time-field';
import { schedulingTimeFieldStyles } from '#/app/components/field/scheduling-time/scheduling-time-styles';
import { OptionListLayer } from '#/app/components/field/select-box/option-list-layer';
import { SelectBoxField } from '#/app/components/field/select-box/select-box-field';
import { selectBoxFieldStyles } from '#/app/components/field/select-box/select-box-styles';
import { SelectVisitTypeField } from '#/app/components/field/select-visit-type/select-visit-type-field';
import { selectVisitTypeFieldStyles } from '#/app/components/field/select-visit-type/select-visit-type-styles';
import { SliderField } from '#/app/components/field/slider/slider-field';
import { sliderFieldStyles } from '#/app/components/field/slider/slider-styles';
import { SlidingKnob } from '#/app/components/field/switch/sliding-knob';
import { SwitchField } from '#/app/components/field/switch/switch-field';
import { switchFieldStyles } from '#/app/components/field/switch/switch-styles';
import { FloatingCaption } from '#/app/components/field/text/floating-caption';
import { TextField } from '#/app/components/field/text/text-field';
import { textFieldStyles } from '#/app/components/field/text/text-styles';
import { TickField } from '#/app/components/field/tick/tick-field';
import { tickFieldStyles } from '#/app/components/field/tick/tick-styles';
import { YesNoField } from '#/app/components/field/yes-no/yes-no-field';
import { yesNoFieldStyles } from '#/app/components/field/yes-no/yes-no-styles';

/** Every field, with its parts and its style sheet. */
export const Fields = {
  AddressField,
  AutoCompleteField,
  CalendarField,
  ChartField,
  CheckBoxField,
  DateField,
  EmailField,
  Field,
  FloatingCaption,
  GenderField,
  GroupRadioButtonField,
  MoneyField,
  NumberField,
  OptionListLayer,
  PasswordField,
  PhoneField,
  RadioButtonField,
  RatingField,
  SchedulingTimeField,
  SelectBoxField,
  SelectVisitTypeField,
  SliderField,
  SlidingKnob,
  SwitchField,
  TextField,
  TickField,
  YesNoField,
  addressFieldStyles,
  autoCompleteFieldStyles,
  chartFieldStyles,
  checkBoxFieldStyles,
  fieldStyles,
  groupRadioButtonFieldStyles,
  radioButtonFieldStyles,
  ratingFieldStyles,
  schedulingTimeFieldStyles,
  selectBoxFieldStyles,
  selectVisitTypeFieldStyles,
  sliderFieldStyles,
  switchFieldStyles,
  textFieldStyles,
  tickFieldStyles,
  yesNoFieldStyles,
};
