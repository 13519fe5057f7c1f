import { getErrorMessage, isRefusal } from '#/api/api-error';
import { getErrorText } from '#/component/error-text';
import type { RouteRequest } from '#/component/navigation-services';
import { isAttendeeUser } from '#/core/domain/roles';
import { isVisitActiveOrPending } from '#/core/domain/visit-states';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { getHomeRoute } from '#/navigation/entry-rules';
import type { WillMountAnswer, WillMountArgs } from '#/navigation/route-entry';
import { askToJoin, askToSignIn, followAnswer, getRefusalStatus, HAS_SIGNED_IN, readInvitation } from '../joining';

/**
 * The page that is reached tells why, and nothing of the link stays behind. But where the server has given no verdict and
 * only the link can lead the guest on, the page asks again.
 */
async function turnDown(args: WillMountArgs, message: string, isFinal = true): Promise<RouteRequest> {
  const { app, store, selectors } = args;
  app.triggerAnalyticsEvent({ action: 'failed', actionTarget: 'joinVisitAttendee', targetType: 'action' });
  const toast = { type: 'error', message } as const;
  const arrival: RouteRequest = { reset: true, urlParams: {}, toast };

  const state = store.getState();
  const user = selectors.getMasterUser(state);
  const isGuest = isAttendeeUser(user);
  if (isGuest && isVisitActiveOrPending(selectors.getCurrentVisit(state))) return { flow: 'visit', ...arrival };
  const hasOtherWay = app.hasUntriedSession() || (user && !isGuest);
  if (!isFinal && !hasOtherWay) return { flow: 'attendee', page: 'AttendeeErrorPage', reset: true, toast };
  if (isGuest) await app.logout({ navigate: false });
  const home = selectors.getMasterUser(store.getState()) ? getHomeRoute({ ...args, state }) : LOGIN_ROUTE;
  return { ...home, ...arrival };
}

/** Joins with what the link brings. The page itself shows only where the guest has to say more. */
export async function joinOnArrival(args: WillMountArgs): Promise<WillMountAnswer> {
  const { app, store, selectors } = args;
  const link = store.getState().ui.intentParams;
  const invitation = readInvitation(link);
  const locale = app.getLocale() ?? DEFAULT_LOCALE;
  const notInvited = langTerm(locale, 'error_attendee_membership_not_found');
  if (!invitation.attendeeID || !invitation.visitID || !invitation.email) return turnDown(args, notInvited);
  const user = selectors.getMasterUser(store.getState());
  // To join ends their session, so it takes a press.
  if (user && user.email?.toLowerCase() !== invitation.email.toLowerCase())
    return link[HAS_SIGNED_IN] ? turnDown(args, notInvited) : true;
  try {
    return await followAnswer({ app, store }, invitation, await askToJoin({ app }, invitation));
  } catch (error) {
    const status = getRefusalStatus(error);
    if (status === 'info-needed') return true;
    if (status !== 'login') return turnDown(args, getErrorText(error, locale, getErrorMessage), isRefusal(error));
    return link[HAS_SIGNED_IN] ? turnDown(args, notInvited) : askToSignIn({ app, store });
  }
}
