import type { FlowName, PageName } from '#/component/route-names';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { findRoute, registerRoute } from '#/navigation/route-registry';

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

sendToDesktop('shopping-cart', 'MobileNotSupportedPage');
