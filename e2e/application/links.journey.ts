import { addressOf, expect, test } from '../harness/journey';
import { shownPage, signIn, signOut } from '../steps/sign-in';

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

test("a stranger's link shuts nobody out, and ends no call", async ({ platform, openPhone, provokes }) => {
  provokes(/status of 40[14]/);
  const plan = { people: { ann: {}, doc: { role: 'physician' } } } as const;
  const [home, busy, other] = await Promise.all([
    platform.makePractice(plan),
    platform.makePractice({ ...plan, visits: { visit: { state: 'active' } } }),
    platform.makePractice({}),
  ]);
  const phones = [
    [await openPhone(home, { as: home.people.ann }), 'ChoosePatientPage'],
    [await openPhone(busy, { as: busy.people.ann }), 'VideoChatPage'],
  ] as const;

  for (const link of [
    'ombrix://auth',
    'ombrix://launch?quickVisitID=ended',
    'ombrix://auth?secureAuthenticationToken=worthless',
    `ombrix://launch?practice=${other.handle}`,
    'ombrix://navigate?flow=shopping-cart',
    'ombrix://navigate?flow=auth&page=UnlockPromptPage',
  ]) {
    for (const [phone, page] of phones) {
      await phone.goto(addressOf(link));
      await expect(shownPage(phone, page), link).toBeVisible();
    }
  }
  const [[phone]] = phones;
  await signOut(phone);
  await signIn(phone, home.people.ann);
  await expect(shownPage(phone, 'ChoosePatientPage')).toBeVisible();
});
