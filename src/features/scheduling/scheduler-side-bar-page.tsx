import { isVisitImpending } from '#/core/domain/visit-states';
import type { SideBarPage } from '#/ui/frame/side-bar/side-bar-page';
import { ScheduleVisitSidebarPanel } from './schedule-visit-sidebar-panel/schedule-visit-sidebar-panel';

/** An appointment that has yet to begin. */
export const schedulerSideBarPage: SideBarPage = {
  tabID: 'scheduler',
  icon: 'scheduling',
  title: 'scheduling',
  testID: 'schedulerSideBarTab',
  shouldShow: ({ mode, state, selectors }) =>
    mode === 'scheduled' || (mode === 'visit' && isVisitImpending(selectors.getCurrentVisit(state))),
  renderPanel: ({ title }) => <ScheduleVisitSidebarPanel title={title} />,
};
