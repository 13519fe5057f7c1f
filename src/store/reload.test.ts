import { createStandInApplication } from '#/testing/stand-in-application';
import { reload } from './reload';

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
