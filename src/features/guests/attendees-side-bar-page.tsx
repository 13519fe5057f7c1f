import type { SideBarPage } from '#/ui/frame/side-bar/side-bar-page';
import { VisitAttendeesHistoryPanel } from './visit-attendees-history-panel/visit-attendees-history-panel';
import { VisitAttendeesPanel } from './visit-attendees-panel/visit-attendees-panel';

/** The people of a live visit. */
export const attendeesSideBarPage: SideBarPage = {
  tabID: 'attendees',
  icon: 'attendees',
  title: 'attendees',
  testID: 'multipartySideBarTab',
  shouldShow: ({ mode, state, selectors }) =>
    mode === 'active-visit' && selectors.getPracticePreferenceValue(state, 'multiparty_visits_enabled', false),
  renderPanel: ({ title, subMode }) =>
    subMode === 'VisitHistoryPage' ? (
      <VisitAttendeesHistoryPanel title={title} />
    ) : (
      <VisitAttendeesPanel title={title} />
    ),
};
