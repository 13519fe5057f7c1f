import type { Page, Route } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { agreeToAll } from '../steps/agreements';
import {
  CHILD_BIRTH_YEAR,
  chooseOption,
  describeChild,
  fillPersonalInfo,
  openMyAccount,
  textField,
} from '../steps/enrollment';
import { expectFailureTold, FAILED_REQUEST, loseAnswer, OUTCOME_UNKNOWN, refuseOnceLeft } from '../steps/faults';
import { chooseFromMenu, comeToFront, openMenu } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { answer } from '../steps/video-visit';
import { storedUser, storedUsersNamed } from './stored-user';

async function turnToAnn(page: Page): Promise<void> {
  await openMenu(page);
  await page.getByTestId('switchPatient').click();
  await shownPage(page, 'ChoosePatientPage').getByText('Ann Sample').click();
  await expect(shownPage(page, 'ChoosePatientPage')).toHaveCount(0);
}

test('a guarantor adds a child, once, though answers are lost, the form is left, the name corrected, and the last step fails', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann });
  const openForm = async () => {
    await (await openMyAccount(page)).getByRole('button', { name: 'Add Dependent' }).click();
  };
  await openForm();

  const { form, birthday, save } = await describeChild(page, 'Teo');
  await expect(textField(form, 'City')).toBeHidden();
  await birthday.fill('03/09/1999');
  await save.click();
  await expect(page.getByText('The dependent cannot be 18 years or older').first()).toBeVisible();

  provokes(FAILED_REQUEST, /A navigation failed/);
  await practice.failNext('PUT /current_user/welcome', { status: 500, body: { error: 'Please try later' } });
  await birthday.fill(`03/09/${CHILD_BIRTH_YEAR}`);
  const loseAll = async (route: Route) => {
    await page.route('**/current_user*', (look) => look.abort(), { times: 1 });
    await loseAnswer(route);
  };
  await page.route('**/dependents.json*', loseAll, { times: 1 });
  await save.click();
  await expectFailureTold(page, OUTCOME_UNKNOWN);
  await page.getByRole('link', { name: 'Back' }).click();
  await openForm();
  await describeChild(page, 'Theo');
  await birthday.fill(`03/09/${CHILD_BIRTH_YEAR}`);
  await save.click();
  await answer(page, 'Is Theo Sample', 'Yes');
  await expect(page.getByText('Please try later')).toBeVisible();
  await save.click();

  await expect(shownPage(page, 'MyAccountPage')).toContainText("Theo Sample's Account");
  expect(await storedUsersNamed(practice, 'Teo')).toEqual([]);
  expect(await storedUsersNamed(practice, 'Theo')).toMatchObject([
    {
      creator_user_id: practice.people.ann.id,
      dob: `${CHILD_BIRTH_YEAR}-03-09`,
      gender: 'male',
      address_id: expect.any(Number),
      profile_valid_at: expect.any(String),
    },
  ]);
  await expect(textField(await openMyAccount(page), 'First Name')).toHaveValue('Theo');

  await turnToAnn(page);
  await expect(textField(await openMyAccount(page), 'First Name')).toHaveValue('Ann');
});

test('a child who was not added is named until that one is', async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann });
  const notice = page.getByRole('alert').filter({ hasText: `Teo Sample (03/09/${CHILD_BIRTH_YEAR}): Not now.` });
  const add = async (firstName: string) => {
    await (await openMyAccount(page)).getByRole('button', { name: 'Add Dependent' }).click();
    const { birthday, save } = await describeChild(page, firstName);
    await birthday.fill(`03/09/${CHILD_BIRTH_YEAR}`);
    await save.click();
  };

  await refuseOnceLeft(page, 'AddDependentPage', 'dependents.json');
  await add('Teo');
  await chooseFromMenu(page, 'HelpPage');
  await expect(notice).toBeVisible();
  for (const [firstName, count] of [
    ['Mia', 1],
    ['Theo', 0],
  ] as const) {
    await add(firstName);
    await expect(shownPage(page, 'MyAccountPage')).toContainText(`${firstName} Sample's Account`);
    await expect(notice).toHaveCount(count);
    await turnToAnn(page);
  }
});

