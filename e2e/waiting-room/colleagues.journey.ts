import type { Page } from '@playwright/test';
import { createResolvable } from '#/core/utils/promises';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST, holdAnswer, holdRequest } from '../steps/faults';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import { answer, endCall, videoPage } from '../steps/video-visit';
import { openWaitingVisit, visitRows, waitingRoom } from '../steps/waiting-room';

const people = {
  ivy: { role: 'physician', first_name: 'Ivy', last_name: 'North' },
  max: { role: 'physician', first_name: 'Max', last_name: 'South' },
  gil: {},
  hal: {},
} as const;

async function handOver(page: Page, visit: { id: number }, from: { token: string }, to: { id: number }): Promise<void> {
  const answered = await page.request.put(`/api/v2/visits/${visit.id}/reassign_visit_preferred_physician`, {
    headers: { 'Secure-Authentication-Token': from.token },
    data: { preferred_physician_id: to.id },
  });
  expect(answered.ok()).toBe(true);
}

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
  await handOver(page, practice.visits.gil, ivy, max);
  await asked;
  await cancel(gil);
  await answer(page, `(${max.fullName})`, 'No');
  await cancel(hal);
  await expect(page.getByRole('alertdialog')).not.toContainText('(');
  await answer(page, hal.fullName, 'No');
  released.resolve();
  await expect(rows).toHaveText([/Hal Sample/]);
});

test("after a call the provider's own next patient is announced, not one who was handed to a colleague", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { ...people, ida: {} },
    visits: {
      ida: { state: 'submitted', patient: 'ida', provider: 'max' },
      gil: { state: 'submitted', patient: 'gil', provider: 'max' },
      hal: { state: 'submitted', patient: 'hal', provider: 'max' },
    },
  });
  const { ivy, max, gil, hal, ida } = practice.people;
  const page = await openPhone(practice, { as: max, permissions: ['camera', 'microphone'] });
  const rows = visitRows(waitingRoom(page));
  await expect(rows).toHaveCount(3);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await rows.filter({ hasText: ida.fullName }).getByRole('button', { name: 'Start' }).click();
  await expect(videoPage(page)).toBeVisible();
  await platform.moveVisit(practice.visits.ida, 'active', ida);
  await handOver(page, practice.visits.gil, max, ivy);

  await endCall(page);
  await shownPage(page, 'VisitSummaryPage').getByRole('button', { name: 'Return to Waiting Room' }).click();
  const next = shownPage(page, 'PatientNextPage');
  await expect(next).toContainText(hal.fullName);
  await expect(next).not.toContainText(gil.fullName);
  const held = await holdRequest(page, 'transition/initiate');
  await next.getByRole('button', { name: 'Start Next Visit' }).click();
  const release = await held();
  // By then a push event has told that the patient no longer waits.
  await page.waitForTimeout(500);
  await expect(next).toContainText(hal.fullName);
  await release();
  await expect(videoPage(page)).toBeVisible();
  await expect
    .poll(async () => (await practice.storedVisits()).map(({ state }) => state))
    .toEqual(['completed', 'submitted', 'pending']);
});

test('a start that comes after the patient was handed over names the colleague who has them', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    people,
    visits: { gil: { state: 'submitted', patient: 'gil', provider: 'ivy' } },
  });
  const { ivy, max, gil } = practice.people;
  const page = await openPhone(practice, { as: ivy });
  const info = await openWaitingVisit(page, gil.fullName);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const told = page.waitForResponse(/visit_type_memberships/);
  await handOver(page, practice.visits.gil, ivy, max);
  await told;
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await expect(newestToast(page)).toHaveText(/^Gil Sample, .*: Max South has taken over this patient\.$/);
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

for (const [way, provider] of [
  ['takes', 'ivy'],
  ['is given', 'max'],
] as const) {
  test(`a patient whom a colleague ${way} while the list with them is under way is not on it`, async ({
    platform,
    openPhone,
  }) => {
    const practice = await platform.makePractice({
      people,
      visits: { gil: { state: 'submitted', patient: 'gil', provider, prefers_first_available: true } },
    });
    const { ivy, max } = practice.people;
    const { gil } = practice.visits;
    const lists: Awaited<ReturnType<typeof holdAnswer>>[] = [];
    const page = await openPhone(practice, {
      as: max,
      prepare: async (phone) => {
        for (let count = 0; count < 2; count++) lists.unshift(await holdAnswer(phone, /status=waiting/));
      },
    });
    // The waiting room's own, and that of the catching up, which would put it right.
    const [handOn] = await Promise.all(lists.map((held) => held()));
    await (way === 'takes' ? platform.moveVisit(gil, 'confirmed', ivy) : handOver(page, gil, max, ivy));
    await page.waitForTimeout(500);
    await handOn?.();
    await expect(waitingRoom(page)).toContainText('There are no patients in your waiting room.');
  });
}
