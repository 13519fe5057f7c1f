import { type ReactNode, useId } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ValidatorOptions } from '#/core/validation/validators';
import type { Style, StyleValue } from '#/framework/theme/style';
import { Field } from '#/ui/fields/field/field';
import type { FieldProps } from '#/ui/fields/field/field-props';
import { Touchable, type TouchableProps } from '#/ui/toolkit/buttons/touchable/touchable';
import { tickFieldStyles } from './tick-styles';

export interface TickFieldProps extends FieldProps<boolean> {
  /** What a screen reader says in place of the caption. */
  'aria-label'?: string;
  captionStyle?: StyleValue;
}

interface LabelledBoxProps extends TouchableProps {
  caption: ReactNode;
  captionContainerStyle: Style;
}

/** Without a label of its own, a caption that is a view names the box by reference. */
function LabelledBox({ caption, captionContainerStyle, ...box }: LabelledBoxProps) {
  const captionID = useId();
  return (
    <>
      <Touchable {...box} aria-labelledby={box['aria-label'] ? undefined : captionID} />
      <View id={captionID} style={captionContainerStyle}>
        {caption}
      </View>
    </>
  );
}

/** What the check box and the radio button share: a small box, on or off, beside a caption. */
export const TickField = componentFactory(
  'TickField',
  ({ Parent }) =>
    class TickField extends Parent {
      declare readonly props: TickFieldProps;
      override styleSheet = tickFieldStyles;

      isChecked(): boolean {
        return Boolean(this.value());
      }

      onPress(event?: unknown): void {
        if (!this.isLocked()) this.value(!this.isChecked(), { userInitiated: true, event });
      }

      /** A box that is off counts as unanswered. */
      override validate(value: unknown, options?: ValidatorOptions): Promise<unknown> {
        return super.validate(value ? true : null, options);
      }

      getPartStyle(part: 'box' | 'mark' | 'caption'): Style {
        const { theme = 'default' } = this.props;
        const flags = this.getComponentFlagsAsArray();
        return this.style(this.generateStyleNames(theme, part, this.isChecked() && 'checked', flags));
      }

      renderTick(look: {
        role: 'checkbox' | 'radio';
        testID: string | undefined;
        mark: ReactNode;
        captionStyle?: StyleValue;
        captionContainerStyle?: StyleValue;
      }): ReactNode {
        const { children, externalCaption } = this.props;
        const caption = this.getCaption({
          caption: children,
          defaultValue: externalCaption ? null : '<no caption>',
          style: this.style(this.getPartStyle('caption'), look.captionStyle),
        });
        return (
          <LabelledBox
            ref={this.setFieldReference}
            role={look.role}
            aria-label={this.props['aria-label'] ?? (children ? undefined : this.getCaptionText())}
            aria-checked={this.isChecked()}
            aria-invalid={this.isComponentFlag('error')}
            testID={look.testID}
            disabled={this.isLocked()}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('boxContainer')}
            caption={caption}
            captionContainerStyle={this.style('captionContainer', look.captionContainerStyle)}
            onPress={this.onPress}
          >
            <View style={this.getPartStyle('box')}>{this.isChecked() && look.mark}</View>
          </LabelledBox>
        );
      }
    },
  Field,
);
