// What the sign-in page does without. What only this file reaches is no part of a browser's first download.
import '#/locales/translations';
import { deferRoutes } from '#/navigation/route-registry';

export { ombrixRoutes } from '#/api/routes/routes';
export { SideMenuContent } from '#/app/components/side-menu-content/side-menu-content';
export { ScheduledVisitAlertModal } from '#/app/modals/patient/scheduled-visit-alert-modal/scheduled-visit-alert-modal';
export { errorReports } from '#/phone/error-reports';
export * as pushService from '#/push/push-service';

deferRoutes(() => require('#/app/pages/index/pages'));
