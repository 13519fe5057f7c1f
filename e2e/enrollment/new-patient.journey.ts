/*
 * Walks patients through enrollment in a browser, from registering or a half-finished account to
 * the page where a patient is chosen. A test makes its own practice, or takes the standing demo
 * one, opens a page on it, and goes from page to page; finding the next page is the sign that the
 * step before was accepted. What the screens don't show is read back with storedUser. The steps
 * follow the order in which the app leads through them, so none can be moved or dropped on its
 * own.
 */
import { addressOf, expect, test } from '../harness/journey';
import { agreeToAll } from '../steps/agreements';
import { chooseOption, fillPersonalInfo, textField, uploadPicture } from '../steps/enrollment';
import { FAILED_REQUEST } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { beginRequest } from '../steps/request-visit';
import { register, shownPage } from '../steps/sign-in';
import { storedUser } from './stored-user';

const PASSWORD = 'a long password';

test('a new patient registers and walks enrollment to its end', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    details: { locations_served: { state: ['OH', 'TX'] } },
    people: { doc: { role: 'physician' } },
  });
  // The browser is in Chicago while the form below is given Pacific Time. That mismatch is what
  // brings up ChangeTimezonePage later on.
  const page = await openPhone(practice, { timezoneId: 'America/Chicago' });
  await register(page, { email: `rosa@${practice.handle}.example.test`, password: PASSWORD });

  const location = shownPage(page, 'VerifyLocationPage');
  // The first Continue is pressed with the box still unticked and has to be refused. Only after
  // the tick does the same button lead on to the personal form.
  await chooseOption(location, 'Licensed State', 'Texas');
  await location.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByRole('alert').first()).toContainText('Please confirm that you are in one of the listed');
  await location.getByRole('checkbox', { name: 'US state of Texas' }).check();
  await location.getByRole('button', { name: 'Continue' }).click();

  const form = await fillPersonalInfo(page);
  await chooseOption(form, 'Time Zone', 'Pacific Time');
  await form.getByRole('button', { name: 'Continue' }).click();

  const zone = shownPage(page, 'ChangeTimezonePage');
  await expect(zone.getByText(/^Pacific Time/)).toBeVisible();
  // Update takes over the browser's zone in place of the Pacific Time just typed, which is why
  // America/Chicago is expected in the stored record.
  await zone.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText('Your time zone was updated.')).toBeVisible();

  await uploadPicture(page, 'Upload');
  await shownPage(page, 'UserAvatarPage').getByRole('button', { name: 'Continue' }).click();

  const welcome = shownPage(page, 'EnrollmentSuccessPage');
  await expect(welcome.getByRole('heading', { name: 'Welcome to Maple Street Clinic!' })).toBeVisible();
  await welcome.getByRole('button', { name: 'Continue' }).click();
  await expect(shownPage(page, 'ChoosePatientPage')).toContainText('Rosa Quinn');

  // Fields not named here are ignored. The ids and the time stamp can't be known beforehand, so
  // only their type is checked, and a null would still fail. The override stays null because the
  // zone was updated, not kept.
  expect(await storedUser(practice, 'Rosa')).toMatchObject({
    last_name: 'Quinn',
    dob: '1990-02-01',
    gender: 'female',
    timezone: 'America/Chicago',
    timezone_override: null,
    preferences: { location_override: 'TX' },
    address_id: expect.any(Number),
    avatar_id: expect.any(String),
    profile_valid_at: expect.any(String),
  });

  // A reload must not start enrollment over: its end has to come from what was stored, not from
  // the state of the open page.
  await page.reload();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});

