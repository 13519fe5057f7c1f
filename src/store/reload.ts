import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import { SessionEndedError } from '#/core/session-ended-error';
import type { Completion, DataStore, StoreDataPayload, StoreState } from './data-store';
import { type Collection, recordAt } from './toolkit/collection';

interface StoreOwner {
  getStore(): DataStore;
}

/** Call before a wait. The function tells whether the same person is still signed in: if not, write nothing. */
export function watchSession(owner: StoreOwner): () => boolean {
  const store = owner.getStore();
  const signedIn = () => store.selectors.getMasterUserID(store.getState());
  const atStart = signedIn();
  return () => signedIn() === atStart;
}

/** Of each record only the fields that an event tells. */
interface NewsData {
  visits?: Partial<VisitRecord>[];
  users?: Partial<UserRecord>[];
  visit_attendees?: Partial<VisitAttendeeRecord>[];
}

/** The fields that have been told, by record. */
type News = Map<string, object>;

interface RunningRequest {
  /** In milliseconds. */
  startedAt: number;
  /** The visits that a later request has loaded already. */
  overtaken: Set<ID>;
  /** What push events have told since. */
  news: Partial<Record<string, News>>;
}

/** In the order of their start. */
const runningRequests = new WeakMap<DataStore, Set<RunningRequest>>();

/**
 * Lets what a push event has told stand against the answers of requests that were under way as it came: they may have
 * been put together before. Enough by itself for what the store doesn't hold, or knows already.
 */
export function noteNews(owner: StoreOwner, event: { receivedAt: number }, data: NewsData): void {
  for (const { startedAt, news } of runningRequests.get(owner.getStore()) ?? []) {
    if (startedAt > event.receivedAt) continue;
    for (const [collection, records = []] of Object.entries(data)) {
      const told = (news[collection] ??= new Map());
      // A guest's quick visit has none until they are let in.
      for (const { id, ...fields } of records) if (id) told.set(String(id), { ...told.get(String(id)), ...fields });
    }
  }
}

/** Stores what a push event has told, and lets it stand. */
export function storeNews(owner: StoreOwner, event: { receivedAt: number }, data: NewsData): Completion {
  noteNews(owner, event, data);
  return owner.getStore().multiDispatchUpdate({ data });
}

/**
 * The loaded records, with what changed in the store during the request left as it is now. News stand also where no
 * change is to be seen: the record may have come meanwhile, or be back at what it was.
 */
function keepNewerFields<Item extends { id?: ID }>(
  loaded: Item[] = [],
  before: Collection<Item>,
  now: Collection<Item>,
  news?: News,
  overtaken?: Set<ID>,
) {
  return loaded.map((record) => {
    const [old, current] = [recordAt(before, record.id), recordAt(now, record.id)];
    if (record.id && overtaken?.has(record.id)) return { ...record, ...current };
    const told = news?.get(String(record.id)) ?? {};
    const merged = { ...record, ...told };
    for (const name in current) {
      if (name in told || (old && current[name] !== old[name])) merged[name] = current[name];
    }
    return merged;
  });
}

function withNewerChanges(
  data: StoreDataPayload,
  { data: before }: StoreState,
  { data: now }: StoreState,
  { overtaken, news }: RunningRequest,
) {
  return {
    ...data,
    visits: keepNewerFields(data.visits, before.visits, now.visits, news.visits, overtaken),
    users: keepNewerFields(data.users, before.users, now.users, news.users),
    addresses: keepNewerFields(data.addresses, before.addresses, now.addresses),
    practices: keepNewerFields(data.practices, before.practices, now.practices),
    channels: keepNewerFields(data.channels, before.channels, now.channels),
    visit_attendees: keepNewerFields(
      data.visit_attendees,
      before.visit_attendees,
      now.visit_attendees,
      news.visit_attendees,
    ),
  };
}

/** Runs the request, and tells of the visits in its answer those that began earlier. */
async function runInOrder<Answer extends StoreDataPayload>(
  store: DataStore,
  own: RunningRequest,
  request: () => Promise<Answer>,
): Promise<Answer> {
  const running = runningRequests.get(store) ?? new Set();
  runningRequests.set(store, running.add(own));
  try {
    const answer = await request();
    for (const earlier of running) {
      if (earlier === own) break;
      for (const { id } of answer.visits ?? []) earlier.overtaken.add(id);
    }
    return answer;
  } finally {
    running.delete(own);
  }
}

/**
 * Puts a request's answer into the store without undoing what changed meanwhile, and gives the answer. After a sign-out
 * it fails with a `SessionEndedError`, or what was to follow would be done in the next person's name.
 */
export async function reload<Answer extends StoreDataPayload>(
  owner: StoreOwner,
  request: () => Promise<Answer>,
): Promise<Answer> {
  const store = owner.getStore();
  const before = store.getState();
  const isSameSession = watchSession(owner);
  const own: RunningRequest = { startedAt: Date.now(), overtaken: new Set(), news: {} };
  const answer = await runInOrder(store, own, request);
  if (!isSameSession()) throw new SessionEndedError();
  await store.multiDispatchUpdate({ data: withNewerChanges(answer, before, store.getState(), own) });
  return answer;
}
