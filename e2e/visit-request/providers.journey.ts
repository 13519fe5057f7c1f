import type { PersonPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import { agreeAndSubmit, choosePatient, giveReason, providerAction } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { theOnlyVisit } from './clinic';

test('a long list of providers is paged and searched', async ({ platform, openPhone }) => {
  const doctors = Array.from({ length: 24 }, (_, index): [string, PersonPlan] => [
    `doc${index + 10}`,
    { role: 'physician' },
  ]);
  const practice = await platform.makePractice({ people: { ann: {}, ...Object.fromEntries(doctors) } });
  const page = await openPhone(practice, { as: practice.people.ann });
  await choosePatient(page);
  const providers = shownPage(page, 'SelectProviderPage');

  await providerAction(page).hover();
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(providers.getByText('Doc33')).toBeInViewport({ timeout: 500 });
  }).toPass();

  await providers.getByLabel('Search').fill('nobody');
  await expect(providers).toContainText('Sorry, no providers were found.');
  await providers.getByLabel('Search').fill('doc31');
  await expect(providers.getByRole('button', { name: 'See Now' })).toHaveCount(1);
  await expect(providerAction(page, 'See Now', 'Doc31')).toBeVisible();
});

test('where nothing is left to choose, the request opens on its questions', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: { family_accounts: false },
    people: { ann: {}, off: { role: 'physician', onCall: false }, doc: { role: 'physician' } },
    visitTypes: { general: { settings: { force_first_available: true } } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await giveReason(page);

  const summary = shownPage(page, 'VisitConfirmationPage');
  await expect(summary.getByRole('button', { name: /^Edit/ })).toHaveCount(1);
  await summary.getByRole('button', { name: 'Edit: Visit Details' }).click();
  await giveReason(page, 'Earache');
  await agreeAndSubmit(page);
  const visit = await theOnlyVisit(practice, 'submitted');
  expect(visit).toMatchObject({ preferred_physician_id: practice.people.doc.id, prefers_first_available: true });
});

test('without providers the practice is named as it stands, with its number', async ({ platform, openPhone }) => {
  const name = '<b>Ash</b> & {MAIN_COLOR} "Clinic"';
  const practice = await platform.makePractice({
    name,
    details: { office: '555-0110" style="display:none' },
    verbiages: { no_providers_available: '' },
    people: { ann: {} },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await choosePatient(page);

  const message = page.getByTestId('noProviders').frameLocator('iframe');
  await expect(message.locator('body')).toContainText(`Please contact ${name} at 555-0110`);
  await expect(message.getByRole('link')).toHaveAttribute('href', 'tel:555-0110" style="display:none');
});
