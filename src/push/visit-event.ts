import { isRefusal } from '#/api/api-error';
import { isSameID } from '#/core/domain/ids';
import { isPatientUser, isProviderUser } from '#/core/domain/roles';
import { isColleaguesVisit, isVisitImpending, isVisitPaid, isVisitScheduled } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import type { DataStore } from '#/store/data-store';
import { reload, storeNews, watchSession } from '#/store/reload';
import { type Payload, presentFields } from './payload';
import type { PushApplication } from './push-application';

const IMPENDING_ALERT_DELAY_MS = 20_000;

/** A component has them, too. */
export type Services = Pick<PushApplication, 'getStore' | 'getAPI'>;

/** A visit that the store holds in full; a guest's quick visit has no id until they are let in. */
export function getHeldVisit(app: PushApplication, key: ID | null | undefined): VisitRecord | undefined {
  const store = app.getStore();
  const visit = store.selectors.getVisit(store.getState(), key);
  return visit?.id ? visit : undefined;
}

/** Nothing for a visit that the server refuses. Any other failure is the caller's, who may try again. */
export async function fetchVisit(
  app: Services,
  visitID: ID | undefined,
  { key = visitID, glance }: { key?: ID; glance?: boolean } = {},
) {
  try {
    return (await reload(app, () => app.getAPI().ombrixAPI.getVisit({ visitID, glance }))).visit;
  } catch (error) {
    console.warn(`Attempted to load visit ${key} and failed!`);
    if (isRefusal(error)) return undefined;
    throw error;
  }
}

const withoutListed = (visits: readonly VisitRecord[], listed: readonly VisitRecord[]) =>
  visits.filter(({ id }) => !listed.some((visit) => isSameID(visit.id, id)));

const PARALLEL_REQUESTS = 6;
/** A visit that is asked for singly costs several requests, a list of full records one. */
const FEW = 1;
/** Others stand in those lists, too. */
const ROOM_FOR_OTHERS = 100;

/** Loads the visits that wait, run or have ended lately, until all of the given ones were among them. Gives the rest. */
async function findInLists(app: Services, visits: VisitRecord[]): Promise<VisitRecord[]> {
  let rest = visits;
  for (const status of ['waiting', 'recent']) {
    if (rest.length === 0) break;
    const limit = rest.length + ROOM_FOR_OTHERS;
    const load = () => app.getAPI().ombrixAPI.getVisitsByStatus({ status, limit });
    const answer = await reload(app, load).catch((error: unknown) => {
      if (!isRefusal(error)) throw error;
    });
    rest = withoutListed(rest, answer?.visits ?? []);
  }
  return rest;
}

/** Asks for the visits that a newly loaded list lacks: they have gone elsewhere, or are over. */
export async function fetchUnlisted(
  app: Services,
  visits: readonly VisitRecord[],
  listed: readonly VisitRecord[],
): Promise<void> {
  const isSameSession = watchSession(app);
  let unlisted = withoutListed(visits, listed);
  if (unlisted.length > FEW) unlisted = await findInLists(app, unlisted);
  while (unlisted.length > 0 && isSameSession()) {
    await Promise.all(unlisted.splice(0, PARALLEL_REQUESTS).map(({ id }) => fetchVisit(app, id)));
  }
}

function isPatientSignedIn(app: PushApplication): boolean {
  const store = app.getStore();
  return isPatientUser(store.selectors.getCurrentUser(store.getState()));
}

