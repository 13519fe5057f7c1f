import { cloneElement, type ReactElement } from 'react';
import { mixinFactory } from '#/component/component-factory';
import type { AlertOptions, ConfirmOptions, ModalCloser } from '#/component/modal-context';
import type { ResolveArgs } from '#/component/store-binding';
import { get } from '#/core/utils/records';
import { generateUniqueComponentID } from '#/framework/component/registry';
import { keyboard } from '#/phone/screen/keyboard';
import { AlertModal } from '#/ui/toolkit/dialogs/alert-modal/alert-modal';
import { ConfirmModal } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import {
  askHandler,
  DISMISSAL,
  type ModalHandler,
  type ModalResult,
  REMOVAL,
} from '#/ui/toolkit/dialogs/modal/modal-result';

type ModalEntry = ReactElement<{ id?: string; onClose?: ModalHandler }>;

const staysOnTop = (modal: ReactElement) => get(modal.props, 'staysOnTop') === true;

const NO_MODALS: readonly ReactElement[] = [];

/** Gives its host a stack of modals. The host draws `<ModalManager modals={this.getModals()} />`. */
export const ModalStackHandler = mixinFactory(
  'ModalStackHandler',
  ({ Parent }) =>
    class ModalStackHandler extends Parent {
      /** Those that the person has closed with the back button. */
      private readonly dismissed = new WeakSet<ReactElement>();

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ _modals: NO_MODALS }) };
      }

      onStateUpdated__modals(modals = NO_MODALS, previous = NO_MODALS, initial = false): void {
        const listener: unknown = get(this.props, 'onModalStackChanged');
        if (typeof listener === 'function') listener({ modals: [...modals], _modals: [...previous], initial });
      }

      override showAlertModal(options: AlertOptions): ModalCloser {
        return this.pushModal(<AlertModal {...options} />);
      }

      override showConfirmModal(options: ConfirmOptions): ModalCloser {
        return this.pushModal(<ConfirmModal {...options} />);
      }

      /** The top one last. */
      getModals(): readonly ReactElement[] {
        return this.getState({ _modals: NO_MODALS })._modals;
      }

      override pushModal(modal: ReactElement): ModalCloser {
        const given = modal as ModalEntry;
        const id = generateUniqueComponentID('Modal');
        let phase: 'open' | 'asking' | 'closed' = 'open';

        // The closer, the modal's own close and its removal all end here, and the caller hears only the first.
        const onClose = async (closing: ModalResult): Promise<unknown> => {
          if (phase !== 'open') return phase === 'asking' ? false : undefined;
          phase = 'asking';
          const result = this.dismissed.has(entry) ? { ...closing, isRemoved: false } : closing;
          const answer = await askHandler(this, given.props.onClose, result);
          const stays = answer === false && this.getModals().includes(entry);
          phase = stays ? 'open' : 'closed';
          if (!stays) this.popModal(entry);
          return answer;
        };

        const entry = cloneElement(given, { id, key: id, onClose });
        keyboard.dismiss();
        const modals = [...this.getModals(), entry];
        this.setState({ _modals: [...modals.filter((modal) => !staysOnTop(modal)), ...modals.filter(staysOnTop)] });
        return () => onClose({ ...DISMISSAL });
      }

      popModal(entry: ReactElement): void {
        const modals = this.getModals();
        if (modals.includes(entry)) this.setState({ _modals: modals.filter((modal) => modal !== entry) });
      }

      override popAllModals(): void {
        const modals = this.getModals() as readonly ModalEntry[];
        if (modals.length === 0) return;
        this.setState({ _modals: NO_MODALS });
        // One that was never drawn can't report its own removal.
        for (const { key, props } of modals) {
          if (key && !this.getComponentReferenceByID(key)) props.onClose?.({ ...REMOVAL });
        }
      }

      /** For the back button. */
      dismissAllModals(): void {
        for (const modal of this.getModals()) this.dismissed.add(modal);
        this.popAllModals();
      }

      isModalActive(): boolean {
        return this.getModals().length > 0;
      }
    },
);
