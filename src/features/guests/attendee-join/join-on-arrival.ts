import { getErrorMessage } from '#/api/api-error';
import { getErrorText } from '#/component/error-text';
import type { RouteRequest } from '#/component/navigation-services';
import { isAttendeeUser } from '#/core/domain/roles';
import { isVisitActiveOrPending } from '#/core/domain/visit-states';
import type { IntentParams } from '#/core/records/ui';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { getHomeRoute } from '#/navigation/entry-rules';
import type { WillMountAnswer, WillMountArgs } from '#/navigation/route-entry';
import { askToJoin, followAnswer, getRefusalStatus, readInvitation } from '../joining';

/** Marks the link's second try, after a sign-in. */
const HAS_SIGNED_IN = 'hasSignedIn';

/** The invited person has an account: once they have signed in, their home page leads back here. */
async function askToSignIn({ store }: WillMountArgs, link: IntentParams): Promise<RouteRequest> {
  const { email } = readInvitation(link);
  await store.multiDispatchSet({
    ui: {
      intentParams: { email: email ?? undefined, enroll: false },
      redirectBack: {
        flow: 'attendee',
        page: 'AttendeeJoinPage',
        urlParams: { ...link, [HAS_SIGNED_IN]: true },
      },
    },
  });
  return { ...LOGIN_ROUTE, reset: true };
}

/** The page that is reached tells why, and nothing of the link stays behind. */
async function turnDown(args: WillMountArgs, message: string): Promise<RouteRequest> {
  const { app, store, selectors } = args;
  app.triggerAnalyticsEvent({ action: 'failed', actionTarget: 'joinVisitAttendee', targetType: 'action' });
  const arrival: RouteRequest = { reset: true, urlParams: {}, toast: { type: 'error', message } };

  const state = store.getState();
  const isGuest = isAttendeeUser(selectors.getMasterUser(state));
  if (isGuest && isVisitActiveOrPending(selectors.getCurrentVisit(state))) return { flow: 'visit', ...arrival };
  if (isGuest) await app.logout({ navigate: false });
  const home = selectors.getMasterUser(store.getState()) ? getHomeRoute({ ...args, state }) : LOGIN_ROUTE;
  return { ...home, ...arrival };
}

/** Joins with what the link brings. The page itself shows only where the guest has to say more. */
export async function joinOnArrival(args: WillMountArgs): Promise<WillMountAnswer> {
  const { app, store } = args;
  const link = store.getState().ui.intentParams;
  const invitation = readInvitation(link);
  const locale = app.getLocale() ?? DEFAULT_LOCALE;
  const notInvited = langTerm(locale, 'error_attendee_membership_not_found');
  if (!invitation.attendeeID || !invitation.visitID || !invitation.email) return turnDown(args, notInvited);
  try {
    return await followAnswer({ app, store }, invitation, await askToJoin({ app }, invitation));
  } catch (error) {
    const status = getRefusalStatus(error);
    if (status === 'info-needed') return true;
    if (status !== 'login') return turnDown(args, getErrorText(error, locale, getErrorMessage));
    if (!link[HAS_SIGNED_IN]) return askToSignIn(args, link);
    // Signed in, but not as the person who was invited.
    return turnDown(args, notInvited);
  }
}
