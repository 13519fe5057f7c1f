import type { ReactElement } from 'react';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { LayoutContextEntry, LayoutContextSpec } from '#/component/layout-context';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { HeaderBar, type HeaderBarProps } from '#/ui/frame/header-bar/header-bar';
import { Slate, type SlateProps } from '#/ui/toolkit/layout/slate/slate';

export interface SceneProps extends SlateProps {
  pageID?: string;
  /** The page fills the screen and does its own scrolling. Give it as a default property or in the route's `props`. */
  disableSceneScrolling?: boolean;
}

/** A slate that the navigator shows: it supplies the header bar, and holds still while pages slide. */
export const Scene = componentFactory(
  'Scene',
  ({ Parent }) =>
    class Scene extends Parent {
      declare readonly props: SceneProps;

      /** A step or a store notice may change what the header bar shows while the page's own state stays. */
      override resolveState(args: ResolveArgs) {
        const hasHeader = Boolean(this.getNavigator());
        return {
          ...super.resolveState(args),
          headerTitle: hasHeader ? this.getPageCaption() : undefined,
          canGoBack: hasHeader && this.canNavigateBack(),
        };
      }

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), currentMasterLayoutContext: 'page' };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.getNavigator()?.updateHeaderBar(this);
      }

      override componentUpdated(): void {
        super.componentUpdated();
        this.getNavigator()?.updateHeaderBar(this);
      }

      override areUpdatesFrozen(): boolean {
        return this.getNavigator()?.stateUpdatesAreFrozen(this) ?? false;
      }

      override getLayoutContext(spec: LayoutContextSpec | undefined): LayoutContextEntry | undefined {
        return typeof spec === 'object' && 'page' in spec ? spec.page : super.getLayoutContext(spec);
      }

      /** True once another page has taken this one's place. */
      hasBeenLeft(): boolean {
        const stay = this.props.routeInfo?.stay;
        return stay !== undefined && stay !== this.getNavigationService().getCurrentRoute()?.stay;
      }

      // A second press or a late answer must not lead anybody away from the page that is shown by now, perhaps a call.
      override async navigateTo(route: RouteRequest): Promise<unknown> {
        return this.hasBeenLeft() ? undefined : super.navigateTo(route);
      }

      override async navigateNext(options?: RouteRequest): Promise<unknown> {
        return this.hasBeenLeft() ? undefined : super.navigateNext(options);
      }

      override async navigateBack(options?: RouteRequest): Promise<unknown> {
        return this.hasBeenLeft() ? undefined : super.navigateBack(options);
      }

      hasHeaderBar(): boolean {
        return this.renderPageHeaderBar() !== null;
      }

      /** Override it to pass `onBack` or `back: false`, or to answer null for a page without a header bar. */
      renderPageHeaderBar(overrides: HeaderBarProps = {}): ReactElement | null {
        const { routeInfo } = this.props;
        const title = overrides.title ?? this.getPageCaption();
        if (!routeInfo || !title) return null;
        const id = `HeaderBar/${routeInfo.id}`;
        return (
          <HeaderBar
            key={id}
            id={id}
            routeInfo={routeInfo}
            title={title}
            back={this.canNavigateBack() && !this.isWaiting('transition')}
            sideMenu={this.getNavigationService().pageHasSideMenu(routeInfo)}
            {...overrides}
          />
        );
      }
    },
  Slate,
);
