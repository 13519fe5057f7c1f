import { isProviderUser, isSchedulerUser } from '#/core/domain/roles';
import type { SideMenuItem, SideMenuItemArgs } from '#/navigation/route-entry';

/** A side menu's item for those who keep calendars. */
export function forStaffWithCalendars(item: SideMenuItem) {
  return ({ state, selectors, isPatient, isFlow }: SideMenuItemArgs): SideMenuItem | false => {
    const user = selectors.getCurrentUser(state);
    const keepsCalendars = !isPatient && (isProviderUser(user) || isSchedulerUser(user));
    return keepsCalendars && !isFlow(/enrollment|intake/i) && item;
  };
}
