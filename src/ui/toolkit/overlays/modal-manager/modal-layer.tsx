import { type ReactNode, useEffect, useState } from 'react';
import { View, type ViewProps } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { AboveKeyboard } from '#/ui/toolkit/layout/above-keyboard/above-keyboard';
import { ContextProvider } from '#/ui/toolkit/layout/context-provider/context-provider';
import { FocusHolder } from '../focus-holder';
import { type CloseRequest, Paper } from '../paper/paper';
import { modalManagerStyles } from './modal-manager-styles';

interface ModalLayerProps extends ComponentProps {
  /** Tells the modal that shows from the one before it. */
  shownModal?: string | null;
  /** The overlay asked all its layers to close. */
  onCloseRequest?: () => void;
}

const IN_MODAL_LAYER: ComponentContext = { inModalLayer: true };
const claimTouch = () => true;
/** Longer than the two taps of a double tap lie apart. */
const TOUCH_PAUSE_MS = 400;

/** Lies over a modal that has just appeared: a tap meant for what stood there before must not answer its question. */
function TouchPause({ style }: Pick<ViewProps, 'style'>) {
  const [isOver, setIsOver] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsOver(true), TOUCH_PAUSE_MS);
    return () => clearTimeout(timer);
  }, []);
  if (isOver) return null;
  return <View testID="modalTouchPause" collapsable={false} style={style} onStartShouldSetResponder={claimTouch} />;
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
            <FocusHolder testID="modalBackdrop" style={this.style('backdrop')} onStartShouldSetResponder={claimTouch} />
            <AboveKeyboard style={this.style('fullSize')} pointerEvents="box-none">
              <ContextProvider context={IN_MODAL_LAYER} style={this.style('modals')} pointerEvents="box-none">
                {this.props.children}
              </ContextProvider>
            </AboveKeyboard>
            <TouchPause key={this.props.shownModal} style={this.style('fullSize')} />
          </Paper>
        );
      }
    },
);
