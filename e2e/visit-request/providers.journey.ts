import type { PersonPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import { agreeAndSubmit, choosePatient, giveReason, providerAction } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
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

test('a provider of another practice is chosen only with consent', async ({ platform, openPhone }) => {
  const partner = await platform.makePractice();
  const practice = await platform.makePractice({
    preferences: { accessible_practices: [partner.handle] },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await page.route('**/providers/bulk_show', async (route) => {
    const response = await route.fetch();
    const body = (await response.text()).replace(/"primary_practice_id":\d+/, `"primary_practice_id":${partner.id}`);
    await route.fulfill({ response, body });
  });
  await choosePatient(page);
  const question = page.getByRole('alertdialog');

  await providerAction(page).click();
  await question.getByRole('button', { name: 'No' }).click();
  await expect(question).toBeHidden();
  expect(await practice.storedVisits()).toEqual([]);

  await providerAction(page).click();
  const terms = await question.getByText(/^In requesting a visit with/).innerText();
  await question.getByRole('button', { name: 'Yes' }).click();
  await theOnlyVisit(practice, 'unsubmitted');
  const agreements = (await practice.requests()).filter(({ path }) => path.endsWith('/create_practice_terms'));
  expect(agreements).toMatchObject([{ status: 200, body: { practice_id: partner.id, terms_content: terms } }]);
});

test('no visit is created where the insurance must be valid and is not', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: { require_validated_insurance: true, family_accounts: false },
    people: { ann: {}, doc: { role: 'physician' } },
    visitTypes: { general: { settings: { force_first_available: true } } },
  });
  const { ann } = practice.people;
  await platform.writeDocument(ann.healthDocumentID, {
    insurance: { trading_partner_id: 1, trading_partner_name: 'Acme Health', policy_number: 'A-1' },
  });
  let lookups = 0;
  const page = await openPhone(practice, {
    as: ann,
    prepare: (phone) =>
      phone.route('**/insurance_validations', (route) => {
        lookups++;
        return route.fulfill({ json: { validated: true, invalid: true } });
      }),
  });

  await expect(shownPage(page, 'InsurancePage')).toBeVisible();
  await expect(newestToast(page)).toContainText('Valid insurance is required to proceed.');
  expect(await practice.storedVisits()).toEqual([]);
  expect(lookups, 'each lookup costs the practice a request at the insurer').toBeLessThan(4);
});

test('"Add More Providers" leads to the other practices', async ({ platform, openPhone }) => {
  const partner = await platform.makePractice({ name: 'Birch Lane Clinic', people: { lee: { role: 'physician' } } });
  const practice = await platform.makePractice({
    preferences: { accessible_practices: [partner.handle] },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await choosePatient(page);
  await page.getByRole('button', { name: 'Add More Providers' }).click();
  await expect(shownPage(page, 'SelectPracticePage')).toBeVisible();
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(providerAction(page)).toBeVisible();
});

test('a patient who is choosing a provider hears that a booked visit was declined', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  await page.getByTestId('requestVisit').click();
  await choosePatient(page);
  await expect(providerAction(page)).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  await platform.moveVisit(practice.visits.booked, 'canceled', practice.people.doc);
  await expect(newestToast(page)).toHaveText('Your provider has declined your visit.');
});
