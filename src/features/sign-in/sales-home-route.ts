import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { registerRoute } from '#/navigation/route-registry';

// Sales people have no pages on the phone: on their way home they read that they need the desktop.
registerRoute({
  flow: 'shopping-cart',
  page: 'MobileNotSupportedPage',
  firstInFlow: true,
  willMount: ({ app }) => {
    const message = langTerm(app.getLocale() ?? DEFAULT_LOCALE, 'page_not_supported_on_mobile');
    return { ...LOGIN_ROUTE, reset: true, toast: { type: 'error', message } };
  },
});
