import type { ReactElement, ReactNode } from 'react';
import type { GestureResponderEvent, TextInputProps } from 'react-native';
import type { ComponentFlag } from '#/framework/component/flagged-component';
import type { Style, StyleValue } from '#/framework/theme/style';
import type { FieldProps } from '#/ui/fields/field/field-props';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';

/** What a caption is drawn from. The field places the result and shrinks it. */
export interface CaptionRecord {
  caption: ReactNode;
  flags: ComponentFlag[];
  captionStyle: Style;
}

type InputProps = Pick<
  TextInputProps,
  'keyboardType' | 'autoCorrect' | 'autoCapitalize' | 'secureTextEntry' | 'autoFocus' | 'multiline' | 'maxLength'
>;

export interface TextFieldProps<Value = string | null> extends FieldProps<Value>, InputProps {
  /** Multi-line, and as high as its text however long that gets. */
  autoExpand?: boolean;
  /** The autofill name; guessed from `field` unless given. */
  name?: string;
  /** "placeholder" puts the caption into the empty input instead of above it. */
  labelPosition?: 'placeholder';
  /** Shows that placeholder also while the field takes no edits. */
  lowerDisabledCaption?: boolean;
  description?: ReactNode;
  icon?: IconProps['icon'] | ReactElement | null;
  /** What the icon does, for screen readers. */
  iconLabel?: string;
  iconDisabled?: boolean;
  iconEventID?: string;
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
  captionStyle?: StyleValue;
  inputStyle?: StyleValue;
  textInputContainerStyle?: StyleValue;
  /** Whether the text counts as a value, which keeps the caption small. */
  hasValue?(text: string): boolean;
  renderCaption?(record: CaptionRecord & { renderDefaultCaption(): ReactNode }): ReactNode;
  onIconPress?(event: GestureResponderEvent): unknown;
}
