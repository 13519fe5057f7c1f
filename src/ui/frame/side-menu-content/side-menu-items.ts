import type { RouteRequest } from '#/component/navigation-services';
import { nameMatches } from '#/component/route-names';
import { isPatientUser } from '#/core/domain/roles';
import { isPageOpen } from '#/navigation/entry-rules';
import type { SideMenuItem, SideMenuItemArgs } from '#/navigation/route-entry';
import { getRoutes } from '#/navigation/route-registry';
import type { DataStore } from '#/store/data-store';

export interface MenuItem extends SideMenuItem, Pick<RouteRequest, 'flow' | 'page'> {
  /** Runs in place of the navigation to the item's page. */
  onPress?: (item: MenuItem) => unknown;
  linkArrow?: boolean;
}

/** The items of the pages that the person may open, by `order`; equal ones stand as their pages were registered. */
export function collectSideMenuItems({ getState, selectors, resolve }: DataStore): MenuItem[] {
  const state = getState();
  const args: SideMenuItemArgs = {
    state,
    selectors,
    resolve,
    isPatient: isPatientUser(selectors.getCurrentUser(state)),
    isFlow: (flow) => nameMatches(state.ui.currentRoute?.flow ?? '', flow),
  };

  const entries = Object.values(getRoutes()).flatMap((pages) => Object.values(pages));
  const open = entries.filter((entry) => isPageOpen(entry, args));
  const items = open.flatMap(({ flow, page, title, sideMenuItem }): MenuItem[] => {
    const item = typeof sideMenuItem === 'function' ? sideMenuItem(args) : sideMenuItem;
    if (!item) return [];
    return [{ flow, page, title: typeof title === 'function' ? undefined : title, ...item }];
  });
  return items.sort((first, second) => first.order - second.order);
}
