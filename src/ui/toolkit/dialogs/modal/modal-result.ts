import type { DialogButton } from '../generic-modal/dialog-types';

/** How a modal was closed. Further fields of a close request travel along. */
export interface ModalResult {
  event?: unknown;
  /** 1 for an affirmative button, 0 for the other, -1 for the title bar's cross, -2 when no button closed it. */
  result?: number;
  button?: DialogButton;
  /** The button's position in its row. */
  buttonIndex?: number;
  /** The property whose handler is asked before `onClose`. */
  eventName?: string;
  modal?: ModalHandle;
  /** Nobody has closed it: the app has taken it away, as a change of page does. */
  isRemoved?: boolean;
}

/** Answering false, or failing, refuses the close. */
export type ModalHandler = (result: ModalResult) => unknown;

/** False when the modal stays open. */
export type CloseOutcome = Promise<false | undefined>;

export interface ModalHandle {
  close(request?: ModalResult): CloseOutcome;
}

export const DISMISSAL: Readonly<ModalResult> = { event: null, result: -2 };
export const REMOVAL: Readonly<ModalResult> = { ...DISMISSAL, isRemoved: true };

/** The handler's answer, or false when it fails, which is reported as an error of the asking component. */
export async function askHandler(
  asker: { onComponentError(error: unknown): void },
  handler: unknown,
  result: ModalResult,
): Promise<unknown> {
  try {
    return typeof handler === 'function' ? await handler.call(result.modal, result) : undefined;
  } catch (error) {
    asker.onComponentError(error);
    return false;
  }
}
