import type { Page, Route } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { goBack } from '../steps/account';
import { chooseOption, fillAddress, textField } from '../steps/enrollment';
import { answerWithHTML, expectFailureTold, FAILED_REQUEST, loseAnswer, refuseOnceLeft } from '../steps/faults';
import { chooseFromMenu } from '../steps/navigation';
import { shownPage, signIn } from '../steps/sign-in';
import { answer } from '../steps/video-visit';

const people = { imani: { role: 'advocate' } } as const;

async function fillForm(page: Page, firstName: string, email: string | null): Promise<void> {
  const form = shownPage(page, 'AdvocateNewPatientPage');
  await textField(form, 'First Name').fill(firstName);
  await textField(form, 'Last Name').fill('Quinn');
  await textField(form, 'Date of Birth').fill('02/01/1990');
  await chooseOption(form, 'Sex', 'Female');
  if (email) await textField(form, 'Email').fill(email);
  else await form.getByRole('checkbox').check();
  await fillAddress(form);
}

test('an advocate registers a patient with and one without an e-mail address, but nobody twice', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/status of 422/);
  const practice = await platform.makePractice({ people });
  const { imani } = practice.people;
  const email = `rosa@${practice.handle}.example.test`;
  const page = await openPhone(practice);
  await signIn(page, imani);
  const register = shownPage(page, 'AdvocateNewPatientPage').getByRole('button', { name: 'Register Patient' });
  const added = page.getByRole('alertdialog', { name: 'Patient Added' });

  await fillForm(page, 'Rosa', email);
  await register.dblclick();
  await expect(added).toContainText('Successfully added patient Rosa Quinn!');
  await added.getByRole('button', { name: 'OK' }).click();

  await fillForm(page, 'Vera', null);
  await register.click();
  await expect(added).toContainText('Successfully added patient Vera Quinn!');
  await added.getByRole('button', { name: 'OK' }).click();

  await fillForm(page, 'Rosa', email);
  await register.click();
  const duplicate = page.getByRole('alertdialog', { name: 'Duplicate Patient' });
  await duplicate.getByRole('button', { name: 'OK' }).click();
  await expect(textField(shownPage(page, 'AdvocateNewPatientPage'), 'First Name')).toHaveValue('Rosa');

  const patients = (await practice.storedUsers()).filter(({ role }) => role === 'patient');
  expect(patients).toMatchObject([
    { first_name: 'Rosa', email, dob: '1990-02-01' },
    { first_name: 'Vera', email: expect.stringMatching(/^noemail-\d+@/) },
  ]);
  expect(patients.every(({ address_id }) => address_id)).toBe(true);

  // Still the advocate's session.
  await page.reload();
  await expect(shownPage(page, 'AdvocateNewPatientPage')).toBeVisible();
});

test('after an address that was refused, the next press finishes the patient, with all that was corrected', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/status of 422/);
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.imani });
  const form = shownPage(page, 'AdvocateNewPatientPage');
  const register = form.getByRole('button', { name: 'Register Patient' });
  await practice.failNext('POST /users/*/addresses', { status: 422, body: { error: 'No such street' } });

  await fillForm(page, 'Rosa', null);
  await register.click();
  await expectFailureTold(page, 'No such street');
  await textField(form, 'Last Name').fill('Quint');
  await register.click();
  await answer(page, 'Is Rosa Quint', 'Yes');
  await expect(page.getByRole('alertdialog', { name: 'Patient Added' })).toContainText('Rosa Quint');
  const patients = (await practice.storedUsers()).filter(({ role }) => role === 'patient');
  expect(patients).toMatchObject([{ first_name: 'Rosa', last_name: 'Quint', address_id: expect.any(Number) }]);
});

const replaceAnswer = (route: Route) => route.fetch().then(() => answerWithHTML(route));

for (const [name, fault] of Object.entries({ 'is lost': loseAnswer, 'is a page': replaceAnswer }))
  test(`an answer that ${name} makes no duplicate of the patient just filed`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST);
    const practice = await platform.makePractice({ people });
    const page = await openPhone(practice, { as: practice.people.imani });
    const register = shownPage(page, 'AdvocateNewPatientPage').getByRole('button', { name: 'Register Patient' });
    const added = page.getByRole('alertdialog', { name: 'Patient Added' });
    await page.route(/\/practices\/\d+\/patients$/, fault, { times: 1 });

    await fillForm(page, 'Rosa', `rosa@${practice.handle}.example.test`);
    await register.click();
    await expect(added).toContainText('Rosa Quinn');
    const patients = (await practice.storedUsers()).filter(({ role }) => role === 'patient');
    expect(patients).toMatchObject([{ first_name: 'Rosa', address_id: expect.any(Number) }]);
  });

test('a patient whose registration the end of the app has cut off is finished by the next one', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/status of 422/);
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.imani });
  const form = shownPage(page, 'AdvocateNewPatientPage');
  const email = `rosa@${practice.handle}.example.test`;
  await fillForm(page, 'Rosa', email);
  const filed = page.waitForResponse(/\/practices\/\d+\/patients$/);
  await page.route('**/addresses*', () => {});
  await form.getByRole('button', { name: 'Register Patient' }).click();
  await filed;
  await page.reload();
  await page.unrouteAll();

  await fillForm(page, 'Rosa', email);
  await form.getByRole('button', { name: 'Register Patient' }).click();
  await expect(page.getByRole('alertdialog', { name: 'Patient Added' })).toContainText('Rosa Quinn');
  const patients = (await practice.storedUsers()).filter(({ role }) => role === 'patient');
  expect(patients).toMatchObject([{ first_name: 'Rosa', address_id: expect.any(Number) }]);
});

test('who was not registered is named until they are, while others may be', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.imani });
  const added = page.getByRole('alertdialog', { name: 'Patient Added' });
  const notice = page.getByRole('alert').filter({ hasText: 'Rosa Quinn (02/01/1990): Not now.' });
  const register = async (firstName: string) => {
    await fillForm(page, firstName, null);
    await shownPage(page, 'AdvocateNewPatientPage').getByRole('button', { name: 'Register Patient' }).click();
  };

  await refuseOnceLeft(page, 'AdvocateNewPatientPage', 'patients');
  await register('Rosa');
  await chooseFromMenu(page, 'MyAccountPage');
  await expect(notice).toBeVisible();
  await goBack(page);
  for (const [firstName, count] of [
    ['Vera', 1],
    ['Rosanna', 0],
  ] as const) {
    await register(firstName);
    await expect(added).toContainText(firstName);
    await expect(notice).toHaveCount(count);
    await added.getByRole('button', { name: 'OK' }).click();
  }
});

test('a registration that is answered 10 s late is told wherever the advocate is by then', async ({
  platform,
  openPhone,
}) => {
  test.slow();
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.imani });
  await practice.failNext('POST /patients', { delay: 10_000 });
  await fillForm(page, 'Rosa', `rosa@${practice.handle}.example.test`);
  const register = shownPage(page, 'AdvocateNewPatientPage').getByRole('button', { name: 'Register Patient' });
  await register.click();
  await chooseFromMenu(page, 'MyAccountPage');

  const added = page.getByRole('alertdialog', { name: 'Patient Added' });
  await expect(added).toContainText('Rosa Quinn', { timeout: 20_000 });
  await added.getByRole('button', { name: 'OK' }).click();
  await expect(added).toBeHidden();
  await expect(shownPage(page, 'MyAccountPage')).toBeVisible();
});
