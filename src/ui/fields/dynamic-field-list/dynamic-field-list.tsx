import { type ComponentType, isValidElement, type ReactNode, type Ref } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { ALL_FIELDS, isQuestionShown } from '#/core/domain/questions';
import { isRecord } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import { isPrimitive } from '#/core/utils/values';
import { escapeValidatorValue } from '#/core/validation/specification';
import type { InstanceOf } from '#/framework/component/types';
import type { Style, StyleValue } from '#/framework/theme/style';
import type { FormCellProps } from '#/ui/fields/field/field-props';
import { Form, type FormProps } from '#/ui/fields/form/form';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { dynamicFieldListStyles } from './dynamic-field-list-styles';
import { getKindEntry, isSupportedType } from './question-kinds';
import type { CaptionRowStyles, FieldDefinition, FieldPropsFormatter, QuestionFieldProps } from './question-types';

/** The form gets all of these too, so its layout properties work here. */
export interface DynamicFieldListProps extends FormProps, CaptionRowStyles {
  /** Pass a new list for a change to show. Names must differ. */
  fields: readonly (FieldDefinition | null | undefined | false)[] | null | undefined;
  /** The bits of which a question's `mask` must have one; 0 shows all. */
  mask: number;
  fieldPropsFormatter?: FieldPropsFormatter;
  /** Shows each caption above its field instead of inside it. */
  externalCaption?: boolean;
  /** For the wrapper around such a caption and its field. */
  fieldContainerStyle?: StyleValue;
  fieldStyle?: StyleValue;
  /** Either leaves out the mark "(optional)"; neither makes the fields view-only. */
  noOptional?: boolean;
  viewOnly?: boolean;
  formRef?: Ref<InstanceOf<typeof Form>>;
}

export interface BuiltField {
  key: string;
  Component: ComponentType<QuestionFieldProps>;
  props: QuestionFieldProps;
}

/** Carries the field's name and span, from which the form makes its cell. */
function CaptionedField({ style, children }: FormCellProps & { style: Style; children: ReactNode }) {
  return <View style={style}>{children}</View>;
}

function labelPlainOptions(options: QuestionFieldProps['options']): QuestionFieldProps['options'] {
  if (!Array.isArray(options) || !isPrimitive(options[0])) return options;
  return options.map((value) => (isPrimitive(value) ? { value, label: value } : null));
}

/** A chart field hands its text only to the chart that gave it a `question`; anywhere else the text would be lost. */
function asTextOutsideChart(props: QuestionFieldProps): QuestionFieldProps {
  return props.kind === 'chart' && !props.question ? { ...props, kind: 'text', ...getKindEntry('text').props } : props;
}

