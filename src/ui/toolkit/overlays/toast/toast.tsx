import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { isPassing, type ToastAction, type ToastRequest } from '#/component/toasts';
import type { Style } from '#/framework/theme/style';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { Paper } from '../paper/paper';
import { toastStyles } from './toast-styles';

const SHOWN_FOR_MS = 5000;

/** The application's stack alone decides when a toast goes. */
const stay = () => false;

export interface ToastProps extends BaseProps, ToastRequest {
  /** Drawn in place, not floating over the screen. */
  inline?: boolean;
  /** How far from the screen's edges it floats. */
  top: number;
  left: number;
  onLayout?: ViewProps['onLayout'];
  /** The toast asks to be removed. */
  onClose?: () => unknown;
}

/** A short notice at the top of the screen. Ask for one with `showToast`. Good news closes by itself. */
export const Toast = componentFactory(
  'Toast',
  ({ Parent }) =>
    class Toast extends Parent {
      declare readonly props: ToastProps;
      static defaultProps = { type: 'error', top: 0, left: 0 } satisfies Partial<ToastProps>;
      override styleSheet = toastStyles;

      override componentMounted(): void {
        super.componentMounted();
        if (isPassing(this.props)) this.delay(this.close, SHOWN_FOR_MS, 'close');
      }

      close(): void {
        this.clearDelay('close');
        this.callProvidedCallback('onClose');
      }

      async onLinkPress(action: ToastAction, event: unknown): Promise<void> {
        if ((await action.onPress?.({ event, action, toast: this })) !== false) this.close();
      }

      private typedStyle(part: string): Style {
        return this.style(this.generateStyleNames(null, part, this.props.type));
      }

      renderAction(action: ToastAction): ReactNode {
        return (
          <Button
            type="link"
            theme="white"
            eventID="toastLink"
            {...action}
            style={this.style('actionButton')}
            internalContainerStyle={[this.typedStyle('actionButtonInternalContainer'), action.internalContainerStyle]}
            captionStyle={this.style(this.typedStyle('text'), 'buttonCaption', action.captionStyle)}
            onPress={({ event }) => this.onLinkPress(action, event)}
          />
        );
      }

      renderCloseButton(): ReactNode {
        const color = this.styleProp('TOAST_TEXT_COLOR');
        return (
          <IconButton
            icon="close"
            eventID="closeToast"
            testID="buttonCloseToast"
            activeColor={color}
            inactiveColor={color}
            size={this.styleProp('TOAST_CLOSE_BUTTON_SIZE')}
            style={this.style('closeButton')}
            containerStyle={this.style('closeButtonContainer')}
            onPress={this.close}
          />
        );
      }

      renderToast(): ReactNode {
        const { message, action } = this.props;
        const role = isPassing(this.props)
          ? ({ role: 'status', 'aria-live': 'polite' } as const)
          : ({ role: 'alert', 'aria-live': 'assertive' } as const);
        return (
          <View style={this.style('container')} onLayout={this.props.onLayout}>
            <View style={this.style(this.typedStyle('toast'), this.props.top > 0 && 'toastBelowHeader')}>
              <View accessible {...role} style={this.style('textContainer')}>
                <AdvancedText testID="toast" numberOfLines={4} style={this.typedStyle('text')}>
                  {!message || /[.!?]$/.test(message) ? message : `${message}.`}
                </AdvancedText>
              </View>
              {action ? this.renderAction(action) : this.renderCloseButton()}
            </View>
          </View>
        );
      }

      override render(): ReactNode {
        const { inline, top, left } = this.props;
        if (inline) return this.renderToast();
        return (
          <Paper style={this.style('paper', { top, left })} onShouldClose={stay}>
            {this.renderToast()}
          </Paper>
        );
      }
    },
);
