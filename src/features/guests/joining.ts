import { getBody, isRefusal } from '#/api/api-error';
import type { JoinAnswer } from '#/api/routes/attendee-routes';
import type { ApplicationServices } from '#/component/application-services';
import type { RouteRequest } from '#/component/navigation-services';
import type { ID } from '#/core/records/id';
import type { IntentParams } from '#/core/records/ui';
import { decodeBase64 } from '#/core/utils/base64';
import { get } from '#/core/utils/records';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import type { DataStore } from '#/store/data-store';

export interface Invitation {
  attendeeID: ID | undefined;
  visitID: ID | undefined;
  token: string | undefined;
  /** Null where the link has none, or one that can't be read. */
  email: string | null;
  practiceHandle: string | undefined;
}

/** What the form adds to the link. */
export interface GuestDetails {
  firstName?: string;
  lastName?: string;
  password?: string;
}

interface Services {
  app: ApplicationServices;
  store: DataStore;
}

/** Marks the link's second try, after a sign-in. */
export const HAS_SIGNED_IN = 'hasSignedIn';

export const WAITING_ROUTE: RouteRequest = { flow: 'attendee', page: 'AttendeeWaitingPage', reset: true };
const DENY_ROUTE: RouteRequest = { flow: 'attendee', page: 'AttendeeDenyPage', reset: true, urlParams: {} };
const ENDED_ROUTE: RouteRequest = { ...DENY_ROUTE, page: 'AttendeeThanksPage' };

const textOrNone = (value: unknown) => (typeof value === 'string' && value ? value : undefined);
const idOrNone = (value: unknown) => (typeof value === 'number' ? value : textOrNone(value));

function decodeEmail(email: unknown): string | null {
  try {
    return decodeBase64(textOrNone(email) ?? '') || null;
  } catch {
    return null;
  }
}

/** The invitation in a link's parameters. */
export function readInvitation({
  membership_id,
  visit_id,
  token,
  email,
  practice,
  practiceHandle,
}: IntentParams): Invitation {
  return {
    attendeeID: idOrNone(membership_id),
    visitID: idOrNone(visit_id),
    token: textOrNone(token),
    email: decodeEmail(email),
    practiceHandle: textOrNone(practice) ?? textOrNone(practiceHandle),
  };
}

/** What a refused guest still has to do: "login" or "info-needed". Any other refusal is final. */
export function getRefusalStatus(error: unknown): unknown {
  return isRefusal(error) ? get(getBody(error), 'status') : undefined;
}

/** The page that tells a guest of a final refusal. */
export function getRouteAfterRefusal(error: unknown): RouteRequest {
  return getRefusalStatus(error) === 'ended' ? ENDED_ROUTE : DENY_ROUTE;
}

/** Asks to be let in, or how things stand: whoever asks again from the same device keeps their place. */
export function askToJoin({ app }: Pick<Services, 'app'>, details: Invitation & GuestDetails): Promise<JoinAnswer> {
  return app.getAPI().ombrixAPI.joinVisitAttendee(details);
}

/** A sign-in names the practice, and until now that of somebody else may have been the current one. */
const enterPractice = (app: ApplicationServices, { practiceHandle }: Invitation) =>
  app.loadPractice(practiceHandle ?? app.getCurrentPracticeHandle());

/** The invited person has an account: once they have signed in, their home page leads back here. */
export async function askToSignIn({ app, store }: Services): Promise<RouteRequest> {
  const link = store.getState().ui.intentParams;
  const invitation = readInvitation(link);
  await enterPractice(app, invitation);
  await store.multiDispatchSet({
    ui: {
      intentParams: { email: invitation.email ?? undefined, enroll: false },
      redirectBack: {
        flow: 'attendee',
        page: 'AttendeeJoinPage',
        urlParams: { ...link, [HAS_SIGNED_IN]: true },
      },
    },
  });
  return { ...LOGIN_ROUTE, reset: true };
}

/** Takes up the session that a guest was given. The link's parameters outlast the change of person. */
async function takeUpSession({ app, store }: Services, answer: JoinAnswer): Promise<void> {
  const sessionToken = answer.user?.secure_authentication_token;
  if (!sessionToken) throw new Error('The answer names no session');
  if (sessionToken === app.getAPI().ombrixAPI.getAuthToken()) return;
  const { intentParams } = store.getState().ui;
  await enterPractice(app, readInvitation(intentParams));
  await app.login({ sessionToken }, { navigate: false });
  await store.dispatch(store.actions.updateUIIntentParams(intentParams));
}

/** Puts the visit into the session, unless the sign-in has done so, and answers the way into the call. */
async function enterVisit({ app, store }: Services, visitID: ID | undefined): Promise<RouteRequest> {
  if (store.selectors.getCurrentVisitID(store.getState()) !== visitID) {
    const { visit, ...data } = await app.getAPI().ombrixAPI.getVisit({ visitID });
    await store.multiDispatchUpdate({ data });
    if (visit) await app.loadVisitIntoSession(visit);
  }
  return { flow: 'visit', reset: true, urlParams: {} };
}

/** Where a guest goes whose request to join was heard. */
export async function followAnswer(services: Services, invitation: Invitation, answer: JoinAnswer) {
  await takeUpSession(services, answer);
  return answer.status === 'allowed' ? enterVisit(services, invitation.visitID) : WAITING_ROUTE;
}
