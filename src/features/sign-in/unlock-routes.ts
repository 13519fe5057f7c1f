import type { RouteRequest } from '#/component/navigation-services';
import type { PageName } from '#/component/route-names';
import { registerRoute } from '#/navigation/route-registry';

// A phone has no pages for unlocking an account: these routes are named ways into the sign-in page.

function leadToSignIn(page: PageName, areaMode: string, areaSubMode: string, next: RouteRequest): void {
  registerRoute({
    flow: 'auth',
    page,
    area: 'login',
    authorizationRequired: false,
    willMount: () => ({ flow: 'auth', page: 'LoginPage', props: { areaMode, areaSubMode } }),
    next,
  });
}

leadToSignIn('UnlockPromptPage', 'login', 'locked', { page: 'UnlockRequestCodePage' });
leadToSignIn('UnlockRequestCodePage', 'unlock', 'request', { page: 'UnlockConfirmCodePage' });
leadToSignIn('UnlockConfirmCodePage', 'unlock', 'confirm', { page: 'UnlockSuccessPage' });
leadToSignIn('UnlockSuccessPage', 'unlock', 'success', { page: 'LoginPage', reset: true });
