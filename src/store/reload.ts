import type { ID } from '#/core/records/id';
import { SessionEndedError } from '#/core/session-ended-error';
import type { DataStore, StoreDataPayload, StoreState } from './data-store';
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

/** The loaded records, with the fields that changed in the store during the request left as they are now. */
function keepNewerFields<Item extends { id?: ID }>(
  loaded: Item[] = [],
  before: Collection<Item>,
  now: Collection<Item>,
  overtaken?: Set<ID>,
) {
  return loaded.map((record) => {
    const [old, current] = [recordAt(before, record.id), recordAt(now, record.id)];
    if (record.id && overtaken?.has(record.id)) return { ...record, ...current };
    const merged = { ...record };
    if (old && current) for (const name in current) if (current[name] !== old[name]) merged[name] = current[name];
    return merged;
  });
}

function withNewerChanges(
  data: StoreDataPayload,
  { data: before }: StoreState,
  { data: now }: StoreState,
  overtaken: Set<ID>,
) {
  return {
    ...data,
    visits: keepNewerFields(data.visits, before.visits, now.visits, overtaken),
    users: keepNewerFields(data.users, before.users, now.users),
    addresses: keepNewerFields(data.addresses, before.addresses, now.addresses),
    practices: keepNewerFields(data.practices, before.practices, now.practices),
    channels: keepNewerFields(data.channels, before.channels, now.channels),
  };
}

/** For each request under way, in the order of their start, the visits that a later one has loaded already. */
const runningRequests = new WeakMap<DataStore, Set<Set<ID>>>();

/** Runs the request, and tells of the visits in its answer those that began earlier. */
async function runInOrder<Answer extends StoreDataPayload>(
  store: DataStore,
  overtaken: Set<ID>,
  request: () => Promise<Answer>,
): Promise<Answer> {
  const running = runningRequests.get(store) ?? new Set();
  runningRequests.set(store, running.add(overtaken));
  try {
    const answer = await request();
    for (const earlier of running) {
      if (earlier === overtaken) break;
      for (const { id } of answer.visits ?? []) earlier.add(id);
    }
    return answer;
  } finally {
    running.delete(overtaken);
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
  const overtaken = new Set<ID>();
  const answer = await runInOrder(store, overtaken, request);
  if (!isSameSession()) throw new SessionEndedError();
  await store.multiDispatchUpdate({ data: withNewerChanges(answer, before, store.getState(), overtaken) });
  return answer;
}
