import type { ReactNode } from 'react';
import { KeyboardAvoidingView, View } from 'react-native';
import type { ComponentContext } from '#/core/component/component-context';
import { componentFactory } from '#/core/component/component-factory';
import type { ComponentProps } from '#/core/component/component-props';
import { type CloseRequest, Paper } from '../paper/paper';
import { modalManagerStyles } from './modal-manager-styles';

interface ModalLayerProps extends ComponentProps {
  /** The overlay asked all its layers to close. */
  onCloseRequest?: () => void;
}

const claimTouch = () => true;

/** Else the control that opened the modal would still answer the Enter key. */
const takeFocus = (view: View | null) => view?.focus();

/** The dimmed backdrop, which swallows presses, and above it the modals, clear of the keyboard. */
export const ModalLayer = componentFactory(
  'ModalLayer',
  ({ Parent }) =>
    class ModalLayer extends Parent {
      declare readonly props: ModalLayerProps;
      override styleSheet = modalManagerStyles;

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), inModalLayer: true };
      }

      /** The layer itself goes only with its last modal. */
      onShouldClose({ action }: CloseRequest): false {
        if (action === 'close') this.callProvidedCallback('onCloseRequest');
        return false;
      }

      override render(): ReactNode {
        return (
          <Paper style={this.style('fullSize', 'overlay', this.props.style)} onShouldClose={this.onShouldClose}>
            <View
              ref={takeFocus}
              tabIndex={-1}
              testID="modalBackdrop"
              style={this.style('backdrop')}
              onStartShouldSetResponder={claimTouch}
            />
            <KeyboardAvoidingView behavior="padding" style={this.style('fullSize')} pointerEvents="box-none">
              {this.props.children}
            </KeyboardAvoidingView>
          </Paper>
        );
      }
    },
);
