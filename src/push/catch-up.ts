import { isRefusal } from '#/api/api-error';
import { isAttendeeUser, isPatientUser } from '#/core/domain/roles';
import { isVisitActiveOrPending, isVisitComplete, isVisitUpcoming } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { DataStore } from '#/store/data-store';
import { reload } from '#/store/reload';
import { reloadFamilyVisits } from './family-visits';
import type { PushApplication } from './push-application';
import { announceVisitState, fetchUnlisted, forgetToldStates, getHeldVisit } from './visit-event';

/** Loads the lists that the user's new visits would appear in, and gives the visits in them. */
async function reloadVisitLists(app: PushApplication, page: number): Promise<VisitRecord[]> {
  const { selectors, getState } = app.getStore();
  const user = selectors.getMasterUser(getState());
  if (!user || isAttendeeUser(user)) return [];

  if (isPatientUser(user)) return reloadFamilyVisits(app);
  const answer = await reload(app, () => app.getAPI().ombrixAPI.getVisits({ page, providerID: user.id }));
  return answer.visits;
}

async function reloadVisits(app: PushApplication, hasJustStarted: boolean): Promise<void> {
  const { selectors, getState } = app.getStore();
  // Whoever waits to be let into a quick visit sees another state of it (`catchUpOnQuickVisit`).
  const isPatient = isPatientUser(selectors.getCurrentUser(getState()));
  const open = selectors
    .getVisits(getState())
    .filter((visit) => visit.id && !isVisitComplete(visit) && !(isPatient && visit.kind === 'quick'));

  const listed = await reloadVisitLists(app, hasJustStarted ? 1 : -1).catch((error: unknown): VisitRecord[] => {
    console.warn('The list of visits could not be brought up to date');
    if (isRefusal(error)) return [];
    throw error;
  });
  // Staff may hold hundreds of appointments. Whoever shows them loads them, once told that the channel was joined.
  await fetchUnlisted(app, isPatient ? open : open.filter((visit) => !isVisitUpcoming(visit)), listed);

  for (const former of open) {
    const visit = getHeldVisit(app, former.id);
    if (visit && visit.state !== former.state) announceVisitState(app, visit, visit.canceled_by);
  }
}

async function reloadAvailability(app: PushApplication): Promise<void> {
  const { selectors, getState } = app.getStore();
  const me = selectors.getMasterUser(getState());
  // Staff have a switch for their own, which may have been moved on another device.
  const isShown = (user: UserRecord) => user.is_available !== undefined || (user.id === me?.id && !isPatientUser(me));
  const providers = selectors.getAllUsers(getState()).filter(isShown);
  // A visit's guest may not ask for them.
  if (providers.length === 0 || isAttendeeUser(me)) return;

  await reload(app, async () => {
    const { data } = await app.getAPI().ombrixAPI.getProvidersBulk({ providerIDs: providers.map(({ id }) => id) });
    return {
      users: data.users?.map(({ id, is_available, available_last_confirmed_at }) => ({
        id,
        is_available,
        available_last_confirmed_at,
      })),
    };
  });
}

/** The stores that have caught up before in this session, and so hold no fresh data. */
const caughtUp = new WeakSet<DataStore>();

/**
 * Loads what the practice's channel may have announced while nobody listened. Just after the start that is little: the
 * first page of the list will do, and those who are available have only been asked for.
 */
export async function catchUpOnPractice(app: PushApplication): Promise<void> {
  const store = app.getStore();
  const hasJustStarted = !caughtUp.has(store);
  caughtUp.add(store);
  await Promise.all([reloadVisits(app, hasJustStarted), !hasJustStarted && reloadAvailability(app)]);
  app.emit('practiceJoined');
}

/** Call when the practice's channel is left, as at a sign-out: whoever signs in next has heard nothing yet. */
export function forgetPracticeNews(app: PushApplication): void {
  caughtUp.delete(app.getStore());
  forgetToldStates(app);
}

/** Loads the guests of the running visit, who may have asked to join while the connection was down. */
export async function catchUpOnAttendees(app: PushApplication): Promise<void> {
  const { selectors, getState } = app.getStore();
  const visit = selectors.getCurrentVisit(getState());
  if (!visit?.id || visit.kind === 'quick' || !isVisitActiveOrPending(visit)) return;
  try {
    await reload(app, async () => (await app.getAPI().ombrixAPI.getVisitAttendees({ visitID: visit.id })).data);
  } catch (error) {
    const own = selectors.getVisitAttendeeForCurrentUser(getState(), visit);
    if (!own || !isRefusal(error)) throw error;
    // A guest who was removed meanwhile may no longer ask.
    await app.getStore().multiDispatchUpdate({ data: { visit_attendees: [{ id: own.id, status: 'removed' }] } });
  }
}
