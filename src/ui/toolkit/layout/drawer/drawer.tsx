import type { ReactNode } from 'react';
import { Animated, Platform, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import type { StyleValue } from '#/framework/theme/style';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { FocusHolder } from '#/ui/toolkit/overlays/focus-holder';
import { drawerStyles } from './drawer-styles';

const OVERLAY_OPACITY = 0.8;

export interface DrawerProps extends ComponentProps {
  /** An owner may call the `visible` method instead. */
  visible?: boolean;
  /** Covers and dims the screen, and carries a close button. */
  overlay?: boolean;
  fullScreen?: boolean;
  drawerStyle?: StyleValue;
  /** When showing starts. */
  onVisible?: () => void;
  /** When it has slid out. */
  onHidden?: () => void;
  /** When showing or hiding starts. */
  onVisibilityChange?: (visible: boolean) => void;
}

/** A panel that slides in from the right edge. */
export const Drawer = componentFactory(
  'Drawer',
  ({ Parent }) =>
    class Drawer extends Parent {
      declare readonly props: DrawerProps;
      override styleSheet = drawerStyles;
      /** 0 is out, 1 fully in. */
      private readonly progress = new Animated.Value(0);

      override construct(): void {
        super.construct();
        if (this.props.visible) this.progress.setValue(1);
        this.addCleanup(() => this.progress.stopAnimation());
      }

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ visible: false, hidden: true }) };
      }

      onPropUpdated_visible(visible: boolean | undefined): void {
        this.visible(Boolean(visible));
      }

      /** Shows or hides the drawer if given a flag, and answers whether it is open. */
      visible(show?: boolean): boolean {
        const isOpen = this.getState('visible');
        if (show === undefined || show === isOpen) return isOpen;

        this.setState(show ? { visible: true, hidden: false } : { visible: false });
        this.delay(() => this.slide(show), 0, 'slide');
        if (show) this.props.onVisible?.();
        this.props.onVisibilityChange?.(show);
        return show;
      }

      private slide(show: boolean): void {
        Animated.timing(this.progress, {
          toValue: show ? 1 : 0,
          duration: this.getAnimationDuration(),
          easing: this.styleProp('DEFAULT_ANIMATION_EASING'),
          useNativeDriver: Platform.OS !== 'web',
        }).start(({ finished }) => {
          if (show || !finished || this.visible()) return;
          this.setState({ hidden: true });
          this.props.onHidden?.();
        });
      }

      onClose(): void {
        this.visible(false);
      }

      private fromOutToIn(out: number, fullyIn: number) {
        return this.progress.interpolate({ inputRange: [0, 1], outputRange: [out, fullyIn] });
      }

      renderCloseButton(): ReactNode {
        return (
          <View style={this.style('closeButtonContainer', this.props.fullScreen && 'closeButtonFullScreen')}>
            <IconButton
              eventID="closeSideMenu"
              icon="close"
              aria-label={this.langTerm('close')}
              iconStyle={this.style('closeIcon')}
              onPress={this.onClose}
            />
          </View>
        );
      }

      renderDrawer(children: ReactNode): ReactNode {
        const { overlay, fullScreen, style, drawerStyle, testID } = this.props;
        const translateX = this.memoize(this.fromOutToIn, this.styleProp('APP_WIDTH'), 0);
        return (
          <Animated.View
            testID={testID}
            style={[
              this.style('container', overlay && 'overlayContainer', style, this.getState('hidden') && 'hidden'),
              { opacity: this.progress, transform: [{ translateX }] },
            ]}
          >
            {overlay && this.getState('visible') && <FocusHolder />}
            <View style={this.style('drawer', overlay && 'overlayDrawer', fullScreen && 'fullScreen', drawerStyle)}>
              {children}
            </View>
            {overlay && !this.getState('hidden') && this.renderCloseButton()}
          </Animated.View>
        );
      }

      renderOverlayDrawer(children: ReactNode): ReactNode {
        const opacity = this.memoize(this.fromOutToIn, 0, OVERLAY_OPACITY);
        return (
          <View style={this.style('fullView', this.getState('hidden') && 'hidden')}>
            <Animated.View style={[this.style('overlay'), { opacity }]} />
            {this.renderDrawer(children)}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const content = this.getChildren(children);
        if (!content && this.getState('hidden')) return null;
        return this.props.overlay ? this.renderOverlayDrawer(content) : this.renderDrawer(content);
      }
    },
);
