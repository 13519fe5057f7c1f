import type { StyleValue } from '#/framework/theme/style';

export interface ToastAction {
  caption: string;
  onPress?: () => unknown;
  type?: string;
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
