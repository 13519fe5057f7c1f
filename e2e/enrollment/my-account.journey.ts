import { expect, test } from '../harness/journey';
import { openMyAccount, textField, uploadPicture } from '../steps/enrollment';
import { FAILED_REQUEST } from '../steps/faults';
import { openMenu } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { storedUser } from './stored-user';

const SAVED = 'Successfully updated information!';

test('a patient changes the own name and changes it back; the own policy follows', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const { ann } = practice.people;
  const insurance = { relationship_to_patient: 'self', policy_holder_last_name: 'Sample', policy_number: 'A1' };
  await platform.writeDocument(ann.healthDocumentID, { insurance });
  const page = await openPhone(practice, { as: ann });
  const form = await openMyAccount(page);

  for (const name of ['Rivers', 'Sample']) {
    await textField(form, 'Last Name').fill(name);
    await form.getByRole('button', { name: 'Update' }).click();
    await expect
      .poll(async () => (await platform.readDocument(ann.healthDocumentID)).document)
      .toMatchObject({ insurance: { ...insurance, policy_holder_last_name: name, policy_holder_dob: '07/23/1988' } });
    await expect(page.getByText(SAVED)).toBeVisible();
    expect((await storedUser(practice, 'Ann'))?.last_name).toBe(name);
  }
});

test('what two phones change of an account is all kept', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const { ann } = practice.people;
  const insurance = { relationship_to_patient: 'self', policy_holder_last_name: 'Sample', policy_number: 'A1' };
  await platform.writeDocument(ann.healthDocumentID, { insurance });
  const [first, second] = [await openPhone(practice, { as: ann }), await openPhone(practice, { as: ann })];
  const forms = [await openMyAccount(first), await openMyAccount(second)] as const;
  await expect(textField(forms[0], 'Last Name')).toHaveValue('Sample');

  await textField(forms[1], 'Last Name').fill('Rivers');
  await forms[1].getByRole('button', { name: 'Update' }).click();
  await expect(second.getByText(SAVED)).toBeVisible();
  await textField(forms[0], 'Mobile Phone').fill('5035550188');
  await forms[0].getByRole('button', { name: 'Update' }).click();
  await expect(first.getByText(SAVED)).toBeVisible();

  expect(await storedUser(practice, 'Ann')).toMatchObject({ last_name: 'Rivers', phone_cell: '5035550188' });
  expect((await platform.readDocument(ann.healthDocumentID)).document).toMatchObject({
    insurance: { policy_holder_last_name: 'Rivers' },
  });
  await expect(textField(forms[0], 'Last Name')).toHaveValue('Rivers');
});

test('a value that is changed back after a half-done save is sent', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann });
  const form = await openMyAccount(page);

  provokes(FAILED_REQUEST);
  await practice.failNext('POST /addresses', { status: 500, body: { error: 'Please try later' } });
  await textField(form, 'Last Name').fill('Rivers');
  await textField(form, 'Address').fill('9 Elm Street');
  await form.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText('Please try later')).toBeVisible();

  await textField(form, 'Last Name').fill('Sample');
  await form.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText(SAVED)).toBeVisible();
  expect((await storedUser(practice, 'Ann'))?.last_name).toBe('Sample');
});

for (const timezone of ['Pacific/Kiritimati', 'Pacific/Pago_Pago']) {
  test(`a birth date stays the same day in ${timezone}`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ people: { ann: { timezone, dob: '2000-01-01' } } });
    const page = await openPhone(practice, { as: practice.people.ann, timezoneId: timezone });
    const form = await openMyAccount(page);
    await expect(textField(form, 'DOB')).toHaveValue('01/01/2000');

    await textField(form, 'Last Name').fill('Rivers');
    await form.getByRole('button', { name: 'Update' }).click();
    await expect(page.getByText(SAVED)).toBeVisible();
    await expect(textField(form, 'DOB')).toHaveValue('01/01/2000');
    expect((await storedUser(practice, 'Ann'))?.dob).toBe('2000-01-01');
  });
}

test('a failed change or removal of the picture puts the old one back', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await openMenu(page);
  await page.getByTestId('avatarBadge-edit').click();
  await expect.poll(() => platform.countSubscribers(ann.channel)).toBe(1);

  const picturePage = shownPage(page, 'UserAvatarPage');
  const picture = picturePage.getByTestId('avatarPicture');
  await uploadPicture(page, 'Upload');
  await expect(picture).toBeVisible();

  provokes(FAILED_REQUEST);
  await practice.failNext('POST /avatar', { status: 500 });
  await uploadPicture(page, 'Adjust');
  await expect(page.getByText('There was an error updating your profile picture.')).toBeVisible();
  await expect(picture).toBeVisible();

  await practice.failNext('DELETE /avatar', { status: 500, body: { error: 'Please try later' } });
  const confirm = page.getByRole('alertdialog').getByRole('button', { name: 'Yes' });
  await picturePage.getByRole('button', { name: 'Remove' }).click();
  await confirm.click();
  await expect(page.getByText('Please try later')).toBeVisible();
  await expect(picture).toBeVisible();

  await confirm.click();
  await expect(picturePage.getByRole('button', { name: 'Upload' })).toBeVisible();
  await expect.poll(async () => (await storedUser(practice, 'Ann'))?.avatar_id).toBeNull();
});
