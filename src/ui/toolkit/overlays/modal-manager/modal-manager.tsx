import type { ReactElement, ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { getElementProps } from '#/framework/component/props';
import type { ModalProps } from '#/ui/toolkit/dialogs/modal/modal';
import { DISMISSAL } from '#/ui/toolkit/dialogs/modal/modal-result';
import { ModalLayer } from './modal-layer';
import { modalManagerStyles } from './modal-manager-styles';

export interface ModalManagerProps extends ComponentProps {
  /** The stack of a `ModalStackHandler`, the top one last. */
  modals?: readonly ReactElement[];
  /** False keeps the top modal when the overlay asks its layers to close. */
  autoClose?: boolean;
}

/** Draws a stack of modals over the whole screen. Only the top one shows; those under it keep their state. */
export const ModalManager = componentFactory(
  'ModalManager',
  ({ Parent }) =>
    class ModalManager extends Parent {
      declare readonly props: ModalManagerProps;
      override styleSheet = modalManagerStyles;

      closeCurrentModal(): void {
        const top = this.props.modals?.at(-1);
        if (!top || this.props.autoClose === false) return;
        const { autoClose, onClose } = getElementProps<ModalProps>(top);
        if (autoClose !== false) onClose?.({ ...DISMISSAL });
      }

      renderEntry(modal: ReactElement, isTop: boolean): ReactNode {
        const placement = getElementProps<ModalProps>(modal).calculateParentContainerStyle?.(modal);
        return (
          <View
            key={modal.key}
            style={this.style('childContainer', isTop ? placement : 'covered')}
            pointerEvents="box-none"
          >
            {modal}
          </View>
        );
      }

      override render(): ReactNode {
        const { modals = [], style, children } = this.props;
        if (modals.length === 0) return null;
        return (
          <ModalLayer style={style} shownModal={modals.at(-1)?.key} onCloseRequest={this.closeCurrentModal}>
            {modals.map((modal, index) => this.renderEntry(modal, index === modals.length - 1))}
            {children}
          </ModalLayer>
        );
      }
    },
);
