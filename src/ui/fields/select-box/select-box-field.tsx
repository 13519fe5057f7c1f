import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { getComponentTestID } from '#/core/utils/test-id';
import { toText } from '#/core/utils/text';
import { keyboard } from '#/phone/screen/keyboard';
import type { FieldHandle } from '#/ui/fields/field/field-props';
import type { FormattedOption } from '#/ui/fields/field/options-layer';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { comboboxValue } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { OptionListLayer } from './option-list-layer';

export type SelectBoxFieldProps<Value = unknown> = TextFieldProps<Value>;

const refuse = () => false;

/** Shows the caption of the chosen option, and unfolds all options below it when pressed. */
export const SelectBoxField = componentFactory(
  'SelectBoxField',
  ({ Parent }) =>
    class SelectBoxField extends Parent {
      override togglePopup(visible = !this.getState('popupVisible'), event?: unknown): void {
        if (visible === this.getState('popupVisible') || (visible && this.isLocked())) return;
        if (visible) keyboard.dismiss();
        super.togglePopup(visible, event);
      }

      override focus(): undefined {
        this.togglePopup(true);
      }

      override blur(): undefined {
        this.togglePopup(false);
      }

      onMenuItemClick(event: unknown, option: FormattedOption): unknown {
        this.value(option.value, { userInitiated: true, skipStateUpdate: true, event });
        return this.togglePopup(false, event);
      }

      onIconPress(event?: unknown): unknown {
        return this.togglePopup(undefined, event);
      }

      onTogglePopup(event?: unknown): void {
        this.togglePopup(true, event);
      }

      /** Only its clear icon can change the text field. */
      onEventChange(value: string | null, event?: unknown, _field?: FieldHandle): void {
        this.value(value, { userInitiated: true, event });
        this.togglePopup(false, event);
      }

      onTextFocus(event?: unknown): false | undefined {
        this.togglePopup(true, event);
        return false;
      }

      getShownText(): string {
        return this.iterateOptions((option, _key, selected) => selected && toText(option.caption)).find(Boolean) || '';
      }

      private getPopupID(): string {
        return `${this.getComponentID()}-popup`;
      }

      renderSelectBoxTextField(extra?: TextFieldProps): ReactNode {
        const arrow = this.getState('popupVisible') ? 'arrow-up' : 'arrow-down';
        return (
          <TextField
            {...this.getInnerFieldProps()}
            testID={undefined}
            name=""
            readOnly
            disabled={false}
            value={this.getShownText()}
            icon={this.isLocked() ? null : arrow}
            onChange={this.onEventChange}
            onFocus={this.onTextFocus}
            onBlur={refuse}
            onIconPress={this.onIconPress}
            {...extra}
          />
        );
      }

      renderSelectBoxField(): ReactNode {
        return (
          <Touchable
            role="combobox"
            aria-label={this.getCaptionText()}
            aria-expanded={this.getState('popupVisible')}
            aria-controls={this.getPopupID()}
            {...comboboxValue(this.getShownText())}
            testID={getComponentTestID('selectbox', this.props)}
            disabled={this.isLocked()}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            onPress={this.onTogglePopup}
          >
            {this.renderSelectBoxTextField()}
          </Touchable>
        );
      }

      renderPopup(): ReactNode {
        const isOpen = this.getState('popupVisible') && !this.isLocked();
        return isOpen && this.renderOptionList({ onPress: this.onMenuItemClick });
      }

      override render(): ReactNode {
        return super.render(
          <>
            {this.renderSelectBoxField()}
            <View id={this.getPopupID()}>{this.renderPopup()}</View>
          </>,
        );
      }
    },
  OptionListLayer,
);