function announceCancellation(app: PushApplication, visit: VisitRecord, initiatorID: ID | null | undefined): void {
  const { selectors, getState } = app.getStore();
  const state = getState();
  const isCurrent = selectors.getCurrentVisitID(state) === visit.id;
  const isShown = isCurrent && app.isSideBarOpen();
  if (isShown) app.toggleSideBar(false);
  // The call's page says so itself, once it has closed.
  const isInCall = isCurrent && app.getNavigationService().getCurrentPage() === 'VideoChatPage';
  if (isInCall || isPatientSignedIn(app)) return;

  const locale = app.getLocale() ?? DEFAULT_LOCALE;
  const user = selectors.getCurrentUser(state);
  const isColleagues = isProviderUser(user) && isColleaguesVisit(visit, user?.id);
  if (!isColleagues && selectors.isUserAPatient(state, initiatorID)) {
    const full_name = selectors.getUser(state, initiatorID)?.full_name ?? '';
    app.pushToast({ type: 'error', message: langTerm(locale, 'patient_has_canceled_visit', { full_name }) });
  } else if (isShown && initiatorID !== selectors.getMasterUserID(state)) {
    app.pushToast({ type: 'warning', message: langTerm(locale, 'appointment_was_canceled') });
  }
}

async function alertIfStillImpending(app: PushApplication, visitID: ID): Promise<void> {
  // A page change closes every modal.
  await app.getNavigationService().getCurrentRoute()?.finalizePromise;
  const visit = getHeldVisit(app, visitID);
  if (!visit || !isVisitImpending(visit)) return;
  const { selectors, getState } = app.getStore();
  app.emit('visitImpending', { visit, user: selectors.getProvider(getState(), visit.preferred_physician_id) });
}

/** The state of each visit that was told of last: an event and the catching up may both bring the same news. */
const toldStates = new WeakMap<DataStore, Map<ID, VisitRecord['state']>>();

export function forgetToldStates(app: PushApplication): void {
  toldStates.delete(app.getStore());
}

/** Tells the user, once, what the new state of a visit means for them. */
export function announceVisitState(app: PushApplication, visit: VisitRecord, initiatorID?: ID | null): void {
  const store = app.getStore();
  const told = toldStates.get(store) ?? new Map();
  toldStates.set(store, told);
  if (told.get(visit.id) === visit.state) return;
  told.set(visit.id, visit.state);

  const isPatient = isPatientSignedIn(app);
  if (visit.state === 'canceled') announceCancellation(app, visit, initiatorID);
  if (visit.state === 'pending') {
    const targetType = isPatient ? 'patient' : 'provider';
    app.triggerAnalyticsEvent({ action: 'ready', actionTarget: 'notification', targetType });
  }
  if (visit.state === 'impending' && isPatient) {
    setTimeout(() => void alertIfStillImpending(app, visit.id).catch(() => {}), IMPENDING_ALERT_DELAY_MS);
  }
}

/** Brings the visit that an event names up to date, from the event itself or, if it isn't held, from the server. */
export async function loadVisit(app: PushApplication, payload: Payload): Promise<VisitRecord | undefined> {
  const visitID = payload.id('visit_id');
  const key = payload.id('obfuscated_id') ?? visitID;
  const state = payload.text('to_state');
  if (key === undefined) return undefined;

  const known = getHeldVisit(app, key);
  const patientID = payload.id('patient_id');
  // Another phone of the family may have given the request to somebody else before it was sent.
  const isPassedOn = patientID && known?.patient_id && !isSameID(known.patient_id, patientID);
  const held = isPassedOn ? undefined : known;
  // No event tells for which hour a visit was booked. Asked for first, or it would stand at its former one.
  if (held && isVisitScheduled(state) && !isVisitScheduled(held)) await fetchVisit(app, held.id, { glance: true });
  // Also for a state that this device has noted by itself: the event adds who took the step.
  if (held && state) {
    const platforms = payload.fields.platforms ?? undefined;
    const canceled_by = state === 'canceled' ? payload.id('initiator_id') : undefined;
    const visits = [{ id: held.id, state, ...presentFields({ platforms, canceled_by }) }];
    await storeNews(app, payload, { visits });
  }

  // No event tells what was charged.
  const isComplete = held && (held.copay || !isVisitPaid(state));
  const fetched = isComplete ? undefined : await fetchVisit(app, held?.id ?? visitID, { key });
  const visit = fetched ?? getHeldVisit(app, held?.id);
  // Nobody misses a visit that they never saw.
  const isNews = held || state !== 'canceled';
  if (visit && state && isNews) announceVisitState(app, { ...visit, state }, payload.id('initiator_id'));
  return visit;
}
