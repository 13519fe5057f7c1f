/*
 * Ties the `props` of a form field to its `kind`, so that the compiler refuses a mismatch. A table
 * from kind to component props becomes a union with one member per kind, and what fields have in
 * common is intersected with it. All of it is types, so nothing is checked at run time.
 */
import type { FieldComponent, FieldDefinition } from '#/app/components/dynamic-field-list/question-types';
import type { AddressField } from '#/app/components/field/address/address-field';
import type { ChartField } from '#/app/components/field/chart/chart-field';
import type { CheckBoxField } from '#/app/components/field/check-box/check-box-field';
import type { DateField } from '#/app/components/field/date/date-field';
import type { FormCellProps } from '#/app/components/field/field-props';
import type { GroupRadioButtonField } from '#/app/components/field/group-radio-button/group-radio-button-field';
import type { MoneyField } from '#/app/components/field/money/money-field';
import type { RatingField } from '#/app/components/field/rating/rating-field';
import type { SelectBoxField } from '#/app/components/field/select-box/select-box-field';
import type { TextField } from '#/app/components/field/text/text-field';
import type { YesNoField } from '#/app/components/field/yes-no/yes-no-field';
import type { PropsOf } from '#/framework/component/types';
import type { TextTermKey } from '#/locales/terms';

interface PropsByKind {
  address: PropsOf<typeof AddressField>;
  boolean: PropsOf<typeof YesNoField>;
  chart: PropsOf<typeof ChartField>;
  checkbox: PropsOf<typeof CheckBoxField>;
  money: PropsOf<typeof MoneyField>;
  rating: PropsOf<typeof RatingField>;
  message: FormCellProps;
  'radio-options': PropsOf<typeof GroupRadioButtonField>;
}

/**
 * Kinds that share a component are grouped in records. A kind added here or above reaches `Kind`
 * and the union by itself.
 */
type AllPropsByKind = PropsByKind &
  Record<'date' | 'datetime', PropsOf<typeof DateField>> &
  Record<'gender' | 'options', PropsOf<typeof SelectBoxField>> &
  Record<'string' | 'text' | 'email' | 'phone' | 'esignature' | 'hidden', PropsOf<typeof TextField>>;

type Kind = keyof AllPropsByKind;

interface CommonDefinition extends Omit<FieldDefinition, 'kind' | 'props'> {
  name?: string;
  labelTerm?: TextTermKey;
  /** False leaves the field out. Also gets the host's memo arguments and the host. */
  shouldShow?(definition: TypedFieldDefinition, ...context: unknown[]): boolean | undefined;
}

/**
 * Indexing the mapped type by `Kind` makes the union: 'money' takes the props of `MoneyField`, no
 * kind those of 'string', and a component as kind may take extra props unchecked.
 */
type KindAndProps =
  | { [Name in Kind]: { kind: Name; props?: Partial<AllPropsByKind[Name]> } }[Kind]
  | { kind?: undefined; props?: Partial<AllPropsByKind['string']> }
  | { kind: FieldComponent; props?: FormCellProps & Record<string, unknown> };

/** A field as our own code describes it: its `kind` decides which `props` it may have. */
export type TypedFieldDefinition = CommonDefinition & KindAndProps;

/**
 * Falsy entries let a list hold `condition && { … }`.
 */
export type FieldDefinitions = readonly (TypedFieldDefinition | false | null | undefined)[];

/**
 * `Partial` distributes over the union, so a change that names a `kind` still has its `props`
 * checked against it.
 */
export type FieldDefinitionChanges = Partial<TypedFieldDefinition>;
