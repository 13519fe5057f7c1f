import { expect, test } from '../harness/journey';
import { upcomingVisit } from '../steps/appointments';
import { FAILED_REQUEST, UNREACHABLE } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { moveAppointment, soonAt } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import { answer, dialog, endCall } from '../steps/video-visit';

test('a patient who is in the app when the appointment falls due is asked to start it', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann, prepare: (phone) => phone.clock.install() });
  await expect(upcomingVisit(page, 'Edit')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  await platform.moveVisit(practice.visits.booked, 'impending');
  await expect(upcomingVisit(page, 'Start')).toBeVisible();
  await page.clock.fastForward(20_000);
  await page.getByRole('alertdialog', { name: 'Visit is starting' }).getByRole('button', { name: 'Start' }).click();
  await expect.poll(() => practice.storedVisits()).toMatchObject([{ state: 'submitted' }]);
});

test('a start that fails without a network can be pressed again, also away from home', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann, prepare: (phone) => phone.clock.install() });
  await expect(upcomingVisit(page, 'Edit')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await platform.moveVisit(practice.visits.booked, 'impending');
  await expect(upcomingVisit(page, 'Start')).toBeVisible();
  await chooseFromMenu(page, 'SettingsPage');
  await page.clock.fastForward(20_000);
  await expect(dialog(page, 'Visit is starting')).toBeVisible();

  await page.context().setOffline(true);
  await answer(page, 'Visit is starting', 'Start');
  await expect(newestToast(page)).toContainText(UNREACHABLE);
  await page.context().setOffline(false);
  await answer(page, 'Visit is starting', 'Start');
  await expect.poll(() => practice.storedVisits()).toMatchObject([{ state: 'submitted' }]);
});

test('what has been started on one phone is no longer offered on another', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { due: { state: 'impending' } },
  });
  const { ann } = practice.people;
  const [first, second] = [await openPhone(practice, { as: ann }), await openPhone(practice, { as: ann })];
  await expect(dialog(second, 'Visit is starting')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(2);
  await answer(first, 'Visit is starting', 'Start');
  await expect(shownPage(first, 'VideoChatPage')).toBeVisible();
  await expect(dialog(second, 'Visit is starting')).toHaveCount(0);
});

test("a child's appointment that falls due during a call is offered after it", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, kid: { guarantor: 'ann' }, doc: { role: 'physician' } },
    visits: { call: { state: 'active', patient: 'ann' }, booked: { state: 'scheduled', patient: 'kid' } },
  });
  const page = await openPhone(practice, {
    as: practice.people.ann,
    inCall: practice.visits.call,
    prepare: (phone) => phone.clock.install(),
  });
  await expect(page.getByTestId('publisherVideo')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.people.kid.channel)).toBe(1);

  await platform.moveVisit(practice.visits.booked, 'impending');
  // Nothing on this page shows that the news has come, so the prompt's time passes more than once.
  for (let round = 0; round < 3; round++) {
    await page.waitForTimeout(400);
    await page.clock.fastForward(20_000);
  }
  await expect(dialog(page, 'Visit is starting')).toHaveCount(0);

  await endCall(page);
  await shownPage(page, 'VisitSurveyPage').getByRole('button', { name: 'Done' }).click();
  await answer(page, 'Visit is starting', 'Start');
  await expect.poll(() => practice.storedVisits()).toMatchObject([{ state: 'completed' }, { state: 'submitted' }]);
});

for (const [button, change, told] of [
  ['Start', 'canceled', 'has just been canceled'],
  ['Start', 'completed', 'Visit has ended'],
  ['Start', 'moved', 'has been moved meanwhile'],
  ['Confirm', 'canceled', 'has just been canceled'],
] as const) {
  test(`whoever presses "${button}" for an appointment that was ${change} under the prompt reads so`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST);
    const practice = await platform.makePractice({
      people: { ann: {}, doc: { role: 'physician' } },
      visits: {
        due: button === 'Start' ? { state: 'impending' } : { state: 'scheduled', needs_patient_confirmation: true },
      },
    });
    const { doc, ann } = practice.people;
    const page = await openPhone(practice, { as: ann });
    const prompt = button === 'Start' ? 'Visit is starting' : 'Confirm Visit';
    await expect(dialog(page, prompt)).toBeVisible();
    await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
    if (change === 'moved') await moveAppointment(page, doc, practice.visits.due, soonAt(12));
    else await platform.moveVisit(practice.visits.due, change, doc);
    await expect(upcomingVisit(page, button)).toHaveCount(0);
    await answer(page, prompt, button);
    await expect(newestToast(page)).toContainText(told);
  });
}
