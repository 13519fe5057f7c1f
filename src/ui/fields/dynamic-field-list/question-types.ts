import type { ReactNode } from 'react';
import type { StyleValue } from '#/framework/theme/style';
import type { FieldProps } from '#/ui/fields/field/field-props';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';

/** Any component: which properties it gets is only known at run time. */
export type FieldComponent = (props: never) => ReactNode;

/** A name of the kind table, or the component to draw. Any other name gives a text field. */
export type QuestionKind = string | FieldComponent;

/** One question, from the server or from code. Every member may be missing. */
export interface FieldDefinition {
  kind?: QuestionKind | null;
  /** The key of the answer; else `field`. */
  name?: string | null;
  field?: string;
  label?: ReactNode;
  /** A term that replaces the label, if it exists. */
  labelTerm?: string;
  /** True unless given. */
  required?: boolean | string | null;
  /** The first answer; for a message, its HTML. */
  value?: unknown;
  options?: FieldProps['options'];
  columns?: number;
  /** The question shows when it shares a bit with the list's mask, or has none. */
  mask?: number | null;
  testID?: string;
  /** Laid over the field's computed properties. */
  props?: object;
}

export interface CaptionRowStyles {
  externalCaptionStyle?: StyleValue;
  externalCaptionContainerStyle?: StyleValue;
  externalCaptionIconStyle?: StyleValue;
}

/** What a question's field is drawn with; each kind takes more. */
export interface QuestionFieldProps extends FieldProps, CaptionRowStyles {
  kind?: QuestionKind | null;
  externalCaptionIcon?: IconProps['icon'];
  /** Draws this field's `externalCaption` above it, whatever the list does for the others. */
  captionAbove?: boolean;
  [name: string]: unknown;
}

export type DefaultFormatter = (definition: FieldDefinition, index: number) => QuestionFieldProps;

/** Taken from a method, so that a caller may name the type of its own questions. */
export type FieldPropsFormatter = {
  format(definition: FieldDefinition, index: number, defaultFormatter: DefaultFormatter): QuestionFieldProps;
}['format'];
