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
  /** It tells of no failure, but of what the person has to choose or change. */
  isComplaint?: boolean;
}

/** What an error toast tells of, where something was to be changed. */
export interface FailedChange {
  /** Of `getNoticeKey`: a try that succeeds takes the toast down. */
  key: string;
  /** What to say on any other page: there, the bare reason would pass for the next patient's. */
  messageElsewhere: string;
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
  /**
   * What the person takes for done is not. It has a toast of its own, which no change of page takes down: only the person
   * does, or a try that succeeds.
   */
  isLoss?: boolean;
  change?: FailedChange;
}

/** Good news closes by itself. The rest stays until it is closed, or until what it tells of is tried again. */
export function isPassing({ type }: Pick<ToastRequest, 'type'>): boolean {
  return type === 'success' || type === 'info';
}

/** The toast as it has to be once its page was left: a change that has failed is a loss there. */
export function toElsewhere(toast: ToastRequest): ToastRequest {
  return toast.change && !toast.isLoss ? { ...toast, message: toast.change.messageElsewhere, isLoss: true } : toast;
}

/**
 * Whether the toast tells of that action, or of what the component did before its first one. A complaint is over with
 * any further work. The action's next run may be about another patient, so a loss counts only with `orLoss`.
 */
export function isFailureOf(
  { origin, isLoss }: ToastRequest,
  { componentClass, action }: ToastOrigin,
  orLoss = false,
): boolean {
  if (!origin || origin.componentClass !== componentClass || (isLoss && !orLoss)) return false;
  return origin.isComplaint || (action !== undefined && (!origin.action || origin.action === action));
}
