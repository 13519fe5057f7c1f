import type { ReactElement, ReactNode } from 'react';
import type { ScrollViewProps } from 'react-native';
import type { Verbiage } from '#/component/client-text';
import type { StyleValue } from '#/framework/theme/style';
import type { ButtonProps } from '#/ui/toolkit/buttons/button/button';
import type { LayoutContainerProps } from '#/ui/toolkit/layout/layout-container/layout-container';
import type { IconProps } from '#/ui/toolkit/pictures/icon/icon';
import type { ModalProps } from '../modal/modal';
import type { ModalHandle } from '../modal/modal-result';

/** What a press on a dialog's button hands to its handler; pass it on to `close` or `resolve`. */
export interface DialogPress {
  event?: unknown;
  button: DialogButton;
  buttonIndex: number;
  modal: DialogHandle;
}

export interface DialogButton extends Omit<Partial<ButtonProps>, 'onPress'> {
  key?: string;
  /** Buttons of one group share a row. Numbered rows come first, in order; the row is 0 unless given. */
  group?: string | number;
  /** The dialog closes afterwards, unless this answers false or fails. */
  onPress?: (press: DialogPress) => unknown;
  onShouldShow?: (place: { button: DialogButton; buttonIndex: number }) => unknown;
}

/** A ready element is drawn as it is; blanks are dropped. */
export type DialogButtons = readonly (DialogButton | ReactElement | false | null | undefined)[];

/** What a caller's functions may ask of the dialog. */
export interface DialogHandle extends ModalHandle {
  getButtons(...overrides: (DialogButton | null | undefined)[]): DialogButtons;
  renderMessage(message?: Verbiage): ReactNode;
}

export interface GenericModalProps extends ModalProps {
  title?: Verbiage;
  icon?: IconProps['icon'];
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;

  /** False hides the cross in the title bar. */
  closeButton?: boolean;
  /** The handler that the cross asks before `onClose`. */
  closeButtonEventName?: string;
  closeButtonProps?: Partial<ButtonProps>;
  closeButtonStyle?: StyleValue;
  closeButtonContainerStyle?: StyleValue;
  closeButtonIconStyle?: StyleValue;

  /** Shown when there is no other content. */
  message?: Verbiage;
  /** For the message. */
  contextTextStyle?: StyleValue;
  children?: ReactNode | ((dialog: { ref: DialogHandle; refProps: GenericModalProps }) => ReactNode);
  /** False puts the content in a plain view. */
  allowScrolling?: boolean;
  scrollViewProps?: ScrollViewProps;
  contentContainerStyle?: StyleValue;

  /** Replaces the dialog's own buttons. */
  buttons?: DialogButtons | ((own: DialogButtons, dialog: DialogHandle) => DialogButtons | false | null | undefined);
  /** For every button, under its own fields. */
  buttonProps?: Partial<ButtonProps>;
  buttonStyle?: StyleValue;
  buttonInternalContainerStyle?: StyleValue;
  buttonCaptionStyle?: StyleValue;
  buttonHorizontalSpacing?: number;
  buttonVerticalSpacing?: number;
  /** For each row, and for the gaps in it. */
  buttonContainerProps?: LayoutContainerProps;
  buttonContainerStyle?: StyleValue;
  buttonContainerSpacerStyle?: StyleValue;
  /** For the column of rows, and for the gaps between them. */
  buttonGroupContainerProps?: LayoutContainerProps;
  buttonGroupContainerStyle?: StyleValue;
  buttonGroupContainerSpacerStyle?: StyleValue;
}
