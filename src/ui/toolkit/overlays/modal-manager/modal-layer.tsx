import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { KeyboardAvoidingView, View, type ViewProps } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { inputFocus } from '#/phone/input-focus';
import { ContextProvider } from '#/ui/toolkit/layout/context-provider/context-provider';
import { type CloseRequest, Paper } from '../paper/paper';
import { modalManagerStyles } from './modal-manager-styles';

interface ModalLayerProps extends ComponentProps {
  /** The overlay asked all its layers to close. */
  onCloseRequest?: () => void;
}

const IN_MODAL_LAYER: ComponentContext = { inModalLayer: true };
const claimTouch = () => true;

/** Swallows presses, and holds the focus for as long as it is there. */
function Backdrop({ style }: Pick<ViewProps, 'style'>) {
  const view = useRef<View>(null);
  useLayoutEffect(() => inputFocus.borrow(view.current), []);
  return <View ref={view} tabIndex={-1} testID="modalBackdrop" style={style} onStartShouldSetResponder={claimTouch} />;
}

/** The dimmed backdrop, and above it the modals, clear of the keyboard. */
export const ModalLayer = componentFactory(
  'ModalLayer',
  ({ Parent }) =>
    class ModalLayer extends Parent {
      declare readonly props: ModalLayerProps;
      override styleSheet = modalManagerStyles;

      /** The layer itself goes only with its last modal. */
      onShouldClose({ action }: CloseRequest): false {
        if (action === 'close') this.callProvidedCallback('onCloseRequest');
        return false;
      }

      override render(): ReactNode {
        return (
          <Paper isModal style={this.style('fullSize', 'overlay', this.props.style)} onShouldClose={this.onShouldClose}>
            <Backdrop style={this.style('backdrop')} />
            <KeyboardAvoidingView behavior="padding" style={this.style('fullSize')} pointerEvents="box-none">
              <ContextProvider context={IN_MODAL_LAYER} style={this.style('modals')} pointerEvents="box-none">
                {this.props.children}
              </ContextProvider>
            </KeyboardAvoidingView>
          </Paper>
        );
      }
    },
);
