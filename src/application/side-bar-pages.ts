import { attendeesSideBarPage } from '#/features/guests/attendees-side-bar-page';
import { schedulerSideBarPage } from '#/features/scheduling/scheduler-side-bar-page';
import type { SideBarPage } from '#/ui/frame/side-bar/side-bar-page';

/** The pages of the visit side bar, in the order of their tabs. */
export const SIDE_BAR_PAGES: readonly SideBarPage[] = [schedulerSideBarPage, attendeesSideBarPage];
