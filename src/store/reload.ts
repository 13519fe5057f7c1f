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
function keepNewerFields<Item extends { id: ID }>(
  loaded: Item[] = [],
  before: Collection<Item>,
  now: Collection<Item>,
) {
  return loaded.map((record) => {
    const [old, current] = [recordAt(before, record.id), recordAt(now, record.id)];
    const merged = { ...record };
    if (old && current) for (const name in current) if (current[name] !== old[name]) merged[name] = current[name];
    return merged;
  });
}

function withNewerChanges(data: StoreDataPayload, { data: before }: StoreState, { data: now }: StoreState) {
  return {
    ...data,
    visits: keepNewerFields(data.visits, before.visits, now.visits),
    users: keepNewerFields(data.users, before.users, now.users),
  };
}

/**
 * Puts a request's answer into the store without undoing what changed meanwhile, and gives the answer.
 * After a sign-out it writes and gives nothing.
 */
export async function reload<Answer extends StoreDataPayload>(
  owner: StoreOwner,
  request: () => Promise<Answer>,
): Promise<Answer | undefined> {
  const store = owner.getStore();
  const before = store.getState();
  const isSameSession = watchSession(owner);
  const answer = await request().catch((error: unknown) => {
    if (error instanceof SessionEndedError) return undefined;
    throw error;
  });
  if (!answer || !isSameSession()) return undefined;
  await store.multiDispatchUpdate({ data: withNewerChanges(answer, before, store.getState()) });
  return answer;
}
