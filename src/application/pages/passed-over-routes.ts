import type { RouteRequest } from '#/component/navigation-services';
import type { FlowName, PageName } from '#/component/route-names';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { findRoute, registerRoute } from '#/navigation/route-registry';

// Steps that flows lead through although the app has no page for them. Remove a line when its page is written.

function passOver(flows: FlowName[], page: PageName, next: RouteRequest, firstInFlow = false): void {
  for (const flow of flows) if (!findRoute(flow, page)) registerRoute({ flow, page, next, firstInFlow });
}

/** For a role's home flow without a page: its people read that they need the desktop. */
function sendToDesktop(flow: FlowName, page: PageName): void {
  if (findRoute(flow)) return;
  registerRoute({
    flow,
    page,
    firstInFlow: true,
    willMount: ({ app }) => {
      const message = langTerm(app.getLocale() ?? DEFAULT_LOCALE, 'page_not_supported_on_mobile');
      return { ...LOGIN_ROUTE, reset: true, toast: { type: 'error', message } };
    },
  });
}

sendToDesktop('advocateHome', 'AdvocateNewPatientPage');
sendToDesktop('shopping-cart', 'MobileNotSupportedPage');

passOver(['enrollment'], 'GroupAddQuestionPage', { page: 'ChangeTimezonePage', reset: true });
