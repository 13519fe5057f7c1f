import { createResolvable } from '#/core/utils/promises';
import { expect, test } from '../harness/journey';
import { answer } from '../steps/video-visit';
import { visitRows, waitingRoom } from '../steps/waiting-room';

const people = {
  ivy: { role: 'physician', first_name: 'Ivy', last_name: 'North' },
  max: { role: 'physician', first_name: 'Max', last_name: 'South' },
  gil: {},
  hal: {},
} as const;

test('a patient who was handed to a colleague leaves the list, and nobody cancels their visit unawares', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people,
    visits: {
      gil: { state: 'submitted', patient: 'gil', provider: 'ivy' },
      hal: { state: 'submitted', patient: 'hal', provider: 'ivy' },
    },
  });
  const { ivy, max, gil, hal } = practice.people;
  const page = await openPhone(practice, { as: ivy });
  const rows = visitRows(waitingRoom(page));
  const cancel = ({ fullName }: { fullName: string }) =>
    rows.filter({ hasText: fullName }).getByRole('button', { name: 'Cancel' }).click();
  await expect(rows).toHaveCount(2);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  const released = createResolvable();
  await page.route(/\/visits\?/, (route) => released.then(() => route.continue()));
  const asked = page.waitForRequest(/\/visits\?/);
  const answered = await page.request.put(
    `/api/v2/visits/${practice.visits.gil.id}/reassign_visit_preferred_physician`,
    { headers: { 'Secure-Authentication-Token': ivy.token }, data: { preferred_physician_id: max.id } },
  );
  expect(answered.ok()).toBe(true);
  await asked;
  await cancel(gil);
  await answer(page, `(${max.fullName})`, 'No');
  await cancel(hal);
  await expect(page.getByRole('alertdialog')).not.toContainText('(');
  await answer(page, hal.fullName, 'No');
  released.resolve();
  await expect(rows).toHaveText([/Hal Sample/]);
});

test('who waits for anybody is on the list of all providers until one of them takes the visit', async ({
  platform,
  openPhone,
}) => {
  const forAnybody = { state: 'submitted', provider: 'ivy', prefers_first_available: true } as const;
  const practice = await platform.makePractice({
    people,
    visits: { gil: { ...forAnybody, patient: 'gil' }, hal: { ...forAnybody, patient: 'hal' } },
  });
  const { ivy, max, gil, hal } = practice.people;
  const page = await openPhone(practice, { as: max });
  const rows = visitRows(waitingRoom(page));
  await expect(rows).toHaveCount(2);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await platform.moveVisit(practice.visits.gil, 'confirmed', ivy);
  await expect(rows).toHaveText([/Hal Sample/]);
  await platform.moveVisit(practice.visits.gil, 'submitted', ivy);
  await expect(rows).toHaveCount(2);

  await rows.filter({ hasText: hal.fullName }).getByRole('button', { name: 'Cancel' }).click();
  await answer(page, hal.fullName, 'Yes');
  await expect(rows).toHaveCount(1);
  await rows.filter({ hasText: gil.fullName }).getByRole('button', { name: 'Start' }).click();
  const visits = async () =>
    (await practice.storedVisits()).map(({ state, preferred_physician_id: providerID }) => [state, providerID]);
  await expect.poll(visits).toEqual([
    ['pending', max.id],
    ['canceled', ivy.id],
  ]);
});
