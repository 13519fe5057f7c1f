import type { ReactNode } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { isPassing } from '#/component/toasts';
import { Toast, type ToastProps } from '#/ui/toolkit/overlays/toast/toast';
import type { ToastEntry } from './toast-stack';

interface FloatingToastProps extends BaseProps, Pick<ToastProps, 'top' | 'left'> {
  entries: readonly ToastEntry[];
  /** The menu covers the page with all that was told there. */
  isMenuOpen: boolean;
  onClose: (entry: ToastEntry) => void;
  /** The page makes room for a toast that stays, or it would hide the very field that it speaks of. */
  onCover: (height: number) => void;
}

const isFloating = ({ toastItem }: ToastEntry) => toastItem.overlay;

/** The last of the toasts that float over the screen. */
export const FloatingToast = componentFactory(
  'FloatingToast',
  ({ Parent }) =>
    class FloatingToast extends Parent {
      declare readonly props: FloatingToastProps;

      override resolveState(args: ResolveArgs) {
        const own = this.getState<{ height: number; underMenu: readonly ToastEntry[] }>({ height: 0, underMenu: [] });
        return { ...super.resolveState(args), ...own };
      }

      onPropUpdated_isMenuOpen(isMenuOpen: boolean): void {
        this.setState({ underMenu: isMenuOpen ? this.props.entries : [] });
      }

      override componentUpdated(): void {
        super.componentUpdated();
        const { entries, top, onCover } = this.props;
        const toast = entries.findLast(isFloating)?.toastItem;
        onCover(toast && !isPassing(toast) && top > 0 ? this.getState('height') : 0);
      }

      private onLayout({ nativeEvent }: LayoutChangeEvent): void {
        this.setState({ height: nativeEvent.layout.height });
      }

      override render(): ReactNode {
        const { entries, top, left, onClose } = this.props;
        const underMenu = this.getState('underMenu');
        const entry = entries.findLast((candidate) => isFloating(candidate) && !underMenu.includes(candidate));
        if (!entry) return null;
        const position = { top, left, onLayout: this.onLayout };
        return <Toast key={entry.id} {...entry.toastItem} {...position} onClose={() => onClose(entry)} />;
      }
    },
);
