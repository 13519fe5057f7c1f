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

/** The action that an error toast tells of; none when it was shown before the component's first. */
export interface ToastOrigin {
  componentClass: unknown;
  action: string | undefined;
}

export interface ToastRequest {
  type: 'error' | 'success' | 'issue' | 'warning' | 'info';
  message: string;
  action?: ToastAction;
  overlay?: boolean;
  avoidSidebar?: boolean;
  id?: string;
  /** Set by `showToastError`: a new run of that action takes the toast down. */
  origin?: ToastOrigin;
}

/** Whether the toast tells of that action, or of what the component did before its first one. */
export function isFailureOf({ origin }: ToastRequest, { componentClass, action }: ToastOrigin): boolean {
  return origin?.componentClass === componentClass && (!origin?.action || origin.action === action);
}
