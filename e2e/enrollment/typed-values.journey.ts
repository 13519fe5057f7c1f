/*
 * Checks how long typed but unsaved text lives, and what a form does with wrong input. Text has to
 * survive a detour to Help and a session that runs out, but it belongs to one person: a sign-out
 * or a switch to another patient must not carry it along. The tests type something, leave the form
 * in one of these ways, come back and compare the fields; the last one sends a form with faults
 * and mends them one at a time.
 */
import { expect, test } from '../harness/journey';
import { chooseOption, fillPersonalInfo, openMyAccount, textField } from '../steps/enrollment';
import { chooseFromMenu, openMenu, pressBrowserBack, waitForSlideEnd } from '../steps/navigation';
import { shownPage, signIn, signOut } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import { storedUser } from './stored-user';

test('what was typed outlasts a look at Help and an expired session, but no sign-out', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/401/);
  const practice = await platform.makePractice({
    people: { rosa: { stage: 'registered' }, bo: { stage: 'registered' } },
  });
  const { rosa, bo } = practice.people;
  const page = await openPhone(practice, { as: rosa });
  const form = await fillPersonalInfo(page);
  // Run after each return to the form, so both detours are held to the same values.
  const expectKept = async () => {
    await expect(textField(form, 'First Name')).toHaveValue('Rosa');
    await expect(textField(form, 'City')).toHaveValue('Austin');
    await expect(textField(form, 'Mobile Phone')).toHaveValue('512-555-0188');
    await expect(textField(form, 'DOB')).toHaveValue('02/01/1990');
    await expect(textField(form, 'Sex')).toHaveValue('Female');
  };

  await chooseFromMenu(page, 'HelpPage');
  await expect(shownPage(page, 'HelpPage')).toBeVisible();
  await pressBrowserBack(page);
  await expectKept();

  // The session ends on the server, and the page learns of it only when Continue sends a request.
  // Signing in again as the same person has to bring the text back.
  await platform.endSessions(rosa);
  await form.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByText('Your session has expired')).toBeVisible();
  await signIn(page, rosa);
  await expectKept();

  await signOut(page);
  await signIn(page, bo);
  // Two checks are needed after a sign-out: the next person must not see Rosa's text, and Rosa
  // must not get it back either.
  await expect(textField(form, 'First Name')).toHaveValue('');
  await signOut(page);
  await signIn(page, rosa);
  await expect(textField(form, 'First Name')).toHaveValue('');
});

test('a half-filled dependent is there again after a look at Help', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann });
  await (await openMyAccount(page)).getByRole('button', { name: 'Add Dependent' }).click();
  const form = shownPage(page, 'AddDependentPage');
  await textField(form, 'First Name').fill('Theo');
  await waitForSlideEnd(page);
  // The date is typed key by key, so the field sees each key as from a keyboard. It is written out
  // in full afterwards: 3/9/20 comes back as 03/09/20.
  await textField(form, 'Date of Birth').pressSequentially('3/9/20');
  await form.getByRole('checkbox', { name: 'same as mine' }).check();

  await chooseFromMenu(page, 'HelpPage');
  await expect(shownPage(page, 'HelpPage')).toBeVisible();
  await pressBrowserBack(page);
  await expect(textField(form, 'First Name')).toHaveValue('Theo');
  await expect(textField(form, 'Date of Birth')).toHaveValue('03/09/20');
  await expect(form.getByRole('checkbox', { name: 'same as mine' })).toBeChecked();
  // The address fields stay hidden only while the box is ticked, so this shows that the form
  // follows the restored tick.
  await expect(textField(form, 'City')).toBeHidden();
});

test("what was typed about one person is never put into another's form", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {}, kid: { guarantor: 'ann' } } });
  const page = await openPhone(practice, { as: practice.people.ann });
  await textField(await openMyAccount(page), 'Middle Name (optional)').fill('Lee');
  await openMenu(page);
  await page.getByTestId('switchPatient').click();
  await shownPage(page, 'ChoosePatientPage').getByText('Kid Sample').click();
  await expect(shownPage(page, 'VisitTypePage')).toBeVisible();
  const account = await openMyAccount(page);
  // The dependent's own first name proves that the form is filled for the new person; without it,
  // an empty middle name could just mean a form not yet loaded.
  await expect(textField(account, 'First Name')).toHaveValue('Kid');
  await expect(textField(account, 'Middle Name (optional)')).toHaveValue('');
});

test('a form that is refused leads to the first field that is missing or wrong', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { rosa: { stage: 'registered' } } });
  const page = await openPhone(practice, { as: practice.people.rosa });
  const form = await fillPersonalInfo(page, '');
  const send = () => form.getByRole('button', { name: 'Continue' }).click();
  // The helper has already put in a valid date, so it is cleared before the one with dots is
  // typed. 03.11.1988 could be 11 March or 3 November.
  await textField(form, 'DOB').fill('');
  await textField(form, 'DOB').pressSequentially('03.11.1988');

  await send();
  await expect(newestToast(page)).toContainText('There is more than one field that is required');
  await expect(textField(form, 'First Name')).toBeFocused();
  // A ratio of 1 asks for the whole field to be in view, not just an edge of it.
  await expect(textField(form, 'First Name')).toBeInViewport({ ratio: 1 });

  await textField(form, 'First Name').fill('Rosa');
  await send();
  await expect(newestToast(page)).toContainText('DOB (MM/DD/YYYY). The month comes first.');
  await expect(textField(form, 'DOB')).toBeFocused();
  // The refused date stays as typed, so that it can be corrected.
  await expect(textField(form, 'DOB')).toHaveValue('03.11.1988');

  await textField(form, 'DOB').fill('');
  await textField(form, 'DOB').pressSequentially('1988-12-25');
  await chooseOption(form, 'Sex', 'Male');
  await send();
  await expect(shownPage(page, 'UserAvatarPage')).toBeVisible();
  // With the year first the date is accepted and stored unchanged, while the phone number loses
  // its hyphens: 512-555-0188 becomes 5125550188.
  expect(await storedUser(practice, 'Rosa')).toMatchObject({ dob: '1988-12-25', phone_cell: '5125550188' });
});
