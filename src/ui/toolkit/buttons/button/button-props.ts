import type { ReactNode } from 'react';
import type { Verbiage } from '#/component/client-text';
import type { BaseProps } from '#/component/component-props';
import type { FocusableProps } from '#/component/focusable';
import type { StyleValue } from '#/framework/theme/style';
import type { PlacementProps } from '#/ui/toolkit/buttons/navigation-buttons/placement-props';
import type { PressRecord, TouchableHostProps } from '#/ui/toolkit/buttons/touchable/touchable';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';

/** A derived button's sheet may add themes of its own. */
export type ButtonTheme = 'default' | 'white' | 'dark' | 'cancel' | 'error' | (string & {});

/** Travels through the drawing steps; a derived button or a function child may change it on the way. */
export interface ButtonRenderRecord {
  children?: ReactNode;
  theme: ButtonTheme;
  flags: string[];
  caption: ReactNode;
  leftIcon?: IconProps['icon'] | null;
  rightIcon?: IconProps['icon'] | null;
  containerExtraStyle?: StyleValue;
  internalContainerExtraStyle?: StyleValue;
  extraCaptionStyle?: StyleValue;
  extraIconStyle?: StyleValue;
  extraIconContainerStyle?: StyleValue;
}

export type ButtonContentRenderer = (
  record: ButtonRenderRecord,
  button: { renderDefaultContent(record: ButtonRenderRecord): ReactNode },
) => ReactNode;

export interface ButtonProps extends BaseProps, PlacementProps, FocusableProps, TouchableHostProps {
  caption?: Verbiage;
  /** Drawn in place of icons and caption. */
  children?: ReactNode | ButtonContentRenderer;
  leftIcon?: IconProps['icon'] | null;
  rightIcon?: IconProps['icon'] | null;
  theme?: ButtonTheme | null;
  /** "link" has neither frame nor fill. */
  type?: 'button' | 'link';
  /** Refuses presses; the look stays the same. */
  disabled?: boolean;
  /** Until its promise settles the button shows a spinner and refuses presses. A derived button may tell it more. */
  onPress?(press: PressRecord): unknown;
  /** When a touch starts, and when it ends. */
  onPressStart?(press: PressRecord): unknown;
  onPressEnd?(press: PressRecord): unknown;
  /** Shows the spinner, but does not refuse presses. */
  waiting?: boolean;
  /** Never shows the spinner. */
  disableWaiting?: boolean;
  /** The name of its presses in analytics; else the test id, else made from the caption. */
  eventID?: string;
  /** What screen readers call a button without a caption. */
  tooltip?: string;
  activeOpacity?: number;
  internalContainerStyle?: StyleValue;
  /** Also applies to the icons, under their own styles. */
  captionStyle?: StyleValue;
  iconStyle?: StyleValue;
  leftIconStyle?: StyleValue;
  rightIconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
  leftIconContainerStyle?: StyleValue;
  rightIconContainerStyle?: StyleValue;
}
