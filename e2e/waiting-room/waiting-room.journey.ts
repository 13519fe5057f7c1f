import { createResolvable } from '#/core/utils/promises';
import type { TestSwitches } from '../../practice/test-switches/client';
import { expect, type OpenPhone, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { openWaitingVisit, tapVisit, visitRows, waitingRoom } from '../steps/waiting-room';

async function twoWaiting(platform: TestSwitches, openPhone: OpenPhone) {
  const practice = await platform.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' } },
    visits: {
      ann: { state: 'submitted', patient: 'ann', reason: 'Earache' },
      bob: { state: 'submitted', patient: 'bob', reason: 'Back pain' },
    },
  });
  const page = await openPhone(practice, { as: practice.people.doc });
  const rows = (name?: string) => visitRows(waitingRoom(page), name);
  await expect(rows()).toHaveCount(2);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const states = async () => (await practice.storedVisits()).map(({ state }) => state);
  return { practice, page, rows, states, info: shownPage(page, 'VisitInfoPage') };
}

test('a submitted visit appears by itself, and the provider reads its answers and starts it', async ({
  platform,
  openPhone,
}) => {
  const questions = [
    { name: 'hint', label: 'Take your time', kind: 'message' },
    { name: 'fever', label: 'Fever?', kind: 'boolean' },
    { name: 'travel', label: 'Travel?', kind: 'boolean' },
    { name: 'where', label: 'Where?', kind: 'options' },
    { name: 'more', label: 'Anything else?', kind: 'text' },
    { name: 'pain', label: 'Pain', kind: 'rating' },
  ];
  const practice = await platform.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' }, colleague: { role: 'physician' } },
    visitTypes: { general: { questions } },
  });
  const page = await openPhone(practice, { as: practice.people.doc });
  await expect(waitingRoom(page)).toContainText('Hi Doc,There are no patients in your waiting room.');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  await practice.addVisit({ state: 'submitted', patient: 'bob', provider: 'colleague' });
  const visit = await practice.addVisit({ state: 'submitted', patient: 'ann', provider: 'doc' });
  await platform.writeDocument(visit.health_doc_id, {
    reason: { name: 'reason', response: 'Ohrenschmerzen, 39 °C' },
    description: [
      { name: 'fever', response: 'true' },
      { name: 'travel', response: false },
      { name: 'where', response: ['Left', 'Right'] },
      { name: 'pain', response: 3 },
      { name: 'dropped', label: 'A former question', response: 'Penicillin' },
    ],
  });
  await expect(visitRows(waitingRoom(page))).toHaveText([/Ann Sample/]);

  const info = await openWaitingVisit(page, 'Ann Sample');
  await expect(info).toContainText(
    'What is the reason for your visit?Ohrenschmerzen, 39 °CFever?YesTravel?NoWhere?Left, RightAnything else?No response given',
  );
  await expect(info.getByRole('radio', { name: '3/5' })).toBeChecked();
  await expect(info).toContainText('A former questionPenicillin');
  await expect(info).not.toContainText(/Take your time|Visit Survey/);

  await info.getByRole('button', { name: 'Start Visit' }).dblclick();
  await expect(info).toBeHidden();
  const steps = (await practice.requests()).flatMap(({ path }) => path.match(/\/\d+\/transition\/\w+/) ?? []);
  expect(steps).toEqual([`/${visit.id}/transition/confirm`, `/${visit.id}/transition/initiate`]);
});

test('the visit tapped last opens and starts, however late an earlier one loads', async ({ platform, openPhone }) => {
  const { practice, page, rows, states, info } = await twoWaiting(platform, openPhone);
  const annsAnswers = `**/documents/${practice.visits.ann.health_doc_id}*`;
  const released = createResolvable();
  await page.route(annsAnswers, (route) => released.then(() => route.continue()));

  const asked = page.waitForRequest(annsAnswers);
  await tapVisit(rows('Ann'));
  await asked;
  await tapVisit(rows('Bob'));
  await expect(info).toContainText('Back pain');

  const lastStep = page.waitForResponse((response) => response.url().includes('/visit_types'));
  released.resolve();
  await (await lastStep).finished();
  await info.getByRole('button', { name: 'Start Visit' }).hover();
  await expect(info).not.toContainText(/Ann|Earache/);
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await expect.poll(states).toEqual(['submitted', 'pending']);
});

test('a visit that fails to load says so, never shows the one before, and opens at the next tap', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, page, rows, info } = await twoWaiting(platform, openPhone);
  await expect(await openWaitingVisit(page, 'Ann Sample')).toContainText('Earache');
  await page.getByRole('link', { name: 'Back' }).click();

  provokes(/status of 500/);
  await practice.failNext(`GET /documents/${practice.visits.bob.health_doc_id}`);
  await tapVisit(rows('Bob'));
  await expect(page.getByText('told to fail')).toBeVisible();
  await expect(info).toBeHidden();
  await expect(waitingRoom(page).getByRole('progressbar')).toHaveCount(0);

  await expect(await openWaitingVisit(page, 'Bob Sample')).toContainText('Back pain');
});

test('declining asks first, outlasts a failure, and works from the page and from the row', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, page, rows, states, info } = await twoWaiting(platform, openPhone);
  const answer = (name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click();
  const decline = () => info.getByRole('button', { name: 'Decline Visit' }).click();

  await openWaitingVisit(page, 'Ann Sample');
  await decline();
  await answer('No');
  provokes(/status of 500/);
  await practice.failNext('PUT /transition/cancel');
  await decline();
  await answer('Yes');
  await expect(page.getByText('told to fail')).toBeVisible();
  expect(await states()).toEqual(['submitted', 'submitted']);

  await decline();
  await answer('Yes');
  await expect(rows()).toHaveText([/Bob Sample/]);
  await rows('Bob').getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByRole('alertdialog')).toContainText(/Bob Sample, .* at \d+:\d\d [ap]m/);
  await answer('Yes');
  await expect(waitingRoom(page)).toContainText('There are no patients in your waiting room.');
  expect(await states()).toEqual(['canceled', 'canceled']);
});

test('a visit that its patient cancels while the provider reads it ends in a notice', async ({
  platform,
  openPhone,
}) => {
  const { practice, page, rows } = await twoWaiting(platform, openPhone);
  await openWaitingVisit(page, 'Ann Sample');
  await platform.moveVisit(practice.visits.ann, 'canceled', practice.people.ann);

  const notice = page.getByRole('alertdialog', { name: 'Notice' });
  await expect(notice).toContainText('Visit has ended');
  await notice.getByRole('button').last().click();
  await expect(rows()).toHaveText([/Bob Sample/]);
});

test('a start that is refused or breaks off stays out of the video, and can be taken up again', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, page, rows, states, info } = await twoWaiting(platform, openPhone);
  provokes(/status of (422|500)/);

  await practice.failNext('PUT /transition/confirm', { status: 422, body: { errors: ['preauth-error'] } });
  await rows('Ann').getByRole('button', { name: 'Start' }).click();
  await expect(page.getByText(/^The payment card for/)).toBeVisible();

  await practice.failNext('PUT /transition/initiate');
  await openWaitingVisit(page, 'Ann Sample');
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await expect(page.getByText('told to fail')).toBeVisible();
  expect(await states()).toEqual(['confirmed', 'submitted']);

  await page.getByRole('link', { name: 'Back' }).click();
  await rows('Ann').getByRole('button', { name: 'Start' }).click();
  await expect.poll(states).toEqual(['pending', 'submitted']);
});
