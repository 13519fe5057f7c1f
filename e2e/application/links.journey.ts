import { addressOf, expect, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';

const UPCOMING_VISITS = 'flow=patientHome&page=UpcomingVisitPage';

test('a link lands where it points, but on no private page without a session', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled' } },
  });
  const page = await openPhone(practice, { link: 'ombrix://navigate?flow=auth&page=ForgotPasswordPage' });
  await expect(shownPage(page, 'ForgotPasswordPage')).toBeVisible();

  for (const link of [
    `ombrix://navigate?${UPCOMING_VISITS}`,
    'ombrix://navigate?flow=auth&page=UnlockConfirmCodePage',
    'ombrix://navigate?flow=nowhere&page=NoPage',
    'ombrix://unknown-command?%%=%E0',
  ]) {
    await page.goto(addressOf(link));
    await expect(shownPage(page, 'LoginPage'), link).toBeVisible();
  }

  const { token } = practice.people.ann;
  await page.goto(
    addressOf(`ombrix://auth?secureAuthenticationToken=${token}&flow=requestVisit&page=ChoosePatientPage`),
  );
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  await page.goto(addressOf(`ombrix://navigate?${UPCOMING_VISITS}`));
  await expect(shownPage(page, 'UpcomingVisitPage')).toBeVisible();
});
