import { createStandInApplication } from '#/testing/stand-in-application';
import { reload, storeNews } from './reload';

test.each([
  ['held before', true],
  ['new', false],
])(
  'of two answers about a visit that is %s, the one asked for later counts, and what changed since',
  async (_which, isHeld) => {
    const { store } = createStandInApplication();
    const write = (state: string) => store.multiDispatchUpdate({ data: { visits: [{ id: 7, state }] } });
    const ask = (state: string, delay: number) =>
      reload({ getStore: () => store }, async () => {
        await new Promise((resolve) => setTimeout(resolve, delay));
        return { visits: [{ id: 7, state }] };
      });
    if (isHeld) await write('submitted');
    const slowAnswer = ask('submitted', 50);
    await ask('confirmed', 0);
    await write('pending');
    await slowAnswer;
    expect(store.selectors.getVisit(store.getState(), 7)?.state).toBe('pending');
  },
);

test.each([
  ['has come', undefined],
  ['was called, given back and called again', 'pending'],
])(
  'what an event tells of a visit that %s during a request stands, and the answer brings the rest',
  async (_, atStart) => {
    const { store } = createStandInApplication();
    const owner = { getStore: () => store };
    const write = (state: string) => store.multiDispatchUpdate({ data: { visits: [{ id: 7, state }] } });
    if (atStart) await write(atStart);
    await reload(owner, async () => {
      await write('submitted');
      await storeNews(owner, { receivedAt: Date.now() }, { visits: [{ id: 7, state: 'pending' }] });
      return { visits: [{ id: 7, state: 'submitted', scheduled_at: '2030-01-01T10:00:00Z' }] };
    });
    expect(store.selectors.getVisit(store.getState(), 7)).toEqual({
      id: 7,
      state: 'pending',
      scheduled_at: '2030-01-01T10:00:00Z',
    });
  },
);

test('an event that had to wait gives way to the answer of a request that was sent after it had come', async () => {
  const { store } = createStandInApplication();
  const owner = { getStore: () => store };
  const receivedAt = Date.now() - 1000;
  await store.multiDispatchUpdate({ data: { visits: [{ id: 7, state: 'pending' }] } });
  await reload(owner, async () => {
    await storeNews(owner, { receivedAt }, { visits: [{ id: 7, state: 'pending' }] });
    return { visits: [{ id: 7, state: 'completed' }] };
  });
  expect(store.selectors.getVisit(store.getState(), 7)?.state).toBe('completed');
});

test('a switch that is pressed during a load stays as it was pressed', async () => {
  const { store } = createStandInApplication();
  const write = (is_active: boolean) => store.multiDispatchUpdate({ data: { channels: [{ id: 1, is_active }] } });
  await write(false);
  await reload({ getStore: () => store }, async () => {
    await write(true);
    return { channels: [{ id: 1, is_active: false }] };
  });
  expect(store.selectors.getAllChannels(store.getState())).toEqual([{ id: 1, is_active: true }]);
});
