import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { CHILD_BIRTH_YEAR, describeChild, openMyAccount } from '../steps/enrollment';
import { holdRequest } from '../steps/faults';
import { chooseFromMenu, openMenu, pressBrowserBack, waitForSlideEnd } from '../steps/navigation';
import {
  agreeAndSubmit,
  beginRequest,
  choosePatient,
  giveReason,
  providerAction,
  resumeRequest,
} from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { answer } from '../steps/video-visit';

const people = { ann: {}, tom: { guarantor: 'ann' }, doc: { role: 'physician' } } as const;
const preferences = { family_accounts: true };

async function openForm(page: Page): Promise<void> {
  await shownPage(page, 'ChoosePatientPage').getByRole('button', { name: 'Add Dependent' }).click();
  await expect(shownPage(page, 'AddDependentPage')).toBeVisible();
  await waitForSlideEnd(page);
}

async function openFormFromMenu(page: Page): Promise<void> {
  await openMenu(page);
  await page.getByTestId('switchPatient').click();
  await openForm(page);
}

async function addTheo(page: Page): Promise<void> {
  const { birthday, save } = await describeChild(page, 'Theo');
  await birthday.fill(`03/09/${CHILD_BIRTH_YEAR}`);
  await save.click();
  await choosePatient(page, 'Theo Sample');
}

test('a request can be given to a child who is added on the way, also after a look at the account', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ preferences, people });
  const page = await openPhone(practice, { as: practice.people.ann });
  await beginRequest(page, { patient: practice.people.tom.fullName });
  await giveReason(page, 'Theo coughs');
  const summary = shownPage(page, 'VisitConfirmationPage');
  await summary.getByRole('button', { name: 'Edit: Patient' }).click();
  await openForm(page);
  await openMyAccount(page);
  await waitForSlideEnd(page);
  await pressBrowserBack(page);
  await addTheo(page);

  await expect(summary.getByTestId('visitPatient')).toContainText('Theo Sample');
  await expect(summary).toContainText('Theo coughs');
  await agreeAndSubmit(page);
  await answer(page, 'Your visit has been submitted', 'Okay');
  const theo = (await practice.storedUsers()).find(({ first_name }) => first_name === 'Theo');
  expect(await practice.storedVisits()).toMatchObject([{ state: 'submitted', patient_id: theo?.id }]);
});

/** Each leaves the form open, with another's request at hand. */
const OTHER_REQUESTS = {
  'loads late': async (page) => {
    await beginRequest(page, { patient: 'Tom' });
    const held = await holdRequest(page, 'visits_for_patient*');
    await chooseFromMenu(page, 'UpcomingVisitPage');
    const release = await held();
    await openFormFromMenu(page);
    const isLoaded = page.waitForResponse(/\/visit_types/);
    await release();
    await isLoaded;
  },
  'is created late': async (page) => {
    await choosePatient(page, 'Ann');
    const held = await holdRequest(page, 'visits.json');
    await providerAction(page).click();
    const release = await held();
    await openFormFromMenu(page);
    const isCreated = page.waitForResponse(/\/visits\.json/);
    await release();
    await isCreated;
  },
  'was resumed since': async (page) => {
    await beginRequest(page, { patient: 'Tom' });
    await giveReason(page);
    // The menu closes when the next page comes.
    await expect(shownPage(page, 'VisitConfirmationPage')).toBeVisible();
    await openFormFromMenu(page);
    await resumeRequest(page);
    await expect(shownPage(page, 'VisitConfirmationPage')).toBeVisible();
    await waitForSlideEnd(page);
    await pressBrowserBack(page);
  },
} satisfies Record<string, (page: Page) => Promise<void>>;

for (const [cause, meetRequest] of Object.entries(OTHER_REQUESTS)) {
  test(`a child who is added doesn't get a request that ${cause}`, async ({ platform, openPhone }) => {
    const practice = await platform.makePractice({ preferences, people });
    const page = await openPhone(practice, { as: practice.people.ann });
    await meetRequest(page);
    const [request] = await practice.storedVisits();
    await addTheo(page);
    await expect(shownPage(page, 'SelectProviderPage')).toBeVisible();
    expect(await practice.storedVisits()).toMatchObject([{ patient_id: request?.patient_id }]);
  });
}
