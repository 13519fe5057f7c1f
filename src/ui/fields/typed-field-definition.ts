import type { PropsOf } from '#/framework/component/types';
import type { TextTermKey } from '#/locales/terms';
import type { AddressField } from './address/address-field';
import type { ChartField } from './chart/chart-field';
import type { CheckBoxField } from './check-box/check-box-field';
import type { DateField } from './date/date-field';
import type { FieldComponent, FieldDefinition } from './dynamic-field-list/question-types';
import type { FormCellProps } from './field/field-props';
import type { GroupRadioButtonField } from './group-radio-button/group-radio-button-field';
import type { MoneyField } from './money/money-field';
import type { RatingField } from './rating/rating-field';
import type { SelectBoxField } from './select-box/select-box-field';
import type { TextField } from './text/text-field';
import type { YesNoField } from './yes-no/yes-no-field';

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

type KindAndProps =
  | { [Name in Kind]: { kind: Name; props?: Partial<AllPropsByKind[Name]> } }[Kind]
  | { kind: FieldComponent; props?: FormCellProps & Record<string, unknown> }
  | { kind?: undefined; props?: Partial<AllPropsByKind['string']> };

/** A field as our own code describes it: its `kind` decides which `props` it may have. */
export type TypedFieldDefinition = CommonDefinition & KindAndProps;

export type FieldDefinitions = readonly (TypedFieldDefinition | false | null | undefined)[];

export type FieldDefinitionChanges = Partial<TypedFieldDefinition>;
