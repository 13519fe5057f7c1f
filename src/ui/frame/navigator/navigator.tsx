import type { ReactElement, ReactNode } from 'react';
import { Platform, View } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { Events } from '#/component/events';
import type { CurrentScene, HeaderSource, NavigatorServices } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { getElementProps, propsDiffer } from '#/framework/component/props';
import { releaseFrozenUpdates } from '#/framework/component/redraws';
import type { InstanceOf } from '#/framework/component/types';
import type { RouteInfo, SceneElementProps } from '#/navigation/route-entry';
import { appWindow } from '#/phone/screen/app-window';
import { inputFocus } from '#/phone/screen/input-focus';
import type { KeyboardState } from '#/phone/screen/keyboard';
import type { HeaderBarProps } from '#/ui/frame/header-bar/header-bar';
import { Belated } from '#/ui/toolkit/indicators/loading-spinner/belated';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import {
  type AnimatedStyle,
  isPresent,
  type TransitionChild,
} from '#/ui/toolkit/overlays/transition-group/transition-child';
import { TransitionGroup } from '#/ui/toolkit/overlays/transition-group/transition-group';
import { HeaderSlot } from './header-slot';
import { navigatorStyles } from './navigator-styles';
import { SceneContainer, type ScrollEvent } from './scene-container';

export interface NavigatorProps extends BaseProps {
  /** The navigation service's scene for the current route. */
  children?: ReactElement | null;
  /** Shows a spinner and nothing else. */
  waiting?: boolean;
  keyboardState?: Partial<KeyboardState>;
  /** Of a slide, in milliseconds. The theme's unless given. */
  duration?: number;
  disableHeader?: boolean;
  /** How much of the page's top something floats over. The page makes room for it. */
  coveredHeight?: number;
  /** Tells the height of the header bar; 0 without one. */
  onHeaderResize?: (height: number) => void;
  onReady?: (navigator: NavigatorServices) => unknown;
  onScroll?: (event: ScrollEvent) => void;
}

declare module '#/component/events' {
  /** The navigator's: a page begins to slide in, has done so, begins to slide out, has done so. */
  interface EventArguments {
    sceneMounting: [route: RouteInfo];
    sceneMounted: [route: RouteInfo];
    sceneUnmounting: [route: RouteInfo];
    sceneUnmounted: [route: RouteInfo];
  }
}

/** A scene container with its page. */
type Slide = TransitionChild<{ children: ReactElement<SceneElementProps> }>;

const getRoute = ({ element }: Slide) => element.props.children.props.routeInfo;

/** Lets a new page be laid out before anything moves. */
const SLIDE_DEFERRAL_MS = 50;

