import { type ComponentType, createElement, type ReactElement } from 'react';
import { TEST_PATIENT_LIST } from '#/devtools/fixtures/test-patient-list';
import { Fields } from '#/devtools/indexes/fields';
import type { FilterableEntry } from './field-filter';

const {
  AddressField,
  AttendeeAutoCompleteField,
  AutoCompleteField,
  CalendarField,
  CardExpiryDateField,
  CardNumberField,
  CardSecurityCodeField,
  CheckBoxField,
  DateField,
  DateRangeAccordionField,
  DateRangeField,
  EmailField,
  GenderField,
  GroupRadioButtonField,
  MoneyField,
  PasswordField,
  PhoneField,
  RatingField,
  SelectBoxField,
  SelectVisitTypeField,
  SliderField,
  SwitchField,
  TextField,
} = Fields;

/** What the page gives a field once it knows its place. */
interface Placement {
  key: string;
  field: string;
  testID: string;
  tabIndex: number;
  ref(field: object | null): void;
}

interface FieldEntry extends FilterableEntry {
  render(placement: Placement): ReactElement;
}

function entry<Props extends object>(
  Type: ComponentType<Props> & { displayName: string },
  props: NoInfer<Props>,
): FieldEntry {
  const typeName = Type.displayName;
  return {
    typeName,
    props,
    render: (placement) => createElement(Type, { caption: `This is a ${typeName}`, ...props, ...placement }),
  };
}

const OPTIONS = [
  'test1',
  'test2',
  'test something really long',
  'test something that is really crazy long long long',
  'more',
  'more2',
  'more3',
  'more4',
];
const RADIO_OPTIONS = ['Option 1', 'Option 2', 'Option 3'];
const description = 'Field description goes here';
const PARAGRAPH =
  'Lorem ipsum dolor sit amet, consectetur adipiscing elit. Sed do eiusmod tempor incididunt ut labore. ' +
  'Ut enim ad minim veniam, quis nostrud exercitation. Duis aute irure dolor in reprehenderit. Excepteur sint occaecat.';
const LONG_CAPTION =
  'Please describe, in your own words, what has been troubling you, when it began, what makes it better or worse, ' +
  'and everything that you have already tried for it at home';

export const FIELD_ENTRIES = [
  entry(CalendarField, { caption: 'asdasdasd', format: 'MM/DD/YYYY', showMonthControls: true, showYearControls: true }),
  entry(CardNumberField, {}),
  entry(CardExpiryDateField, {}),
  entry(CardSecurityCodeField, {}),
  entry(MoneyField, {}),
  entry(PasswordField, {}),
  entry(RatingField, {}),
  entry(TextField, { caption: 'Ready for Submission (optional)', autoExpand: false, value: 'Amoxicillin 500mg' }),
  entry(TextField, { caption: 'Invalid text field with value', autoExpand: true, value: 'some value', error: true }),
  entry(TextField, { caption: 'Disabled Field', autoExpand: false, disabled: true, error: true }),
  entry(TextField, {
    caption: 'Disabled Field With Value',
    autoExpand: false,
    value: 'Disabled value',
    disabled: true,
  }),
  entry(TextField, {
    caption: 'Disabled Field With Icon',
    autoExpand: false,
    icon: 'close',
    disabled: true,
    iconDisabled: true,
  }),
  entry(TextField, { caption: 'Autoexpand field with long long long caption', autoExpand: true, description }),
  entry(TextField, {
    caption: 'Autoexpand field with long long long caption and description',
    autoExpand: true,
    description,
    value: PARAGRAPH,
  }),
  entry(TextField, { caption: 'A text field with value', autoExpand: true, value: 'Good value' }),
  entry(TextField, { caption: LONG_CAPTION, multiline: true }),
  ...['M/D/YYYY', 'MM/DD/YYYY', 'YYYY/MM/DD', 'MM/DD/YYYY hh:mma'].map((format) =>
    entry(DateField, { caption: 'This is a DateTime', format }),
  ),
  entry(DateRangeField, {}),
  entry(DateRangeField, { caption: 'Days to come', allowPastDate: false, range: 'Next 7 days' }),
  entry(DateRangeAccordionField, {}),
  entry(AddressField, {}),
  entry(AutoCompleteField, { options: OPTIONS }),
  entry(AttendeeAutoCompleteField, { options: TEST_PATIENT_LIST }),
  entry(CheckBoxField, {}),
  entry(CheckBoxField, { caption: 'Unselected, Error', error: true }),
  entry(CheckBoxField, { caption: 'Invalid and Disabled CheckBoxField', error: true, disabled: true }),
  entry(CheckBoxField, {
    caption: 'Invalid, Disabled and Checked CheckBoxField',
    error: true,
    disabled: true,
    value: true,
  }),
  entry(GroupRadioButtonField, { options: RADIO_OPTIONS }),
  entry(GroupRadioButtonField, {
    caption: 'Disabled RadioGroup',
    value: 'Option 2',
    options: RADIO_OPTIONS,
    disabled: true,
  }),
  entry(SliderField, { min: 0, max: 10 }),
  entry(SliderField, { min: 0, max: 10, step: 1, value: 4, disabled: true }),
  entry(SelectBoxField, { options: OPTIONS, error: true }),
  entry(TextField, {}),
  entry(TextField, { caption: 'Expanding Text Field', autoExpand: true }),
  entry(PhoneField, { value: '5035550142' }),
  entry(EmailField, {}),
  entry(GenderField, {}),
  entry(SwitchField, { caption: 'Normal Switch' }),
  entry(SwitchField, {
    caption: 'Small Switch',
    theme: 'small',
    uncheckedIcon: 'microphone',
    checkedIcon: 'disable-microphone',
  }),
  entry(SelectVisitTypeField, { emptyMessage: 'No such visit type' }),
];
