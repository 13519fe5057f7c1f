import { expect, test } from '../harness/journey';
import { requestVisitNow } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { answer, endCall, expectCall, hearsSomebody, joinCall, pressControl } from '../steps/video-visit';
import { openVisitHistory, openWaitingVisit, visitRows, waitingRoom } from '../steps/waiting-room';
import { watchDevices } from './devices';
import { expectDevicesReleased, PEOPLE } from './visit-setting';

test('a patient asks for a visit, the provider takes it, and they hold it over video', async ({
  platform,
  openPhone,
}) => {
  test.slow();
  const practice = await platform.makePractice({ people: { ann: PEOPLE.ann, doc: PEOPLE.doc } });
  const { ann, doc } = practice.people;
  const provider = await openPhone(practice, { as: doc, prepare: watchDevices() });
  await expect(waitingRoom(provider)).toBeVisible();
  const patient = await openPhone(practice, { as: ann, prepare: watchDevices() });

  await requestVisitNow(patient, { reason: 'A cough that will not go' });
  await answer(patient, 'Your visit has been submitted', 'Okay');

  const info = await openWaitingVisit(provider, 'Ann Archer');
  await expect(info).toContainText('A cough that will not go');
  await info.getByRole('button', { name: 'Start Visit' }).click();
  await joinCall(patient);
  await expectCall(patient, provider);

  for (const [speaker, listener] of [
    [patient, provider],
    [provider, patient],
  ] as const) {
    await pressControl(speaker, 'Disable Microphone');
    await expect.poll(() => hearsSomebody(listener)).toBe(false);
    await pressControl(speaker, 'Enable Microphone');
    await expect.poll(() => hearsSomebody(listener)).toBe(true);
  }

  await endCall(provider);
  await expect(shownPage(provider, 'VisitSummaryPage')).toContainText('Ann Archer');
  const survey = shownPage(patient, 'VisitSurveyPage');
  await expect(survey).toBeVisible();
  await expectDevicesReleased(patient, provider);
  for (const stars of await survey.getByRole('radio', { name: '5/5' }).all()) await stars.click();
  await survey.getByRole('button', { name: 'Done' }).click();
  await expect(survey).toBeHidden();

  await expect(visitRows(await openVisitHistory(patient))).toHaveCount(1);
  await expect(visitRows(await openVisitHistory(provider), 'Ann Archer')).toHaveCount(1);
  const [visit] = await practice.storedVisits();
  expect(visit).toMatchObject({ state: 'completed', extras: { visit_survey: expect.any(Array) } });
  const reporters = (await practice.requests()).filter(({ path }) => path.endsWith('/connect'));
  expect(new Set(reporters.map(({ userID }) => userID))).toEqual(new Set([ann.id, doc.id]));
});
