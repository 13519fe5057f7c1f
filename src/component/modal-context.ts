import type { ReactElement } from 'react';
import type { AlertModalProps } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import type { ConfirmModalProps } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';

/** Closes the modal with the result -2. Answers false when its `onClose` refused. */
export type ModalCloser = () => Promise<unknown>;

export type AlertOptions = Partial<AlertModalProps>;
export type ConfirmOptions = Partial<ConfirmModalProps>;

/** A holder of a modal stack: the application, or the side bar for what is inside it. */
export interface ModalContext {
  pushModal(modal: ReactElement): ModalCloser;
  /** Each modal reports the result -2 as it leaves the screen, and can't refuse. */
  popAllModals(): void;
  showAlertModal(options: AlertOptions): ModalCloser;
  showConfirmModal(options: ConfirmOptions): ModalCloser;
}
