import type { ReactElement } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { TextTermKey } from '#/locales/terms';
import type { SidebarMode } from '#/store/selectors/side-bar';
import type { PagerTab } from '#/ui/toolkit/layout/pager/pager';

/** Beside what the side bar stands. */
export interface SideBarPlace {
  /** What is selected. While nothing is, the side bar shows a spinner and no page. */
  mode: SidebarMode;
  /** The page that is shown, or the area of a provider's. */
  subMode: string | undefined;
}

/** A page of the visit side bar. Written by the feature that owns the panel, and listed by the application. */
export interface SideBarPage extends Pick<PagerTab, 'icon' | 'testID'> {
  /** For `selectSideBarTab`. */
  tabID: string;
  title: TextTermKey;
  /** Asked at every change of the store. */
  shouldShow(args: SideBarPlace & Pick<ResolveArgs, 'state' | 'selectors'>): boolean;
  renderPanel(args: SideBarPlace & { title: string }): ReactElement;
}
