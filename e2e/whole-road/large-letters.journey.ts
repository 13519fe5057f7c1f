/*
 * Checks that patients and providers can still read and reach everything when letters are half as
 * large again. Instead of enlarging the letters it narrows the screen: 360 / 1.5 gives the width
 * of 240. One test follows a patient through a request and the menu, one a provider through the
 * lists of patients, and one a provider who has let a guest into a call. All three use the same
 * long names.
 */
import type { PageName } from '#/component/route-names';
import { VISA } from '../billing/paying-clinic';
import { JOIN_REFUSED } from '../guests/call-setting';
import { expect, test } from '../harness/journey';
import {
  answerRequest,
  attendeeRow,
  closeSideBar,
  giveName,
  invite,
  openSideBar,
  readInvitation,
  sideBar,
} from '../steps/guests';
import { expectLegible } from '../steps/legible';
import { chooseFromMenu, openMenu } from '../steps/navigation';
import { choosePatient, chooseVisitType, giveReason, providerAction } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';

/** A line holds as much here as on a small phone whose letters are half as large again. */
const LARGE_LETTERS = { viewport: { width: 240, height: 800 } };

/**
 * Names of 20 and 22 letters and spaces put a narrow line to the test. The tests below look for
 * them spelled out, so a change here must be made there too.
 */
const PEOPLE = {
  ann: { first_name: 'Alexandra', last_name: 'Montgomery', extras: { card: VISA } },
  doc: { role: 'physician', first_name: 'Konstantina', last_name: 'Richardson' },
} as const;

test('in large letters a patient reads and reaches all there is to choose', async ({ platform, openPhone }) => {
  // These settings bring up what the test reads: the allergies question, the pharmacy search and
  // the card page. The long visit type is there to fill its line.
  const practice = await platform.makePractice({
    preferences: { eprescribe: true, require_health_record: ['allergies'], require_credit_card: 'as-required' },
    details: { payment_account_processor: 'stripe' },
    people: PEOPLE,
    visitTypes: { skin: { name: 'Dermatology Consultation' }, general: {} },
  });
  const page = await openPhone(practice, { as: practice.people.ann, ...LARGE_LETTERS });
  // The expected text must have arrived first, since an unfilled page has little that could be cut
  // off.
  const read = async (name: PageName, content: string) => {
    await expect(shownPage(page, name)).toContainText(content);
    await expectLegible(shownPage(page, name));
  };

  await choosePatient(page);
  await read('VisitTypePage', 'Dermatology Consultation');
  await chooseVisitType(page, 'Dermatology Consultation');
  await read('SelectProviderPage', 'Konstantina Richardson');
  await providerAction(page).click();
  await giveReason(page);
  await read('GeneralAllergiesQuestionPage', 'Yes');
  // The allergies question stays unanswered; the menu leads out of the request to the pages that
  // are left to read.
  await chooseFromMenu(page, 'PharmacySearchPage');
  await read('PharmacySearchPage', 'West Hills Hospital Pharmacy');
  await chooseFromMenu(page, 'CreditCardPage');
  // The card is known by its test id and not by a text, so the helper above does not serve here.
  await expect(shownPage(page, 'CreditCardPage').getByTestId('cardOnFile')).toBeVisible();
  await expectLegible(shownPage(page, 'CreditCardPage'));
  await openMenu(page);
  await expectLegible(page.getByTestId('sideMenu'));
});

test('in large letters a provider reads the name of every patient', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: PEOPLE, visits: { waiting: { state: 'submitted' } } });
  const page = await openPhone(practice, { as: practice.people.doc, ...LARGE_LETTERS });
  for (const name of ['WaitingRoomPage', 'MyPatientsPage'] as const) {
    // The provider starts in the waiting room, so only the second page has to be chosen from the
    // menu.
    if (name !== 'WaitingRoomPage') await chooseFromMenu(page, name);
    await expect(shownPage(page, name)).toContainText('Alexandra Montgomery');
    await expectLegible(shownPage(page, name));
  }
});

test('in large letters a provider can remove a guest from the call', async ({ platform, openPhone, provokes }) => {
  // Triples the time allowed, as two phones have to start and meet in one call.
  test.slow();
  provokes(JOIN_REFUSED);
  const practice = await platform.makePractice({
    preferences: { multiparty_visits_enabled: true },
    people: PEOPLE,
    visits: { visit: { state: 'active' } },
  });
  const page = await openPhone(practice, {
    as: practice.people.doc,
    inCall: practice.visits.visit,
    ...LARGE_LETTERS,
  });
  await openSideBar(page);
  await invite(page, 'gus@example.test');
  await closeSideBar(page);
  // The guest's phone keeps its usual size; only the provider's screen is under test.
  const guest = await openPhone(practice, { link: await readInvitation(practice) });
  await giveName(guest, 'Maximilian', 'Featherstone');
  // The guest has a row among the attendees only after being let in, so the side bar is opened
  // again after this answer.
  await answerRequest(page, 'Maximilian Featherstone', 'Allow');
  await openSideBar(page);
  await expect(attendeeRow(page, 'Maximilian Featherstone').getByRole('button', { name: 'Remove' })).toBeVisible();
  await expectLegible(sideBar(page));
});
