import type { StyleValue } from '#/framework/theme/style';

export interface ToastAction {
  caption: string;
  /** The answer false, or a failure, keeps the toast. */
  onPress?: (press: { event: unknown; action: ToastAction; toast: { close(): void } }) => unknown;
  type?: 'button' | 'link';
  eventID?: string;
  testID?: string;
  captionStyle?: StyleValue;
  internalContainerStyle?: StyleValue;
}

export interface ToastRequest {
  type: 'error' | 'success' | 'issue' | 'warning' | 'info';
  message: string;
  action?: ToastAction;
  overlay?: boolean;
  avoidSidebar?: boolean;
  id?: string;
}
