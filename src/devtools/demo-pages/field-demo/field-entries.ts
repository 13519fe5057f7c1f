/*
 * Lists the sample fields of the field demo, each as a component type with fixed props and a
 * function that draws it. Nothing is drawn here: the filter first reads typeName and props to
 * choose entries and number them, and the page then calls render with the placement that results.
 * The list's order therefore decides both the order on screen and the numbers in the keys.
 */
import { type ComponentType, createElement, type ReactElement } from 'react';
import { TEST_PATIENT_LIST } from '#/devtools/fixtures/test-patient-list';
import { AttendeeAutoCompleteField } from '#/features/guests/attendee-auto-complete-field/attendee-auto-complete-field';
import { AddressField } from '#/ui/fields/address/address-field';
import { AutoCompleteField } from '#/ui/fields/auto-complete/auto-complete-field';
import { CalendarField } from '#/ui/fields/calendar/calendar-field';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { DateField } from '#/ui/fields/date/date-field';
import { DateRangeAccordionField } from '#/ui/fields/date-range/date-range-accordion-field';
import { DateRangeField } from '#/ui/fields/date-range/date-range-field';
import { EmailField } from '#/ui/fields/email/email-field';
import { GenderField } from '#/ui/fields/gender/gender-field';
import { GroupRadioButtonField } from '#/ui/fields/group-radio-button/group-radio-button-field';
import { MoneyField } from '#/ui/fields/money/money-field';
import { PasswordField } from '#/ui/fields/password/password-field';
import { CardExpiryDateField } from '#/ui/fields/payment-card/card-expiry-date-field';
import { CardNumberField } from '#/ui/fields/payment-card/card-number-field';
import { CardSecurityCodeField } from '#/ui/fields/payment-card/card-security-code-field';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { RatingField } from '#/ui/fields/rating/rating-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { SelectVisitTypeField } from '#/ui/fields/select-visit-type/select-visit-type-field';
import { SliderField } from '#/ui/fields/slider/slider-field';
import { SwitchField } from '#/ui/fields/switch/switch-field';
import { TextField } from '#/ui/fields/text/text-field';
import type { FilterableEntry } from './field-filter';

/** What the page gives a field once it knows its place. */
interface Placement {
  /**
   * The entry's index in FIELD_ENTRIES and its demoKey, as in "4 MoneyField-default". The index is
   * found by identity, so the filter has to hand back the same entry objects.
   */
  key: string;
  field: string;
  testID: string;
  /**
   * Counts from 1 over the fields on screen, so it changes with the filter.
   */
  tabIndex: number;
  /**
   * Called with the field when it mounts and with null when it unmounts.
   */
  ref(field: object | null): void;
}

/**
 * Does not mention the type of the props, which lets entries for different components share one
 * list.
 */
interface FieldEntry extends FilterableEntry {
  render(placement: Placement): ReactElement;
}

/**
 * Ties a component to its sample props. NoInfer makes TypeScript take Props from the component
 * alone, so the sample props are checked against it and have no say in what Props is.
 */
function entry<Props extends object>(
  Type: ComponentType<Props> & { displayName: string },
  props: NoInfer<Props>,
): FieldEntry {
  // The filter matches on this name and the keys are built from it, so a component's displayName
  // is part of how its field is found.
  const typeName = Type.displayName;
  return {
    typeName,
    props,
    // Later spreads win. A MoneyField with no props is captioned "This is a MoneyField", an
    // entry's own caption replaces that, and the placement overrides both, so an entry cannot set
    // its own key, field or testID.
    render: (placement) => createElement(Type, { caption: `This is a ${typeName}`, ...props, ...placement }),
  };
}

/**
 * AutoCompleteField and SelectBoxField share this array, so a change shows in both.
 */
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
/**
 * The disabled radio group has 'Option 2' as its value, so that text must stay the same in both
 * places.
 */
const RADIO_OPTIONS = ['Option 1', 'Option 2', 'Option 3'];
/**
 * Named like the prop, because the entries pass it in shorthand.
 */
const description = 'Field description goes here';
const PARAGRAPH =
  'Lorem ipsum dolor sit amet, consectetur adipiscing elit. Sed do eiusmod tempor incididunt ut labore. ' +
  'Ut enim ad minim veniam, quis nostrud exercitation. Duis aute irure dolor in reprehenderit. Excepteur sint occaecat.';
/**
 * The entry with this caption is the one that sets multiline, and the test of ":multiline" expects
 * to find exactly one.
 */
const LONG_CAPTION =
  'Please describe, in your own words, what has been troubling you, when it began, what makes it better or worse, ' +
  'and everything that you have already tried for it at home';

/**
 * Entries of one type are told apart by a running number: the four date formats become
 * DateField-default, DateField-2-default and so on up to 4. Putting a new entry before others of
 * its type shifts their numbers, and with them their field names and test IDs, so adding it after
 * them disturbs less.
 */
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
