import type { ReactNode } from 'react';
import { Dimensions, StatusBar, View } from 'react-native';
import { Navigator } from '#/ui/frame/navigator/navigator';
import { TestModeOverlay } from '#/ui/frame/test-mode-overlay/test-mode-overlay';
import { Belated } from '#/ui/toolkit/indicators/loading-spinner/belated';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Coverable } from '#/ui/toolkit/layout/coverable/coverable';
import { Drawer } from '#/ui/toolkit/layout/drawer/drawer';
import '#/features/sign-in/login/login-page';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isPassing } from '#/component/toasts';
import { STORED_KEYS } from '#/core/stored-keys';
import { AppNavigationService } from '#/navigation/app-navigation-service';
import { appWindow } from '#/phone/screen/app-window';
import { type KeyboardState, keyboard } from '#/phone/screen/keyboard';
import { safeArea } from '#/phone/screen/safe-area';
import { storage } from '#/phone/storage/storage';
import { FloatingToast } from './floating-toast';
import { InlineToasts } from './inline-toasts';
import { StartUp } from './start-up';

/**
 * The root of everything people see, and the owner of the services. It is built in layers, one file each, from the
 * bottom: application-base, services, toast-stack, menus, error-reporting, routing, branding, practice-loading,
 * practice-to-join, keep-alive, sign-out, sign-in, token-sign-in, push-subscriptions, visit-prompts, shared-requests, links,
 * developer-session, start-up. This one draws the frame.
 */
export const Application = componentFactory(
  'Application',
  () =>
    class Application extends StartUp {
      override application = this;
      override navigationService: AppNavigationService = new AppNavigationService(this, this.store);

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ keyboardState?: KeyboardState }>({ keyboardState: undefined }),
          ...this.getState({ wasSideMenuOpened: false, isPageCovered: false }),
          ...this.getState({ headerHeight: 0, coveredHeight: 0 }),
          ...this.getState<{ isSideBarShown?: boolean }>({ isSideBarShown: undefined }),
        };
      }

      override provideContext(): ComponentContext {
        return {
          application: this,
          modalContext: this,
          locale: this.getLocale(),
          store: this.store,
          theme: this.theme,
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        const resizes = Dimensions.addEventListener('change', this.onScreenResize);
        this.addCleanup(() => resizes.remove());
        this.addCleanup(safeArea.onChange(this.onScreenResize));
        this.addCleanup(keyboard.onChange((keyboardState) => this.setState({ keyboardState })));
        this.addCleanup(appWindow.onEscape(this.closeTopLayer));
      }

      /** Closes what lies over the page. Answers whether there was anything. */
      closeTopLayer(): boolean {
        if (this.isModalActive()) this.dismissAllModals();
        else if (this.sideBarContent.current?.isModalActive()) this.sideBarContent.current.dismissAllModals();
        else if (this.isSideMenuOpen()) this.toggleSideMenu(false);
        else if (this.isSideBarOpen()) this.toggleSideBar(false, true);
        else return false;
        return true;
      }

      /** Answers whether the press was used up; one that was not sends the app to the background. */
      onBackButtonPress(): boolean {
        // The page first: it may have something open that the press closes, also where nothing came before it.
        if (this.closeTopLayer() || this.navigator?.mayGoBack() === false) return true;
        if (!this.canNavigateBack()) return false;
        this.navigateBack().catch(this.showToastError);
        return true;
      }

      /** The start does not pay for a menu that nobody has opened. */
      private onSideMenuMoved(isOpen: boolean): void {
        if (isOpen) this.popToast(...this.getToasts().filter(({ toastItem }) => isPassing(toastItem)));
        this.setState({ wasSideMenuOpened: true, isPageCovered: isOpen });
      }

      private onSideBarMoved(isOpen: boolean): void {
        this.setState({ isSideBarShown: isOpen, isPageCovered: isOpen });
      }

      onHideTestMode(): void {
        this.setState({ testModeHidden: true });
        storage.setItem(STORED_KEYS.testModeHidden, 'true').catch(() => {});
      }

      private onHeaderResize(headerHeight: number): void {
        this.setState({ headerHeight });
      }

      private onToastCover(coveredHeight: number): void {
        if (coveredHeight !== this.getState('coveredHeight')) this.setState({ coveredHeight });
      }

      /** Clear of the way back, the menu's button and the side bar's Close. A dialog stands clear of it. */
      private getToastPlace(): { top: number; left: number } {
        if (this.isModalActive()) return { top: 0, left: 0 };
        const sideBar = this.isSideBarOpen() ? this.getSideBar() : null;
        if (sideBar) return { top: 0, left: sideBar.styleProp('CLOSE_BUTTON_WIDTH') };
        return { top: this.getState('headerHeight'), left: 0 };
      }

      private renderSideBar(isOpen: boolean): ReactNode {
        if (!this.laterCode) return null;
        const { SideBarContent, SIDE_BAR_PAGES } = this.laterCode;
        return <SideBarContent ref={this.sideBarContent} pages={SIDE_BAR_PAGES} isOpen={isOpen} />;
      }

      private renderFrame(): ReactNode {
        const { currentRoute, currentUser, testModeHidden, keyboardState, wasSideMenuOpened, isSideBarShown } =
          this.getState();
        const SideMenuContent = wasSideMenuOpened && this.laterCode?.SideMenuContent;
        const showsTestMode = Boolean(currentUser?.test_mode) && !testModeHidden;
        return (
          <View style={this.style('ombrixComponent')} testID="ombrixApp">
            <StatusBar hidden={showsTestMode || !this.styleProp('IPHONE_X')} />
            <InlineToasts entries={this.getToasts()} onClose={this.popToast} />
            <Coverable isCovered={this.getState('isPageCovered')} style={this.style('mainView')}>
              <Navigator
                waiting={!currentRoute}
                keyboardState={keyboardState}
                coveredHeight={this.getState('coveredHeight')}
                onHeaderResize={this.onHeaderResize}
                onReady={this.onNavigatorReady}
              >
                {this.navigationService.getNavigationScene(currentRoute)}
              </Navigator>
            </Coverable>
            {showsTestMode && <TestModeOverlay onHide={this.onHideTestMode} />}
            <Drawer ref={this.drawers.sideMenu} overlay onVisibilityChange={this.onSideMenuMoved}>
              {SideMenuContent && (
                <SideMenuContent onClose={this.onCloseSideMenu} onGetSideMenuItems={this.props.onGetSideMenuItems} />
              )}
            </Drawer>
            <Drawer
              ref={this.drawers.sideBar}
              testID="sideBar"
              overlay
              fullScreen
              onVisibilityChange={this.onSideBarMoved}
            >
              {isSideBarShown !== undefined && this.renderSideBar(isSideBarShown)}
            </Drawer>
            <FloatingToast
              {...this.getToastPlace()}
              entries={this.getToasts()}
              isMenuOpen={this.isSideMenuOpen()}
              onClose={this.popToast}
              onCover={this.onToastCover}
            />
          </View>
        );
      }

      override render(): ReactNode {
        if (this.isAppReady()) return super.render(this.renderFrame());
        return (
          <View style={this.style('ombrixComponent', 'ombrixNotReady')}>
            <Belated>
              <LoadingSpinner size="large" testID="appStarting" />
            </Belated>
          </View>
        );
      }
    },
);
