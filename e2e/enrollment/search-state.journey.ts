/*
 * Opens the state choice by a link and goes from it to the practice search twice, once with a
 * chosen state and once with a located one.
 */
import { expect, test } from '../harness/journey';
import { chooseOption } from '../steps/enrollment';
import { shownPage } from '../steps/sign-in';

test('the state to search in is chosen, or found without a position from the browser', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const link = 'ombrix://navigate?flow=practiceOrgs&page=PatientAddressPage';
  const page = await openPhone(practice, { as: practice.people.ann, link, permissions: [] });
  const choice = shownPage(page, 'PatientAddressPage');
  const search = shownPage(page, 'SelectPracticePage');

  await expect(choice.getByRole('combobox').locator('input')).toHaveValue('Oregon');
  await chooseOption(choice, 'State', 'Puerto Rico');
  await choice.getByRole('button', { name: 'Continue' }).click();
  // The state shown in the search is itself the way back to the choice.
  await search.getByText('Puerto Rico').first().click();

  // No permission was granted, so Colorado can't come from the browser's position.
  await choice.getByRole('button', { name: 'Use my current location' }).click();
  await expect(search).toContainText('Colorado');
});
