import type { ReactElement } from 'react';
import type { Verbiage } from './client-text';

export type ModalCloser = () => unknown;

export interface AlertOptions {
  title?: Verbiage;
  message?: Verbiage;
  defaultAction?: boolean;
  onClose?: () => unknown;
}

export interface ConfirmOptions extends Omit<AlertOptions, 'defaultAction'> {
  onConfirm?: () => unknown;
  onDeny?: () => unknown;
}

/** A holder of a modal stack: the application, or the side bar for what is inside it. */
export interface ModalContext {
  pushModal(modal: ReactElement): ModalCloser;
  popAllModals(): void;
  showAlertModal(options: AlertOptions): ModalCloser;
  showConfirmModal(options: ConfirmOptions): ModalCloser;
}
