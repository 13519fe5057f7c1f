/*
 * Holds the catalogue of form fields that a demo page can show, in many states such as disabled,
 * invalid, prefilled or with a long caption. An entry pairs a component with sample props and puts
 * off creating the element until render is called with a placement. The type name and props stay
 * readable on the entry, so that entries can be filtered without rendering them.
 */
import { type ComponentType, createElement, type ReactElement } from 'react';
import { AddressField } from '#/app/components/field/address/address-field';
import { AutoCompleteField } from '#/app/components/field/auto-complete/auto-complete-field';
import { CalendarField } from '#/app/components/field/calendar/calendar-field';
import { CheckBoxField } from '#/app/components/field/check-box/check-box-field';
import { DateField } from '#/app/components/field/date/date-field';
import { EmailField } from '#/app/components/field/email/email-field';
import { GenderField } from '#/app/components/field/gender/gender-field';
import { GroupRadioButtonField } from '#/app/components/field/group-radio-button/group-radio-button-field';
import { MoneyField } from '#/app/components/field/money/money-field';
import { PasswordField } from '#/app/components/field/password/password-field';
import { PhoneField } from '#/app/components/field/phone/phone-field';
import { RatingField } from '#/app/components/field/rating/rating-field';
import { SelectBoxField } from '#/app/components/field/select-box/select-box-field';
import { SelectVisitTypeField } from '#/app/components/field/select-visit-type/select-visit-type-field';
import { SliderField } from '#/app/components/field/slider/slider-field';
import { SwitchField } from '#/app/components/field/switch/switch-field';
import { TextField } from '#/app/components/field/text/text-field';
import type { FilterableEntry } from './field-filter';

/** What the page gives a field once it knows its place. */
interface Placement {
  /**
   * React takes key for itself and doesn't hand it to the field as a prop. It must be unique among
   * siblings, and the type name won't do for that, as TextField occurs many times.
   */
  key: string;
  field: string;
  testID: string;
  tabIndex: number;
  /**
   * React calls this with the field when it mounts and with null when it unmounts, so the receiver
   * must cope with both.
   */
  ref(field: object | null): void;
}

/**
 * The component's own prop type doesn't show here, which lets entries for quite different fields
 * share one array.
 */
interface FieldEntry extends FilterableEntry {
  render(placement: Placement): ReactElement;
}

/**
 * Props is inferred from the component alone. NoInfer keeps the second argument from widening it,
 * so a misspelt or wrongly typed sample prop is a compile error rather than a new inference.
 */
function entry<Props extends object>(
  Type: ComponentType<Props> & { displayName: string },
  props: NoInfer<Props>,
): FieldEntry {
  // Read once, when the entry is made, and used both for filtering and for the default caption.
  const typeName = Type.displayName;
  return {
    typeName,
    props,
    // Later spreads win. The default caption gives way to one in props, and the placement
    // overrides both. So entry(MoneyField, {}) is captioned "This is a " plus its display name,
    // while the CalendarField entry keeps 'asdasdasd'. A sample prop named field, testID or
    // tabIndex would be lost to the placement.
    render: (placement) => createElement(Type, { caption: `This is a ${typeName}`, ...props, ...placement }),
  };
}

/**
 * Shared by the auto-complete and the select box. The lengths differ on purpose of layout: short
 * words next to texts that may not fit on one line.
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
 * The disabled radio group has 'Option 2' as its value, so renaming that option here means
 * changing the value there too.
 */
const RADIO_OPTIONS = ['Option 1', 'Option 2', 'Option 3'];
/**
 * Named like the prop it fills, so that entries can pass it in shorthand.
 */
const description = 'Field description goes here';
/**
 * Long enough to take several lines, which gives the autoexpanding field that has it as value
 * something to grow for.
 */
const PARAGRAPH =
  'Lorem ipsum dolor sit amet, consectetur adipiscing elit. Sed do eiusmod tempor incididunt ut labore. ' +
  'Ut enim ad minim veniam, quis nostrud exercitation. Duis aute irure dolor in reprehenderit. Excepteur sint occaecat.';
/**
 * A caption longer than a line, used with a multiline field.
 */
const LONG_CAPTION =
  'Please describe, in your own words, what has been troubling you, when it began, what makes it better or worse, ' +
  'and everything that you have already tried for it at home';

/**
 * Entries for one component differ just in their props, so a new state to show is one more entry
 * call. The date fields come from a list of formats: four formats are spread into four entries
 * with the same caption, the last of which also has a time. An empty props object shows a field
 * with its defaults and the generated caption.
 */
export const FIELD_ENTRIES = [
  entry(CalendarField, { caption: 'asdasdasd', format: 'MM/DD/YYYY', showMonthControls: true, showYearControls: true }),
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
  entry(AddressField, {}),
  entry(AutoCompleteField, { options: OPTIONS }),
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
