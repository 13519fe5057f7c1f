import type { ReactNode } from 'react';
import type { ComponentProps } from '#/component/component-props';
import type { GeneratedStyleName } from '#/component/style-names';
import type { Style, StyleValue } from '#/framework/theme/style';
import type { ButtonTheme } from '#/ui/toolkit/buttons/button/button-props';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';

export type BarDirection = 'horizontal' | 'vertical';

/** A button's outer element, inner container, icon, icon container and caption. */
export type ButtonPart = '' | 'Container' | 'Icon' | 'IconContainer' | 'Caption';
type PartStyles<Prefix extends string> = { [Part in ButtonPart as `${Prefix}${Part}Style`]?: StyleValue };

/** Callbacks get the record back as it is, so an owner may extend it: `ButtonBarPress<ViewButton>`. */
export interface ButtonBarButton extends PartStyles<'toggledButton'> {
  icon?: IconProps['icon'];
  /** Names the button for screen readers even while captions are hidden. */
  caption?: string;
  /** Of icon and caption. */
  color?: string;
  /** One button of a group is toggled at a time. */
  group?: string;
  /** Toggles on and off by itself. */
  toggleable?: boolean;
  /** While given, the owner drives the toggle and a press does not. */
  toggled?: boolean | null;
  disabled?: boolean;
  tooltip?: string;
  theme?: ButtonTheme;
  eventID?: string;
  testID?: string;
  /** Runs first; false stops the press. */
  onPress?(press: ButtonBarPress): unknown;
}

export interface ButtonPlace<Entry = ButtonBarButton> {
  button: Entry;
  buttonIndex: number;
}

export interface ButtonBarPress<Entry = ButtonBarButton> extends ButtonPlace<Entry> {
  event?: PressRecord;
}

export interface ButtonRenderArgs<Entry = ButtonBarButton> extends ButtonPlace<Entry> {
  direction: BarDirection;
  flags: { toggled: boolean };
  toggled: boolean;
  isFirst: boolean;
  isLast: boolean;
  firstButtonRadiusStyle: StyleValue;
  lastButtonRadiusStyle: StyleValue;
  buttonNames: GeneratedStyleName[];
  buttonIconNames: GeneratedStyleName[];
  buttonIconContainerNames: GeneratedStyleName[];
  buttonCaptionNames: GeneratedStyleName[];
}

/** What an owner's own renderer may ask of the bar. */
export interface ButtonBarHandle {
  renderButton(args: ButtonRenderArgs): ReactNode;
  onButtonPress(button: ButtonBarButton, buttonIndex: number, event?: PressRecord): Promise<false | undefined>;
}

export interface ButtonBarProps
  extends ComponentProps,
    PartStyles<'button' | 'firstButton' | 'lastButton' | 'toggledButton'> {
  /** Another list starts the toggles anew: keep handing the same one while presses do the toggling. */
  buttons: readonly ButtonBarButton[];
  direction?: BarDirection;
  /** The thickness of the dividers. */
  spacing?: number;
  spacerStyle?: StyleValue;
  /** Shown unless false. */
  showIcons?: boolean;
  /** Hidden unless true. */
  showCaptions?: boolean;
  disabled?: boolean;
  /** False keeps the toggle as it is. */
  onButtonPress?(press: ButtonBarPress): unknown;
  renderButton?(args: ButtonRenderArgs, bar: ButtonBarHandle): ReactNode;
  /** The corners of the first or the last button; null leaves them square. */
  calculateButtonRadiusStyle?(
    args: { direction: BarDirection; containerStyle: Style; first: boolean },
    bar: ButtonBarHandle,
  ): StyleValue;
}