/** Shows the current page under its header bar, and slides from one page to the next. */
export const Navigator = componentFactory(
  'Navigator',
  ({ Parent }) =>
    class Navigator extends Parent implements NavigatorServices {
      declare readonly props: NavigatorProps;
      override styleSheet = navigatorStyles;
      currentScene: CurrentScene | undefined;
      private sceneContainer: InstanceOf<typeof SceneContainer> | undefined;
      /** The key of the page that is sliding in. */
      private enteringKey: string | undefined;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ pageHeader: ReactElement | null; hasShownPage: boolean }>({
            pageHeader: null,
            hasShownPage: false,
          }),
        };
      }

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), navigator: this };
      }

      onPropUpdated_children(element: NavigatorProps['children']): void {
        const pageProps = element && getElementProps<SceneElementProps>(element);
        this.currentScene = element && pageProps ? { element, pageProps, route: pageProps.routeInfo } : undefined;
      }

      override componentMounted(): void {
        super.componentMounted();
        this.callProvidedCallback('onReady', this);
      }

      override componentUpdated(): void {
        super.componentUpdated();
        const header = this.getState('pageHeader');
        const route = this.currentScene?.route;
        // The sign-in pages have a title and no header bar.
        const title = header
          ? getElementProps<HeaderBarProps>(header).title
          : route && this.getNavigationService().getPageCaption(route);
        const name = this.formatVerbiageProp(title);
        appWindow.setPage(typeof name === 'string' ? name : undefined, this.sceneContainer?.getView() ?? null);
      }

      stateUpdatesAreFrozen({ props }: { props: { noNavigatorStateFreezes?: boolean } }): boolean {
        return this.enteringKey !== undefined && !props.noNavigatorStateFreezes;
      }

      updateHeaderBar(page: HeaderSource): void {
        if (this.props.disableHeader || page.props.routeInfo !== this.currentScene?.route) return;
        const pageHeader = page.renderPageHeaderBar();
        if (headersDiffer(pageHeader, this.getState('pageHeader'))) this.setState({ pageHeader });
      }

      mayGoBack(): boolean {
        const header = this.getState('pageHeader');
        return (header && getElementProps<HeaderBarProps>(header).onBack?.({})) !== false;
      }

      scrollToPosition(x: number, y: number, animated = false): void {
        this.sceneContainer?.scrollToPosition(x, y, animated);
      }

      scrollToView(view: View): void {
        this.sceneContainer?.scrollToView(view);
      }

      /** The page that leaves lets go of its reference after the next has taken it. */
      holdSceneContainer(container: InstanceOf<typeof SceneContainer> | null): void {
        if (container) this.sceneContainer = container;
      }

      private getSlideDuration(): number {
        return this.getState('hasShownPage') ? this.getAnimationDuration(this.props.duration) : 0;
      }

      createAnimationDeferral(): Promise<void> | undefined {
        if (this.getSlideDuration() === 0) return undefined;
        return new Promise((resolve) => this.delay(resolve, SLIDE_DEFERRAL_MS));
      }

      handlePageEntering(slide: Slide): Promise<void> | undefined {
        const focussed = this.getCurrentlyFocussedComponent();
        if (focussed) this.delay(() => focussed.blur?.());
        this.enteringKey = slide.id;
        this.emit('sceneMounting', getRoute(slide));
        return this.createAnimationDeferral();
      }

      handlePageEntered(slide: Slide): void {
        const route = getRoute(slide);
        if (this.getState('hasShownPage')) inputFocus.enter(this.sceneContainer?.getView() ?? null);
        this.endSlide(slide);
        this.runHandler(() => route.afterNavigate?.(route, false));
        this.emit('sceneMounted', route);
      }

      handlePageLeaving(slide: Slide): Promise<void> | undefined {
        this.emit('sceneUnmounting', getRoute(slide));
        return this.createAnimationDeferral();
      }

      handlePageLeft(slide: Slide): void {
        const route = getRoute(slide);
        this.endSlide(slide);
        this.runHandler(() => route.afterNavigate?.(route, true));
        this.emit('sceneUnmounted', route);
      }

      /** Also where the page was taken away before it had entered, and none came after it. */
      private endSlide({ id }: Slide): void {
        if (!this.getState('hasShownPage')) this.setState({ hasShownPage: true });
        if (id !== this.enteringKey) return;
        this.enteringKey = undefined;
        releaseFrozenUpdates();
      }

      handlePageAnimation(child: TransitionChild): AnimatedStyle {
        const isOnTheRight = isPresent(child) !== Boolean(this.currentScene?.route?.right);
        const outside = this.styleProp('APP_WIDTH') * (isOnTheRight ? 1 : -1);
        return {
          transform: [{ translateX: child.animation.interpolate({ inputRange: [0, 1], outputRange: [outside, 0] }) }],
        };
      }

      renderScene({ element, pageProps }: CurrentScene): ReactNode {
        return (
          <SceneContainer
            key={element.key}
            ref={this.holdSceneContainer}
            scrolls={!pageProps.disableSceneScrolling}
            coveredHeight={this.props.coveredHeight}
            keyboardState={this.props.keyboardState}
            onScroll={this.props.onScroll}
            testID={`sceneContainer/${pageProps.pageID}`}
          >
            {element}
          </SceneContainer>
        );
      }

      override render(): ReactNode {
        const { waiting, disableHeader, duration, testID } = this.props;
        if (waiting)
          return (
            <Belated>
              <LoadingSpinner size="large" containerStyle={this.style('waiting')} testID="navigatorWaiting" />
            </Belated>
          );
        return (
          <View style={this.style('container')} testID={testID}>
            {!disableHeader && (
              <HeaderSlot
                header={this.getState('pageHeader')}
                duration={this.getAnimationDuration(duration)}
                onResize={this.props.onHeaderResize}
              />
            )}
            <TransitionGroup
              style={this.style('pages', { marginTop: this.props.coveredHeight })}
              containerStyle={this.style('page')}
              duration={this.getSlideDuration()}
              useNativeDriver={Platform.OS !== 'web'}
              onAnimationStyle={this.handlePageAnimation}
              onEntering={this.handlePageEntering}
              onEntered={this.handlePageEntered}
              onLeaving={this.handlePageLeaving}
              onLeft={this.handlePageLeft}
            >
              {this.currentScene && this.renderScene(this.currentScene)}
            </TransitionGroup>
          </View>
        );
      }
    },
  { mixins: [Events] },
);

function headersDiffer(first: ReactElement | null, second: ReactElement | null): boolean {
  if (!first || !second) return first !== second;
  return first.key !== second.key || propsDiffer(getElementProps(first), getElementProps(second));
}
