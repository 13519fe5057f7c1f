import type { ComponentProps } from '#/component/component-props';
import type { FocusableComponent, FocusableProps, FocusReference } from '#/component/focusable';
import type { FormatStep } from '#/core/validation/formatters';
import type { ValidatorFunction } from '#/core/validation/validator-registry';
import type { Validator, ValidatorOptions } from '#/core/validation/validators';
import type { ComponentFlags } from '#/framework/component/flagged-component';
import type { StyleValue } from '#/framework/theme/style';
import type { Caption } from './caption';
import type { setCaretPos, unsetCaretPos } from './caret';

export interface ValueOptions {
  /** The person made the change: it clears the error and is reported through `onChange`. */
  userInitiated?: boolean;
  /** Stores without a redraw, and does nothing for the value that the field holds already. */
  skipStateUpdate?: boolean;
  event?: unknown;
  /** For a read: the step to run the stored value through. */
  format?: FormatStep;
}

export interface FormatOptions extends ComponentFlags {
  /** What this step gave at the previous set. */
  oldValue: unknown;
  /** Whether the result is kept; false for a read. */
  update: boolean;
  userInitiated?: boolean;
  setCaretPos: typeof setCaretPos;
  unsetCaretPos: typeof unsetCaretPos;
}

/** A field as callbacks and the fields inside it see it. */
export interface FieldHandle extends FocusableComponent {
  getFieldName(): string | undefined;
  value(value?: unknown, options?: ValueOptions): unknown;
  clearValue(userInitiated?: boolean): unknown;
  /** Of a text field: what the latest edit was made on, which somebody else may have changed since. */
  readonly changedText?: string;
}

/** A list, or a record keyed by the options' values. */
export type FieldOptions = readonly unknown[] | Readonly<Record<string, unknown>>;

/** Taken from a method, so that a caller may name the type of its own options. */
export type OptionReader = { read(option: unknown): unknown }['read'];

/** What a `Form` reads of each child to give it a cell. */
export interface FormCellProps {
  /** The key of the value in the form's data; "address.city" names a nested member. */
  field?: string;
  colSpan?: number;
  /** Not displayed, and never validated. */
  hidden?: boolean;
  formFieldWrapperStyle?: StyleValue;
}

/** `Value` is what the callbacks are handed. They are methods, so that each kind of field may narrow it. */
export interface FieldProps<Value = unknown> extends ComponentProps, FocusableProps, FormCellProps {
  /** Also gives the name where `field` is missing: "Date of Birth" becomes "date_of_birth". */
  caption?: Caption;
  /** A caption that somebody else draws; it still names the field for screen readers. */
  externalCaption?: Caption;
  /** The start value; a later change replaces what the field holds. */
  value?: unknown;
  defaultValue?: unknown;
  /** "flow/page" or "page": whose developer page data supplies the start value. */
  pageDataSource?: string;
  /** A specification such as "required,email", or a validator. A field of several parts takes one for each. */
  validate?: string | Validator | Readonly<Record<string, string | undefined>> | null;
  disabled?: boolean;
  viewOnly?: boolean;
  readOnly?: boolean;
  error?: boolean;
  /** For a field inside another: the outer one's flags, which this one then shows. */
  componentFlags?: ComponentFlags;
  skipFormRegistration?: boolean;
  canClear?: boolean;
  theme?: string;
  wrapperStyle?: StyleValue;
  inputWrapperStyle?: StyleValue;

  options?: FieldOptions | (() => FieldOptions) | null;
  displayField?: string | OptionReader;
  valueField?: string | OptionReader;
  optionFormatter?(option: unknown): unknown;
  selectedOptionFormatter?(option: unknown): unknown;

  /** After each change that the person made. */
  onChange?(value: Value, event: unknown, field: FieldHandle): unknown;
  /** After every set, and once after mounting. */
  onValueChange?(value: Value, userInitiated: boolean, event: unknown, field: FieldHandle): unknown;
  /** The last stage of both formatting steps. */
  onFormatValue?(value: unknown, step: FormatStep, options: FormatOptions): unknown;
  /** Runs in place of the validator. */
  onValidate?(validator: ValidatorFunction, value: unknown, options: ValidatorOptions): unknown;
  onFocus?(event: unknown, value: Value, input: FocusReference | undefined, field: FieldHandle): unknown;
  onBlur?(event: unknown, value: Value, input: FocusReference | undefined, field: FieldHandle): unknown;
  /** False keeps the focus where it is. */
  onSubmitEditing?(value: Value, event: unknown, reverse: boolean, field: FieldHandle): unknown;
  onClearIconPress?(event?: unknown): unknown;
  inputRef?(input: FocusReference | null): unknown;
}
