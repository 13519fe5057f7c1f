import type { ReactNode } from 'react';
import { Platform, View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { get } from '#/core/utils/records';
import { getComponentTestID } from '#/core/utils/test-id';
import { toText } from '#/core/utils/text';
import type { StyleValue } from '#/framework/theme/style';
import { appWindow } from '#/phone/screen/app-window';
import { inputFocus } from '#/phone/screen/input-focus';
import { Field } from '#/ui/fields/field/field';
import type { FormattedOption } from '#/ui/fields/field/options-layer';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { KEEPS_FOCUS, Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { selectBoxFieldStyles } from './select-box-styles';

/** Only browsers know this role, and only the role needs a name. */
const asListBox = (name?: string): object => (Platform.OS === 'web' ? { role: 'listbox', 'aria-label': name } : {});

/**
 * Names the rows by what they offer, not by their place: a press that has begun on one row must not choose what another
 * list puts there meanwhile.
 */
function createRowNamer(): (option: FormattedOption) => string {
  const counts = new Map<string, number>();
  return ({ value, caption }) => {
    const name = toText(get(value, 'id')) || toText(value) || toText(caption);
    const count = counts.get(name) ?? 0;
    counts.set(name, count + 1);
    return `${name}/${count}`;
  };
}

interface OptionListLook {
  limit?: number;
  rowStyle?: StyleValue;
  onPress(event: unknown, option: FormattedOption): unknown;
}

/** The lower layer of the fields that hold a text field and unfold their options below it. */
export const OptionListLayer = componentFactory(
  'OptionListLayer',
  ({ Parent }) =>
    class OptionListLayer extends Parent {
      declare readonly props: TextFieldProps<unknown>;
      override styleSheet = selectBoxFieldStyles;
      private ignoreEscape: (() => void) | undefined;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ popupVisible: false }) };
      }

      onStateUpdated_popupVisible(visible: boolean): void {
        this.ignoreEscape?.();
        this.ignoreEscape = visible ? appWindow.onEscape(this.onEscape) : undefined;
      }

      override getViewProps(): ViewProps {
        return { ...inputFocus.choiceKeys(this.isListCurrent()), onBlur: this.onPartBlur };
      }

      /** False while the list is that of an earlier text. */
      isListCurrent(): boolean {
        return true;
      }

      /** The focus leaves the input or one of the choices, perhaps for another of them. */
      onPartBlur(): void {}

      override componentUnmounting(): void {
        this.ignoreEscape?.();
        super.componentUnmounting();
      }

      onEscape(): boolean {
        this.togglePopup(false);
        return true;
      }

      /** Opens or closes the list, as the field gains or loses the focus. */
      togglePopup(visible = !this.getState('popupVisible'), event?: unknown): void {
        if (visible) this.defaultOnFocusHandler(event);
        else this.defaultOnBlurHandler(event);
        this.setState({ popupVisible: visible });
      }

      /** For the text field inside, which shows this field's flags and stays out of the form. */
      getInnerFieldProps(): TextFieldProps {
        const { inputRef, validate, options, ...passed } = this.safePassProps(
          this.propsWithoutEvents<TextFieldProps<unknown>>(),
        );
        return {
          ...passed,
          componentFlags: this.getComponentFlagsAsObject(),
          skipFormRegistration: true,
          wrapperStyle: this.style('innerField'),
        };
      }

      renderRow(option: FormattedOption, _key: string, _selected: boolean): ReactNode {
        return <AdvancedText style={this.style('rowCaption')}>{toText(option.caption)}</AdvancedText>;
      }

      renderOptionList({ limit, rowStyle, onPress }: OptionListLook): ReactNode {
        const nameRow = createRowNamer();
        const renderOption = (option: FormattedOption, key: string, selected: boolean) => (
          <Touchable
            {...KEEPS_FOCUS}
            key={nameRow(option)}
            role="option"
            aria-selected={selected}
            testID={getComponentTestID('option', option)}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('row', selected && 'rowSelected', rowStyle)}
            onPress={(event) => this.runHandler(() => onPress(event, option))}
          >
            {this.renderRow(option, key, selected)}
          </Touchable>
        );
        return <View {...asListBox(this.getCaptionText())}>{this.iterateOptions(renderOption, limit)}</View>;
      }
    },
  Field,
);