test("a child that one parent adds is on the other parent's phone, and is not added twice", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    preferences: { family_accounts: true },
  });
  const open = () => openPhone(practice, { as: practice.people.ann });
  const [first, second, idle] = [await open(), await open(), await open()];
  await expect(shownPage(idle, 'ChoosePatientPage')).toContainText('Ann Sample');
  const add = async (page: Page) => {
    await (await openMyAccount(page)).getByRole('button', { name: 'Add Dependent' }).click();
    const { birthday, save } = await describeChild(page, 'Theo');
    await birthday.fill(`03/09/${CHILD_BIRTH_YEAR}`);
    return save;
  };
  const saveOnFirst = await add(first);
  await (await add(second)).click();
  await expect(shownPage(second, 'MyAccountPage')).toContainText("Theo Sample's Account");

  await comeToFront(idle);
  await expect(shownPage(idle, 'ChoosePatientPage')).toContainText('Theo Sample');
  await saveOnFirst.click();
  await expect(shownPage(first, 'MyAccountPage')).toContainText("Theo Sample's Account");
  expect(await storedUsersNamed(practice, 'Theo')).toHaveLength(1);
});

test("a visit that was booked in a child's name moves to a dependent", async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({
    people: {
      mia: { stage: 'registered', first_name: 'Mia', last_name: 'Quinn', dob: `${CHILD_BIRTH_YEAR}-05-06` },
      doc: { role: 'physician' },
    },
    visits: {
      booked: { state: 'scheduled', needs_patient_confirmation: true, scheduled_at: '2099-03-03T20:05:00Z' },
    },
  });
  const page = await openPhone(practice, { as: practice.people.mia, timezoneId: 'America/Chicago' });

  const welcome = shownPage(page, 'UserWelcomePage');
  await expect(welcome).toContainText(
    "Mia Quinn's appointment with Doc Sample is scheduled for Tue, March 3rd at 2:05 PM",
  );
  await welcome.getByRole('button', { name: 'Continue' }).click();

  provokes(FAILED_REQUEST);
  await practice.failNext('POST /transfer_to_new_dependent', { status: 500, body: { error: 'Please try later' } });
  const yes = shownPage(page, 'DependentQuestionPage').getByText('Yes', { exact: true });
  await yes.click();
  await expect(page.getByText('Please try later')).toBeVisible();
  await yes.click();

  await expect(textField(shownPage(page, 'PersonalInfoPage'), 'First Name')).toHaveValue('');
  await (await fillPersonalInfo(page)).getByRole('button', { name: 'Continue' }).click();
  await shownPage(page, 'UserAvatarPage').getByRole('button', { name: 'Skip' }).click();
  await shownPage(page, 'EnrollmentSuccessPage').getByRole('button', { name: 'Continue' }).click();

  const child = shownPage(page, 'AddDependentPage');
  await expect(textField(child, 'Date of Birth')).toHaveValue(`05/06/${CHILD_BIRTH_YEAR}`);
  await chooseOption(child, 'Sex', 'Female');
  await agreeToAll(child);
  await child.getByRole('button', { name: 'Save' }).click();
  await expect(shownPage(page, 'UpcomingVisitPage')).toBeVisible();

  const mia = await storedUser(practice, 'Mia');
  expect(mia).toMatchObject({
    creator_user_id: practice.people.mia.id,
    gender: 'female',
    profile_valid_at: expect.any(String),
  });
  expect(await practice.storedVisits()).toMatchObject([{ patient_id: mia?.id }]);
  expect((await storedUser(practice, 'Rosa'))?.id).toBe(practice.people.mia.id);
});
