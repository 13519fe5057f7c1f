import type { VisitSurvey } from '#/core/records/practice';
import type { TestSwitches } from '../../practice/test-switches/client';
import { expect, type OpenPhone, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';
import { videoPage } from '../steps/video-visit';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';

const SURVEY: VisitSurvey = {
  id: 6,
  message: '<p>Thank you.</p>',
  social: true,
  questions: [
    { name: 'care', label: 'The care', kind: 'rating', required: true },
    { name: 'q.2', label: 'The video', kind: 'rating', required: false },
    { name: 'more', label: 'Anything else?', kind: 'string', required: false },
  ],
};

async function endVisit(platform: TestSwitches, openPhone: OpenPhone, visit_survey: VisitSurvey | null) {
  const practice = await platform.makePractice({
    details: { visit_survey },
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { running: { state: 'active' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann, permissions: ['camera', 'microphone'] });
  await expect(videoPage(page)).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  await platform.moveVisit(practice.visits.running, 'completed', practice.people.doc);
  const savedAnswers = async () => (await practice.storedVisits())[0]?.extras.visit_survey;
  return { practice, page, savedAnswers, survey: shownPage(page, 'VisitSurveyPage') };
}

test('the answers to the survey outlast a failed save and show in the history', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { practice, page, survey, savedAnswers } = await endVisit(platform, openPhone, SURVEY);
  const stars = (name: string, count: number) =>
    survey.getByRole('radiogroup', { name }).getByRole('radio', { name: `${count}/5` });
  const done = survey.getByRole('button', { name: 'Done' });
  const share = survey.getByRole('button', { name: /Twitter|Facebook|Email/ });

  await done.click();
  await expect(page.getByText('Value required for The care')).toBeVisible();
  await stars('The care', 5).press('Space');
  await expect(stars('The care', 5)).toBeChecked();
  await expect(share).toHaveCount(0);
  await stars('The video', 3).click();
  await expect(share).toHaveCount(3);
  const opened = await page.evaluateHandle(() => {
    const addresses: string[] = [];
    window.open = (address) => {
      addresses.push(decodeURIComponent(String(address)));
      return window;
    };
    return addresses;
  });
  for (const button of await share.all()) await button.click();
  await expect
    .poll(() => opened.jsonValue())
    .toEqual([
      expect.stringMatching(/^https:\/\/twitter.com\/intent\/tweet\?text=I just had a great .*&url=http.*\/about$/),
      expect.stringMatching(/^https:\/\/www.facebook.com\/sharer\/sharer.php\?u=http.*\/about&quote=I just had/),
      expect.stringMatching(/^mailto:\?subject=&body=I just had .*\/about$/),
    ]);
  await survey.getByLabel('Anything else?').fill('Quick & kind');

  provokes(/status of 500/);
  await practice.failNext('POST /rate');
  await done.click();
  await expect(page.getByText('told to fail')).toBeVisible();
  await done.click();
  await expect(survey).toBeHidden();
  expect(await savedAnswers()).toEqual([
    { name: 'care', label: 'The care', kind: 'rating', response: 5 },
    { name: 'q.2', label: 'The video', kind: 'rating', response: 3 },
    { name: 'more', label: 'Anything else?', kind: 'string', response: 'Quick & kind' },
  ]);

  await tapVisit(visitRows(await openVisitHistory(page)));
  const info = shownPage(page, 'VisitInfoPage');
  await expect(info).toContainText('Quick & kind');
  await expect(info.getByRole('radiogroup', { name: 'The video' }).getByRole('radio', { name: '3/5' })).toBeChecked();
});

test('a survey left empty sends nothing', async ({ platform, openPhone }) => {
  const optional = { ...SURVEY, questions: SURVEY.questions?.slice(1) };
  const { page, survey, savedAnswers } = await endVisit(platform, openPhone, optional);
  await survey.getByRole('button', { name: 'Done' }).click();
  await expect(page.getByRole('button', { name: 'Menu', exact: true })).toBeVisible();
  expect(await savedAnswers()).toBeUndefined();
});

test('without a survey the patient goes straight home', async ({ platform, openPhone }) => {
  const { page } = await endVisit(platform, openPhone, null);
  await expect(shownPage(page, 'UpcomingVisitPage').or(shownPage(page, 'ChoosePatientPage'))).toBeVisible();
});
