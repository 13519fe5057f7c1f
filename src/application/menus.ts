import { createRef, type RefObject } from 'react';
import type { SideBarInfo } from '#/component/application-services';
import type { InstanceOf } from '#/framework/component/types';
import { keyboard } from '#/phone/screen/keyboard';
import type { SideBarContent } from '#/ui/frame/side-bar/side-bar-content';
import type { Drawer } from '#/ui/toolkit/layout/drawer/drawer';
import { ToastStack } from './toast-stack';

type MenuName = 'sideMenu' | 'sideBar';

/** The two drawers: the side menu and the visit side bar. */
export class Menus extends ToastStack {
  protected readonly drawers: Record<MenuName, RefObject<InstanceOf<typeof Drawer> | null>> = {
    sideMenu: createRef(),
    sideBar: createRef(),
  };
  /** Nothing until the side bar has been opened once. */
  protected readonly sideBarContent: RefObject<InstanceOf<typeof SideBarContent> | null> = createRef();
  private readonly sticky = { sideMenu: false, sideBar: false };

  getSideMenu(): InstanceOf<typeof Drawer> | null {
    return this.drawers.sideMenu.current;
  }

  getSideBar(): InstanceOf<typeof Drawer> | null {
    return this.drawers.sideBar.current;
  }

  toggleSideMenu(open?: boolean, sticky?: boolean, info?: SideBarInfo): void {
    this.toggleMenu('sideMenu', open, sticky, info);
  }

  override toggleSideBar(open?: boolean, sticky?: boolean, info?: SideBarInfo): void {
    this.toggleMenu('sideBar', open, sticky, info);
  }

  isSideMenuOpen(): boolean {
    return this.isMenuOpen('sideMenu');
  }

  override isSideBarOpen(): boolean {
    return this.isMenuOpen('sideBar');
  }

  /** Shows that page, if the side bar has it just now. */
  selectSideBarTab(tabID: string): void {
    this.sideBarContent.current?.selectTab(tabID);
  }

  onCloseSideMenu(): void {
    this.toggleSideMenu(false);
  }

  private isMenuOpen(name: MenuName): boolean {
    return Boolean(this.drawers[name].current?.visible());
  }

  /** A drawer that was opened with `sticky` moves only for a caller that gives `sticky` too. */
  private toggleMenu(name: MenuName, open = !this.isMenuOpen(name), sticky?: boolean, info: SideBarInfo = {}): void {
    const drawer = this.drawers[name].current;
    if (!drawer || (this.sticky[name] && sticky == null)) return;
    if (sticky) this.sticky[name] = open;
    if (open && !drawer.visible()) keyboard.dismiss();

    const { selectors, getState } = this.store;
    this.triggerAnalyticsEvent({
      action: open ? 'open' : 'close',
      actionTarget: name,
      targetType: selectors.getCurrentSidebarMode(getState(), info.visitID),
      targetName: selectors.getCurrentSidebarSubMode(getState()),
      value: null,
      extraData: [info.visitID, info.patientID],
    });
    drawer.visible(open);
  }
}
