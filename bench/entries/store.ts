import { configureStore, createEntityAdapter, createSlice, Tuple } from '@reduxjs/toolkit';
import { DataStore } from '#/store/data-store';
import { type Figure, median } from '../report';

const STORED = 10_000;
const CHANGED = 1_000;

const users = Array.from({ length: STORED }, (_, index) => ({
  id: index + 1,
  email: `user${index}@example.test`,
  role: index % 10 === 0 ? 'physician' : 'patient',
  first_name: `First ${index}`,
  last_name: `Last ${index}`,
}));

type User = (typeof users)[number];

const changesFor = (round: number): User[] =>
  users.filter(({ id }) => id % (STORED / CHANGED) === 0).map((user) => ({ ...user, first_name: `Round ${round}` }));

function ourStore() {
  const store = new DataStore();
  const update = (records: User[]) => void store.dispatch(store.actions.updateUsers(records));
  update(users);
  return { store, update };
}

function entityAdapterStore() {
  const adapter = createEntityAdapter<User>();
  const slice = createSlice({
    name: 'users',
    initialState: adapter.getInitialState(),
    reducers: { upsertMany: adapter.upsertMany },
  });
  // Without its development checks, as in a release build.
  const store = configureStore({ reducer: { users: slice.reducer }, middleware: () => new Tuple(), devTools: false });
  const update = (records: User[]) => void store.dispatch(slice.actions.upsertMany(records));
  update(structuredClone(users));
  return { update };
}

function time(rounds: number, run: (changes: User[]) => void): number {
  return median(
    Array.from({ length: rounds }, (_, round) => {
      const changes = changesFor(round);
      const start = performance.now();
      run(changes);
      return performance.now() - start;
    }),
  );
}

const timeBurst = (update: (records: User[]) => void) =>
  time(1, (changes) => changes.forEach((user) => update([user])));

async function measureStore(): Promise<Figure[]> {
  const figures: Figure[] = [];
  const ours = ourStore();
  const theirs = entityAdapterStore();
  await ours.store.finalizeDispatch();

  let notices = 0;
  ours.store.subscribe(() => notices++);
  const burst = timeBurst(ours.update);
  await ours.store.finalizeDispatch();
  figures.push({
    name: 'store: 1,000 single updates',
    value: burst,
    baseline: timeBurst(theirs.update),
    unit: 'ms',
    atMost: 1,
  });
  figures.push({ name: 'store: notices for that burst', value: notices, atMost: 1 });

  const before = ours.store.selectors.getAllUsers(ours.store.getState());
  const value = time(15, ours.update);
  figures.push({ name: 'store: one update of 1,000', value, baseline: time(15, theirs.update), unit: 'ms', atMost: 1 });

  const after = ours.store.selectors.getAllUsers(ours.store.getState());
  const replaced = after.filter((user, index) => user !== before[index]).length;
  figures.push({ name: 'store: untouched records that lost their identity', value: replaced - CHANGED, atMost: 0 });
  return figures;
}

Object.assign(globalThis, { measureStore });
