import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { Toast } from '#/ui/toolkit/overlays/toast/toast';
import type { TransitionChild } from '#/ui/toolkit/overlays/transition-group/transition-child';
import { TransitionGroup } from '#/ui/toolkit/overlays/transition-group/transition-group';
import { ombrixStyles } from './ombrix-styles';
import type { ToastEntry } from './toast-stack';

interface InlineToastsProps extends BaseProps {
  entries: ToastEntry[];
  onClose: (entry: ToastEntry) => void;
}

const TALLEST_TOAST = 160;

function unfold({ animation }: TransitionChild) {
  return { maxHeight: animation.interpolate({ inputRange: [0, 1], outputRange: [0, TALLEST_TOAST] }) };
}

/** The toasts that stand above the page and push it down. */
export const InlineToasts = componentFactory(
  'InlineToasts',
  ({ Parent }) =>
    class InlineToasts extends Parent {
      declare readonly props: InlineToastsProps;
      override styleSheet = ombrixStyles;

      override render(): ReactNode {
        const { entries, onClose } = this.props;
        return (
          <TransitionGroup
            style={this.style('toastContainer')}
            containerStyle={this.style('toastChildContainer')}
            useNativeDriver={false}
            onAnimationStyle={unfold}
          >
            {entries
              .filter(({ toastItem }) => !toastItem.overlay)
              .map((entry) => (
                <Toast key={entry.id} {...entry.toastItem} inline onClose={() => onClose(entry)} />
              ))}
          </TransitionGroup>
        );
      }
    },
);