test('the menu leads nobody past enrollment into a visit request', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: { stage: 'registered' }, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  const form = shownPage(page, 'PersonalInfoPage');
  await textField(form, 'First Name').fill('Rosa');
  // The menu entry may be pressed, but the form stays in front with its text. The menu has to
  // slide away too, or it would cover the form.
  await chooseFromMenu(page, 'UpcomingVisitPage');
  await expect(page.getByTestId('sideMenu')).not.toBeInViewport();
  await expect(textField(form, 'First Name')).toHaveValue('Rosa');

  // Links into the request flow are a second way around the form. The step is passed as the
  // message, so that a failure names the page that let somebody through.
  for (const step of ['ChoosePatientPage', 'VisitTypePage', 'SelectProviderPage', 'VisitDetailsPage']) {
    await page.goto(addressOf(`ombrix://navigate?flow=requestVisit&page=${step}`));
    await expect(form, step).toBeVisible();
  }
});

test('the demo practice enrolls somebody whose browser gives no position', async ({ platform, openPhone }) => {
  const page = await openPhone(platform.practice('demo'), { permissions: [] });
  // The demo practice isn't made afresh for this test, so a fixed address could already be
  // registered on the next run. The clock makes it a new one.
  await register(page, { email: `new-${Date.now()}@example.test`, password: PASSWORD });

  const form = await fillPersonalInfo(page);
  await form.getByRole('button', { name: 'Continue' }).click();
  await shownPage(page, 'UserAvatarPage').getByRole('button', { name: 'Skip' }).click();

  const search = shownPage(page, 'SelectPracticePage');
  await search.getByText('Dermatology', { exact: true }).click();
  await search.getByRole('group', { name: 'Riverbend Skin Clinic' }).getByRole('button').click();
  const consent = shownPage(page, 'PracticeConfirmPage');
  await agreeToAll(consent);
  await consent.getByRole('button', { name: 'Continue' }).click();

  // Picking the answer is enough to move on; this page needs no Continue.
  await shownPage(page, 'AddInsuranceQuestionPage').getByRole('radio', { name: 'No' }).click();
  await shownPage(page, 'EnrollmentSuccessPage').getByRole('button', { name: 'Continue' }).click();
  await expect(shownPage(page, 'ChoosePatientPage')).toContainText('Rosa Quinn');

  await beginRequest(page, { visitType: 'Mole Check', provider: 'Helen Marsh' });
});

test('a failed save keeps what was typed, and a second try goes on', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({ people: { rosa: { stage: 'registered' } } });
  const page = await openPhone(practice, { as: practice.people.rosa });
  const form = await fillPersonalInfo(page);

  provokes(FAILED_REQUEST);
  // Only the next request to this route fails. The first Continue gets the 500 and its message,
  // and the second, with nothing typed again, gets through.
  await practice.failNext('POST /addresses', { status: 500, body: { error: 'The address book is down' } });
  await form.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByText('The address book is down')).toBeVisible();
  await expect(textField(form, 'First Name')).toHaveValue('Rosa');
  await expect(textField(form, 'Address')).toHaveValue('9 Elm Street');
  await expect(textField(form, 'DOB')).toHaveValue('02/01/1990');

  await form.getByRole('button', { name: 'Continue' }).click();
  await expect(shownPage(page, 'UserAvatarPage')).toBeVisible();
  // With nobody stored under that name the lookup gives undefined, and the optional chaining turns
  // that into a failed expectation instead of a TypeError.
  expect((await storedUser(practice, 'Rosa'))?.address_id).toEqual(expect.any(Number));
});

test('a traveller keeps the own time zone for good, and is not asked again', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: { timezone: 'America/Denver' } } });
  const page = await openPhone(practice, { as: practice.people.ann, timezoneId: 'America/New_York' });

  const zone = shownPage(page, 'ChangeTimezonePage');
  // The tick is what makes the choice last: Denver is then stored as the override as well as the
  // zone.
  await zone.getByRole('checkbox').check();
  await zone.getByRole('button', { name: 'Keep' }).click();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
  expect(await storedUser(practice, 'Ann')).toMatchObject({
    timezone: 'America/Denver',
    timezone_override: 'America/Denver',
  });

  // The browser still says New York and the record Denver, so without the stored override the
  // question would come up again here.
  await page.reload();
  await expect(shownPage(page, 'ChoosePatientPage')).toBeVisible();
});