/** Turns question definitions into a form. The answers are read from that form, through `formRef`. */
export const DynamicFieldList = componentFactory(
  'DynamicFieldList',
  ({ Parent }) =>
    class DynamicFieldList extends Parent {
      declare readonly props: DynamicFieldListProps;
      static defaultProps = { mask: ALL_FIELDS } satisfies Partial<DynamicFieldListProps>;
      static isSupportedType = isSupportedType;
      override styleSheet = dynamicFieldListStyles;

      private getShownCaption({ label, labelTerm }: FieldDefinition, required: boolean): ReactNode {
        const text = labelTerm && this.langTermExists(labelTerm) ? this.langTerm(labelTerm) : label;
        if (isValidElement(text)) return text;
        const isMarked = !required && !this.props.noOptional && !this.props.viewOnly;
        return isMarked ? `${toText(text)} ${this.langTerm('optional_with_parens')}` : toText(text);
      }

      defaultFormatter(definition: FieldDefinition, index: number): QuestionFieldProps {
        const required = definition.required !== 'false' && Boolean(definition.required ?? true);
        const caption = this.getShownCaption(definition, required);
        const message = toText(caption)
          ? this.langTerm('value_required_for', { caption: toText(caption) })
          : this.langTerm('value_required');
        const props: QuestionFieldProps = {
          field: toText(definition.name ?? definition.field),
          caption: this.props.externalCaption ? null : caption,
          externalCaption: caption,
          testID: definition.testID ?? `question${index + 1}`,
          value: definition.value,
          validate: required ? `required(message:${escapeValidatorValue(message)})` : null,
          options: definition.options,
          kind: definition.kind || 'string',
          colSpan: definition.columns,
          ...definition.props,
        };

        const { field, testID, colSpan, kind, value, options } = props;
        if (definition.kind === 'message') {
          const externalCaption = definition.label ? caption : null;
          return { externalCaption, field, verbiage: value, testID, colSpan, kind, style: this.style('message') };
        }
        return {
          ...props,
          ...(kind === 'options' && { options: labelPlainOptions(options) }),
          ...getKindEntry(kind).props,
        };
      }

      getFields(): BuiltField[] {
        const { fields, mask, fieldPropsFormatter, fieldStyle } = this.props;
        const keys = new Set<string>();
        return (Array.isArray(fields) ? fields : []).flatMap((definition: FieldDefinition | null, index) => {
          if (!definition || !isRecord(definition)) return [];
          if (!isQuestionShown(definition, mask)) return [];

          const props = asTextOutsideChart(
            fieldPropsFormatter
              ? fieldPropsFormatter.call(this, definition, index, this.defaultFormatter)
              : this.defaultFormatter(definition, index),
          );
          if (!props.kind) console.warn(`Field of type -> ${props.kind} is not defined.`);

          // Messages, and a practice's careless questions, have no name or the same one.
          const name = `key-${props.field ?? ''}`;
          const key = keys.has(name) ? `${name}-${index}` : name;
          keys.add(key);
          const Component = getKindEntry(props.kind).component as BuiltField['Component'];
          return { key, Component, props: { style: fieldStyle, inputWrapperStyle: fieldStyle, ...props } };
        });
      }

      private getKeptFields(): BuiltField[] {
        const { viewOnly, noOptional, externalCaption, fields, mask, fieldPropsFormatter, fieldStyle } = this.props;
        const inputs = [viewOnly, noOptional, externalCaption, fields, mask, fieldPropsFormatter, fieldStyle];
        return this.memoizeWithCacheID<unknown[], BuiltField[]>('fields', this.getFields, [
          ...inputs,
          this.getCurrentLocale(),
        ]);
      }

      private renderCaptionRow(field: QuestionFieldProps): ReactNode {
        const { externalCaption: caption, externalCaptionIcon: icon, kind } = field;
        const own = this.props;
        const rowStyles = [own.externalCaptionContainerStyle, field.externalCaptionContainerStyle];
        const iconStyle = this.style(
          'externalCaptionIcon',
          own.externalCaptionIconStyle,
          field.externalCaptionIconStyle,
        );
        const textStyle = this.style(
          'externalCaption',
          // A caption of two lines stands like the shorter ones beside it.
          (own.externalCaption || getKindEntry(kind).centred) && 'centredCaption',
          !own.externalCaption && 'ratingCaption',
          own.externalCaptionStyle,
          field.externalCaptionStyle,
        );
        return (
          <View style={this.style('externalCaptionContainer', rowStyles)}>
            <AdvancedText style={textStyle}>{(typeof caption === 'function' ? caption() : caption) ?? ''}</AdvancedText>
            {icon && <Icon icon={icon} style={iconStyle} />}
          </View>
        );
      }

      renderField({ field: { key, Component, props } }: { field: BuiltField; fieldIndex: number }): ReactNode {
        // Stars show no caption of their own, and nobody can rate an unnamed thing.
        const lacksCaption = props.kind === 'rating' && Boolean(props.caption) && !props.hidden;
        if (!this.props.externalCaption && !lacksCaption && !props.captionAbove)
          return <Component {...props} key={key} />;
        const style = this.style('fieldContainer', this.props.fieldContainerStyle);
        return (
          <CaptionedField key={key} field={props.field} colSpan={props.colSpan} style={style}>
            {this.renderCaptionRow(props)}
            <Component {...props} disabled={props.disabled || this.props.disabled} />
          </CaptionedField>
        );
      }

      renderForm({ fields }: { fields: ReactNode[] }): ReactNode {
        const { formRef, style } = this.props;
        return (
          <Form {...this.safePassProps(this.props)} ref={formRef} style={style ?? this.style('form')}>
            {fields}
          </Form>
        );
      }

      override render(): ReactNode {
        const fields = this.getKeptFields().map((field, fieldIndex) => this.renderField({ field, fieldIndex }));
        return this.renderForm({ fields });
      }
    },
);
