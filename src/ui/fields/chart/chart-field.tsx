import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import type { ChartQuestion, ChartTemplate } from '#/core/records/practice';
import { isRecord } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import type { ValidatorOptions } from '#/core/validation/validators';
import type { FieldHandle } from '#/ui/fields/field/field-props';
import type { FormattedOption } from '#/ui/fields/field/options-layer';
import { SelectBoxField, type SelectBoxFieldProps } from '#/ui/fields/select-box/select-box-field';
import type { CaptionRecord } from '#/ui/fields/text/text-field-props';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { chartFieldStyles } from './chart-styles';

const QUICK_SEARCH_MARK = '#';

export interface ChartResponse {
  value?: string | null;
  /** Set when a structured template wrote the text, which is then edited through that template alone. */
  generated_from_dynamic_template_id?: ID | null;
}

export interface ChartFieldEvent {
  event: unknown;
  question: ChartQuestion;
  template: ChartTemplate | undefined;
}

export interface ChartTextChange extends ChartFieldEvent {
  value: string;
  /** The text that it was made of. */
  changed: string;
}

/** `value` is the id of the chosen template. */
export interface ChartFieldProps extends SelectBoxFieldProps {
  question: ChartQuestion;
  /** A new record replaces the text, also while the person types. */
  questionResponse?: ChartResponse | null;
  /** False, at once or promised, keeps the template from being applied. */
  onTemplateSelected?(selection: ChartFieldEvent): unknown;
  onEditTemplate?(request: ChartFieldEvent): unknown;
  onTextChange?(change: ChartTextChange): unknown;
}

/** The free-text answer of a chart question, with the question's templates as a list. "#" searches them. */
export const ChartField = componentFactory(
  'ChartField',
  ({ Parent }) =>
    class ChartField extends Parent {
      declare readonly props: ChartFieldProps;
      override styleSheet = chartFieldStyles;

      override resolveProps(props: this['props']): this['props'] {
        return { ...super.resolveProps(props), displayField: 'label', valueField: 'id' };
      }

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ chartValue: '', fastSearch: false }) };
      }

      onPropUpdated_questionResponse(response: ChartResponse | null | undefined): void {
        this.setState({ chartValue: toText(response?.value) });
      }

      getTemplates(): ChartTemplate[] {
        const { templates } = this.props.question;
        return Array.isArray(templates) ? templates.filter(isRecord) : [];
      }

      getTemplateOutput(template: ChartTemplate | undefined): string {
        return template?.kind === 'robust' ? '' : (template?.output ?? '');
      }

      override getOptions(): ChartTemplate[] {
        if (!this.getState('fastSearch')) return this.getTemplates();
        const wanted = this.getState('chartValue').slice(1).toLowerCase();
        return this.getTemplates().filter(({ label }) => toText(label).toLowerCase().includes(wanted));
      }

      private describe(event: unknown, templateID: unknown = this.value()): ChartFieldEvent {
        const template = this.getTemplates().find(({ id }) => id === templateID);
        return { event, question: this.props.question, template };
      }

      private isGenerated(): boolean {
        return Boolean(this.props.questionResponse?.generated_from_dynamic_template_id);
      }

      override async onMenuItemClick(event: unknown, option: FormattedOption): Promise<void> {
        const selection = this.describe(event, option.value);
        // The host may have something to ask first.
        this.togglePopup(false, event);
        if ((await this.props.onTemplateSelected?.(selection)) === false) return;
        this.setState({ chartValue: this.getTemplateOutput(selection.template), fastSearch: false });
        super.onMenuItemClick(event, option);
      }

      /** Leaves the focus and the keyboard where they are: the person is still typing. */
      toggleFastSearch(fastSearch: boolean): void {
        if (fastSearch !== this.getState('fastSearch')) this.setState({ fastSearch, popupVisible: fastSearch });
      }

      override onEventChange(typed: string | null, event?: unknown, field?: FieldHandle): void {
        const value = typed ?? '';
        this.setState({ chartValue: value });
        this.clearError();
        this.toggleFastSearch(value.startsWith(QUICK_SEARCH_MARK));
        this.props.onTextChange?.({ ...this.describe(event), value, changed: field?.changedText ?? '' });
      }

      /** The answer is the text; a structured template counts too, since its own questions hold the answer. */
      override validate(templateID: unknown, options?: ValidatorOptions): Promise<unknown> {
        const isStructured = this.describe(undefined, templateID).template?.kind === 'robust';
        return super.validate(this.getState('chartValue').trim() || (isStructured ? templateID : null), options);
      }

      override focus(): undefined {
        this.getFieldReference()?.focus?.();
      }

      override blur(): undefined {
        super.blur();
        this.getFieldReference()?.blur?.();
      }

      override onTextFocus(event?: unknown): false | undefined {
        this.defaultOnFocusHandler(event);
        return undefined;
      }

      onTextBlur(event?: unknown): void {
        this.defaultOnBlurHandler(event);
      }

      override onIconPress(event?: unknown): unknown {
        if (!this.isGenerated()) return super.onIconPress(event);
        return this.runHandler(() => this.props.onEditTemplate?.(this.describe(event)));
      }

      renderCaption({ caption, captionStyle }: CaptionRecord): ReactNode {
        const { color, fontSize } = captionStyle;
        return (
          <View style={this.style('captionRow')}>
            <AdvancedText style={this.style(captionStyle, 'captionText')} numberOfLines={1}>
              {caption}
              {'\u2000'}
            </AdvancedText>
            {this.props.question.links_to_patient_details && <Icon icon="eye" style={{ color, fontSize }} />}
          </View>
        );
      }

      override renderSelectBoxField(): ReactNode {
        const { viewOnly, readOnly, testID, inputStyle } = this.props;
        const text = this.getState('chartValue');
        const isUnanswered = viewOnly && text === '';
        // A generated note can be opened, to delete it, even when its question has lost all templates.
        const icon = this.isGenerated() ? 'edit' : this.getTemplates().length > 0 && 'more';
        return this.renderSelectBoxTextField({
          testID,
          inputRef: this.setFieldReference,
          // The text keeps its own focus flag: without it, the blanks at its end would be trimmed as they are typed.
          componentFlags: undefined,
          error: this.isComponentFlag('error'),
          disabled: this.isFlagDisabled(),
          readOnly: readOnly || this.isLocked() || this.isGenerated(),
          value: isUnanswered ? this.langTerm('provider_no_response_given', '{term}.') : text,
          inputStyle: this.style(inputStyle, isUnanswered && 'italicInputText'),
          autoExpand: true,
          canClear: false,
          icon: viewOnly || !icon ? null : icon,
          renderCaption: this.renderCaption,
          onBlur: this.onTextBlur,
        });
      }
    },
  SelectBoxField,
);
