import type { ReactNode } from 'react';
import { type GestureResponderEvent, TextInput, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { noe } from '#/core/utils/records';
import { getComponentTestID } from '#/core/utils/test-id';
import { isPrimitive } from '#/core/utils/values';
import type { ComponentFlag } from '#/framework/component/flagged-component';
import { KEEPS_FOCUS, Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { getIconLabel } from '#/ui/toolkit/pictures/icon/icon-label';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { getNameFromField, toAutoComplete } from './autofill';
import { FloatingCaption } from './floating-caption';
import type { CaptionRecord, TextFieldProps } from './text-field-props';
import { textFieldStyles } from './text-styles';
import { TypingLayer } from './typing-layer';

/** A field for typed text, with a floating caption and a trailing icon. The typing itself is in typing-layer. */
export const TextField = componentFactory(
  'TextField',
  ({ Parent }) =>
    class TextField extends Parent {
      static resolvableProps = [
        ...(['autoFocus', 'multiline', 'autoExpand', 'maxLength', 'viewOnly', 'canClear'] as const),
        ...(['icon', 'iconDisabled', 'iconStyle', 'inputStyle', 'captionStyle'] as const),
      ] as const;
      override styleSheet = textFieldStyles;

      hasValue(text = this.getNativeFieldValue().value): boolean {
        return this.props.hasValue ? this.props.hasValue(text) : text !== '';
      }

      isEditable(): boolean {
        return !(this.isLocked() || this.props.readOnly);
      }

      isMultiline(): boolean {
        return Boolean(this.props.multiline || this.props.autoExpand);
      }

      getNameFromField(field = this.props.field): string {
        const { name, keyboardType } = this.props;
        return name ?? (keyboardType === 'email-address' ? 'email' : getNameFromField(field));
      }

      /** The field around a read-only input is the stop for the Tab key. */
      private getTabIndex(): -1 | undefined {
        return this.props.readOnly && this.getParentField() ? -1 : undefined;
      }

      /** For an empty input without a caption. */
      getPlaceholder(): string | undefined {
        return this.props.labelPosition && !this.isFlagFocussed() ? this.getCaptionText() : undefined;
      }

      onFocus(event?: unknown): unknown {
        return this.defaultOnFocusHandler(event);
      }

      onBlur(event?: unknown): unknown {
        return this.defaultOnBlurHandler(event);
      }

      onSubmitKey(event: unknown): unknown {
        return this.onSubmitEditing(this.value(), event);
      }

      onIconPress(event: GestureResponderEvent): unknown {
        const { iconDisabled, disabled, iconEventID: actionTarget } = this.props;
        if (iconDisabled || disabled) return undefined;
        if (actionTarget) this.triggerAnalyticsEvent({ action: 'selected', actionTarget, targetType: 'button' });
        return this.props.onIconPress?.(event);
      }

      /** For a field whose icon follows what is typed. */
      getIcon(_text: string): TextFieldProps['icon'] {
        return this.props.icon;
      }

      /** A view-only field shows neither an error nor that it is disabled, and a disabled one no error. */
      private getShownFlags(): ComponentFlag[] {
        const hidden = this.props.viewOnly ? ['disabled', 'error'] : this.isFlagDisabled() ? ['error'] : [];
        return this.getComponentFlagsAsArray().filter((flag) => !hidden.includes(flag));
      }

      private isInClearState(text: string): boolean {
        const { canClear = true, viewOnly } = this.props;
        return canClear && text !== '' && this.isFlagFocussed() && !this.isFlagDisabled() && !viewOnly;
      }

      renderCaption(record: CaptionRecord): ReactNode {
        const renderDefaultCaption = () => (
          <AdvancedText style={record.captionStyle} numberOfLines={1}>
            {record.caption}
          </AdvancedText>
        );
        const { renderCaption } = this.props;
        return renderCaption ? renderCaption({ ...record, renderDefaultCaption }) : renderDefaultCaption();
      }

      private renderFloatingCaption(caption: ReactNode, text: string): ReactNode {
        const { theme = 'default', viewOnly, readOnly, captionStyle } = this.props;
        const flags = this.getShownFlags();
        const hasValue = Boolean(viewOnly) || this.hasValue(text);
        const style = this.style(this.generateStyleNames(theme, 'fieldCaption', flags), captionStyle);
        const hasIcon = Boolean(this.getIcon(text)) || flags.includes('error');
        return (
          <FloatingCaption
            minimized={hasValue || (this.isFlagFocussed() && !readOnly)}
            scale={this.styleProp('CAPTION_MINIMIZED_FONT_SIZE') / this.styleProp('CAPTION_MAXIMIZED_FONT_SIZE')}
            rise={this.styleProp('MATRIX_CAPTION_TOP_OFFSET')}
            duration={this.isFlagFocussed() && !hasValue ? this.getAnimationDuration() : 0}
            easing={this.styleProp('DEFAULT_ANIMATION_EASING')}
            style={this.style('fieldCaptionPosition', hasIcon && 'fieldCaptionWithIcon')}
          >
            {this.renderCaption({ caption, flags, captionStyle: style })}
          </FloatingCaption>
        );
      }

      private renderInput(text: string, hasCaption: boolean): ReactNode {
        const { theme = 'default', viewOnly, readOnly, secureTextEntry, autoCapitalize = 'sentences' } = this.props;
        const multiline = this.isMultiline();
        const editable = this.isEditable();
        const isUnanswered = viewOnly && text === '';
        const showsPlaceholder = !hasCaption && (editable || this.props.lowerDisabledCaption);
        const style = this.style(
          this.generateStyleNames(theme, 'fieldInput', this.getShownFlags()),
          multiline && ['multilineInput', !this.props.autoExpand && !viewOnly && 'scrollingInput'],
          !hasCaption && (multiline ? 'multilineInputWithoutCaption' : 'inputWithoutCaption'),
          this.props.inputStyle,
          isUnanswered && 'italicInputText',
          readOnly && 'untouchable',
        );
        return (
          <TextInput
            ref={this.setFieldReference}
            testID={getComponentTestID('input', this.props)}
            aria-label={this.getCaptionText()}
            aria-disabled={this.isFlagDisabled()}
            aria-invalid={this.isComponentFlag('error')}
            style={style}
            value={isUnanswered ? this.langTerm('patient_no_response_given', '{term}.') : text}
            placeholder={showsPlaceholder ? this.getPlaceholder() : undefined}
            placeholderTextColor={this.styleProp('PLACEHOLDER_TEXT_COLOR')}
            editable={editable}
            tabIndex={this.getTabIndex()}
            multiline={multiline}
            maxLength={this.hasMask() || viewOnly ? undefined : this.props.maxLength}
            secureTextEntry={secureTextEntry}
            keyboardType={this.props.keyboardType}
            autoComplete={toAutoComplete(this.getNameFromField())}
            autoCorrect={this.props.autoCorrect}
            autoCapitalize={secureTextEntry ? 'none' : autoCapitalize}
            autoFocus={this.props.autoFocus || this.props.focussed}
            underlineColorAndroid="transparent"
            // The keyboard stays up while the focus moves on. Browsers know only the older of the two properties.
            submitBehavior={multiline ? 'newline' : 'submit'}
            blurOnSubmit={false}
            onFocus={this.onFocus}
            onBlur={this.onBlur}
            onChange={this.onInputChange}
            onSelectionChange={this.onSelectionChange}
            onChangeText={this.onChangeText}
            onSubmitEditing={multiline ? undefined : this.onSubmitKey}
          />
        );
      }

      renderIcon(text: string): ReactNode {
        const { iconStyle, iconLabel, iconDisabled, disabled } = this.props;
        const icon = this.getIcon(text);
        const style = this.style(
          'iconContainer',
          this.isMultiline() && 'multilineIconContainer',
          this.props.iconContainerStyle,
        );
        const activeOpacity = this.styleProp('DEFAULT_ACTIVE_OPACITY');
        if (this.isInClearState(text)) {
          return (
            // No stop for the Tab key: the button goes as soon as the input loses the focus.
            <Touchable
              {...KEEPS_FOCUS}
              tabIndex={-1}
              aria-label={this.langTerm('clear')}
              style={style}
              activeOpacity={activeOpacity}
              onPress={this.onClearIconPress}
            >
              <Icon icon="round-close" style={this.style('icon', 'clearIcon')} />
            </Touchable>
          );
        }

        const own = typeof icon === 'string' ? <Icon icon={icon} style={this.style('icon', iconStyle)} /> : icon;
        const inError = this.getShownFlags().includes('error');
        const shown = inError ? <Icon icon="warning" style={this.style('icon', 'errorIcon')} /> : own;
        if (!icon || !this.props.onIconPress) return <View style={[style, this.style('untouchable')]}>{shown}</View>;
        return (
          <Touchable
            tabIndex={this.getTabIndex()}
            aria-label={
              iconLabel ?? (typeof icon === 'string' ? getIconLabel(this.getCurrentLocale(), icon) : undefined)
            }
            disabled={iconDisabled || disabled}
            style={style}
            activeOpacity={inError ? 1 : activeOpacity}
            onPress={this.onIconPress}
          >
            {shown}
          </Touchable>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { labelPosition, description, textInputContainerStyle, renderCaption } = this.props;
        const text = this.getNativeFieldValue().value;
        const caption = this.getCaption({ asElement: false });
        const hasCaption = labelPosition !== 'placeholder' && (!noe(caption) || Boolean(renderCaption));
        const rowNames = this.generateStyleNames(null, 'fieldInputContainer', this.getShownFlags());
        return super.render(
          <>
            <View style={this.style(rowNames, textInputContainerStyle)}>
              {this.renderInput(text, hasCaption)}
              {this.renderIcon(text)}
            </View>
            {hasCaption && this.renderFloatingCaption(caption, text)}
            {this.getChildren(children)}
            {description && isPrimitive(description) ? (
              <AdvancedText style={this.style('descriptionText')}>{description}</AdvancedText>
            ) : (
              description || null
            )}
          </>,
        );
      }
    },
  TypingLayer,
);
