import type { AnalyticsEvent } from '#/api/analytics/analytics-event';
import type { ApplicationServices } from '#/component/application-services';
import type { EventArguments } from '#/component/events';
import type { DataStore } from '#/store/data-store';

/** What the push channels ask of the application. A prompt with a modal of its own goes out as an event. */
export interface PushApplication
  extends Pick<
    ApplicationServices,
    | 'getAPI'
    | 'getLocale'
    | 'getNavigationService'
    | 'isSideBarOpen'
    | 'toggleSideBar'
    | 'pushToast'
    | 'showAlertModal'
    | 'logout'
  > {
  getStore(): DataStore;
  triggerAnalyticsEvent(event: AnalyticsEvent): void;
  emit<Name extends 'visitImpending' | 'pushSubscribed' | 'practiceJoined' | 'appointmentPlaced'>(
    event: Name,
    ...args: EventArguments[Name]
  ): unknown;
}
