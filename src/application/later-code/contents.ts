// What the sign-in page does without. What only this file reaches is no part of a browser's first download.
import '#/devtools/globals';
import '#/locales/translations';
import { deferRoutes } from '#/navigation/route-registry';

export { ombrixRoutes } from '#/api/routes/routes';
export { loadRemoteConsole } from '#/devtools/remote-console/load-remote-console';
export { errorReports } from '#/phone/device/error-reports';
export * as pushService from '#/push/push-service';
export { SideBarContent } from '#/ui/frame/side-bar/side-bar-content';
export { SideMenuContent } from '#/ui/frame/side-menu-content/side-menu-content';
export { CalledVisitModal } from '#/ui/visits/dialogs/called-visit-modal/called-visit-modal';
export { ScheduledVisitAlertModal } from '#/ui/visits/dialogs/scheduled-visit-alert-modal/scheduled-visit-alert-modal';
export { checkPatient, fetchOwnRequest } from '#/ui/visits/request-patient';

export { SIDE_BAR_PAGES } from '../side-bar-pages';

deferRoutes(() => require('#/application/pages/pages'));
