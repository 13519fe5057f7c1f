/*
 * Calls a patient or a mother to a video visit while she is busy with something else, and checks
 * that she gets into the right call and stays there. The tests fix the order of events by hand:
 * `holdAnswer` or a route keeps back one answer of the server, the visit moves to "pending"
 * meanwhile, and the late answer is let go afterwards. The proof is the room on the server, the
 * prompt to join or the devices the phone holds. Where nothing should happen, a fixed wait gives a
 * wrong step time to show.
 */
import type { Page } from '@playwright/test';
import type { TestSwitches } from '../../practice/test-switches/client';
import { expect, type OpenPhone, test } from '../harness/journey';
import { upcomingVisit } from '../steps/appointments';
import { openMyAccount, textField } from '../steps/enrollment';
import { holdAnswer } from '../steps/faults';
import { TAKES_INSURANCE } from '../steps/insurance';
import { openMenu } from '../steps/navigation';
import { beginRequest, choosePatient, providerAction } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { answer, dialog, joinCall, pressControl } from '../steps/video-visit';
import { heldDevices, watchDevices } from './devices';
import { FAMILY } from './visit-setting';

/**
 * In the order in which `heldDevices` lists them, since the tests compare the whole list.
 */
const IN_CALL = ['audio', 'video', 'wake lock'];
const INSURANCE = { trading_partner_id: 1, trading_partner_name: 'Acme Health', policy_number: 'A-1' };

async function openPatients(phone: Page): Promise<void> {
  await openMenu(phone);
  await phone.getByTestId('switchPatient').click();
}

/**
 * `take` has to send a request that `path` matches. If it didn't, the test would wait for the held
 * answer until it timed out.
 */
interface Step {
  path: RegExp;
  take: (phone: Page) => Promise<void>;
}

/** What the mother does just before the call, and the request that is answered only when she is in it. */
const STEPS: Record<string, Step> = {
  'gives up a request': {
    path: /\/cancel/,
    take: async (phone) => {
      await openPatients(phone);
      await beginRequest(phone, { patient: 'Tom Archer' });
      await phone.getByRole('link', { name: 'Back' }).click();
      await answer(phone, 'start over', 'Yes');
    },
  },
  'cancels an appointment': {
    path: /\/cancel/,
    take: async (phone) => {
      await upcomingVisit(phone).getByRole('button', { name: 'Cancel' }).click();
      await answer(phone, 'cancel your visit', 'Yes');
    },
  },
  'leaves a waiting room': {
    path: /transition\/cancel/,
    // Here the mother's own visit is "submitted", so the phone starts in the waiting room, and its
    // notice has to be closed before "Cancel" can be pressed.
    take: async (phone) => {
      await answer(phone, 'Your visit has been submitted', 'Okay');
      await pressControl(phone, 'Cancel');
      await answer(phone, 'cancel your visit', 'Yes');
    },
  },
  'chooses a patient': {
    path: /visit_types/,
    take: async (phone) => {
      await openPatients(phone);
      await choosePatient(phone, 'Ann Archer');
    },
  },
  'chooses a provider': {
    path: /insurance_validations/,
    // Choosing a provider leads to this request only if the practice demands validated insurance,
    // which the test below turns on for this step.
    take: async (phone) => {
      await openPatients(phone);
      await choosePatient(phone, 'Ann Archer');
      await providerAction(phone).click();
    },
  },
};

for (const [name, { path, take }] of Object.entries(STEPS)) {
  test(`a mother who ${name} and is called to a visit meanwhile stays in that call`, async ({
    platform,
    openPhone,
  }) => {
    const isWaiting = name.includes('waiting');
    // Fits the practice to the step. `path.test` is true for "chooses a provider" alone, and
    // `isWaiting` for "leaves a waiting room" alone, so the other steps start with a scheduled
    // appointment and no check of insurance.
    const practice = await platform.makePractice({
      preferences: { family_accounts: true, require_validated_insurance: path.test('/insurance_validations') },
      people: FAMILY,
      visits: { own: { state: isWaiting ? 'submitted' : 'scheduled', patient: 'ann', provider: 'colleague' } },
    });
    const { ann, doc } = practice.people;
    await platform.writeDocument(ann.healthDocumentID, { insurance: INSURANCE });
    const phone = await openPhone(practice, { as: ann, prepare: watchDevices() });
    // Waits until the phone listens on its channel. A call sent before that could pass it by.
    await expect.poll(() => platform.countSubscribers(ann.channel)).toBe(1);
    // Set up before `take`, or the request could be answered before anything holds it. `held()`
    // then waits until the request is there and gives back the function that lets its answer go.
    const held = await holdAnswer(phone, path);
    await take(phone);
    const handOn = await held();

    const called = await practice.addVisit({ state: 'submitted', patient: 'lea', provider: 'doc' });
    await platform.moveVisit(called, 'pending', doc);
    await joinCall(phone);
    // The mother has to be in the room with her sound on before the old answer arrives, or the
    // test would check a page she hadn't reached yet.
    await expect.poll(() => platform.call<object[]>('GET', `/video/${called.id}`)).toMatchObject([{ hasAudio: true }]);
    await handOn();
    // Another page would have slid in by then.
    await phone.waitForTimeout(1500);
    // Had the late answer led her to another page, the call would have ended and given these back.
    expect(await heldDevices(phone)).toEqual(IN_CALL);
  });
}

test('a patient who is called while a notice tells her to look at her insurance gets into the call', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: TAKES_INSURANCE,
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const { ann, doc } = practice.people;
  // The patient holds the policy herself, under the last name "Sample". Saving another last name
  // below is what brings the notice.
  const insurance = { ...INSURANCE, relationship_to_patient: 'self', policy_holder_last_name: 'Sample' };
  await platform.writeDocument(ann.healthDocumentID, { insurance });
  const phone = await openPhone(practice, { as: ann, prepare: watchDevices() });
  const account = await openMyAccount(phone);
  await textField(account, 'Last Name').fill('Rivers');
  await account.getByRole('button', { name: 'Update' }).click();
  await expect(dialog(phone, 'Please re-verify your insurance')).toBeVisible();

  const called = await practice.addVisit({ state: 'submitted', patient: 'ann' });
  await platform.moveVisit(called, 'pending', doc);
  // The notice is still open and hasn't been answered. The prompt to join has to be usable all the
  // same.
  await joinCall(phone);
  await expect.poll(() => platform.call<object[]>('GET', `/video/${called.id}`)).toMatchObject([{ hasAudio: true }]);
  // Another page would have slid in by then.
  await phone.waitForTimeout(1500);
  expect(await heldDevices(phone)).toEqual(IN_CALL);
});

/** The mother's phone on Lea's page, with Tom in the queue, too. `call` has a child's provider call, which she reads. */
async function waitForBoth(platform: TestSwitches, openPhone: OpenPhone) {
  const practice = await platform.makePractice({
    people: FAMILY,
    visits: { lea: { state: 'submitted', patient: 'lea', provider: 'doc' } },
  });
  const { ann, doc, colleague } = practice.people;
  const phone = await openPhone(practice, { as: ann });
  await answer(phone, 'Your visit has been submitted', 'Okay');
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  // Added only once the phone is on Lea's page, so that the page opened for Lea's visit and not
  // for Tom's.
  const tom = await practice.addVisit({ state: 'submitted', patient: 'tom', provider: 'colleague' });
  // Pairs each child's visit with the provider who calls: Lea's with `doc`, Tom's with
  // `colleague`.
  const visits = { Lea: [practice.visits.lea, doc], Tom: [tom, colleague] } as const;
  const prompt = dialog(phone, 'Ready to Join');
  return {
    phone,
    prompt,
    // Returns only when the prompt names the child, so two calls in a row are surely taken in that
    // order.
    async call(child: keyof typeof visits) {
      await platform.moveVisit(visits[child][0], 'pending', visits[child][1]);
      await expect(prompt).toContainText(child);
    },
    // No provider has a phone open in these tests, so the single member of the room is the mother.
    expectInCall: (child: keyof typeof visits) =>
      expect.poll(() => platform.call<object[]>('GET', `/video/${visits[child][0].id}`)).toHaveLength(1),
  };
}

for (const [first, second] of [
  ['Tom', 'Lea'],
  ['Lea', 'Tom'],
] as const) {
  test(`a mother who waits for Lea when ${first} is called, and then ${second}, hears of both`, async ({
    platform,
    openPhone,
  }) => {
    const { phone, prompt, call, expectInCall } = await waitForBoth(platform, openPhone);
    await call(first);
    await call(second);
    // The prompt names whoever was called last, so this joins the second child's call. The first
    // child must then be offered again instead of being forgotten.
    await joinCall(phone);
    await expectInCall(second);
    await expect(prompt).toContainText(first);
  });
}

test('a mother whose connection broke hears that her child is called, though an older list comes afterwards', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: FAMILY });
  const { ann, doc } = practice.people;
  const phone = await openPhone(practice, { as: ann });
  // For the home page, and to catch up once subscribed.
  const countLists = async () => (await practice.requests()).filter(({ query }) => query.status === 'waiting').length;
  // Both lists have to be through before the holds below are set, or one of them would be caught
  // in place of the list that follows the broken connection.
  await expect.poll(countLists).toBe(2);
  // Keeps back the answer about the single visit that the phone asks for when Lea's is added.
  // Until it is let go, the phone hasn't got the visit by this way.
  const heldVisit = await holdAnswer(phone, /\/visits\/\d+$/);
  const lea = await practice.addVisit({ state: 'submitted', patient: 'lea', provider: 'doc' });
  const handOnVisit = await heldVisit();
  const heldList = await holdAnswer(phone, /status=waiting/);
  // The phone connects again and asks for the list once more. That request comes before Lea is
  // called, so its answer is out of date when it arrives at the end.
  await platform.dropConnections(ann);
  const handOnList = await heldList();
  // The order matters from here on: first the visit, then the call, and the older list last. The
  // list must not take the prompt away again.
  await handOnVisit();
  await platform.moveVisit(lea, 'pending', doc);
  const prompt = dialog(phone, 'Ready to Join');
  await expect(prompt).toContainText('Lea');
  await handOnList();
  // The prompt would have closed by then.
  await phone.waitForTimeout(1500);
  await expect(prompt).toContainText('Lea');
});

test('a mother who joins one of two calls is not led into the other while the answer takes long', async ({
  platform,
  openPhone,
}) => {
  const { phone, prompt, call, expectInCall } = await waitForBoth(platform, openPhone);
  await call('Lea');
  await call('Tom');
  // `route.fetch` lets the server take the step at once, while the phone waits another 1.5 seconds
  // for the answer. In that gap the prompt must keep naming Tom and not move on to Lea, or the
  // mother would be led into the wrong call.
  await phone.route(/transition/, async (route) => {
    const response = await route.fetch();
    // Meanwhile a push event tells of the step.
    await phone.waitForTimeout(1500);
    await expect(prompt).toContainText('Tom');
    await route.fulfill({ response });
  });
  await joinCall(phone);
  await expectInCall('Tom');
});

test("a mother who is called to her second child's visit from the survey of the first gets there with one press", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: FAMILY,
    visits: {
      first: { state: 'active', patient: 'lea', provider: 'doc' },
      next: { state: 'submitted', patient: 'tom', provider: 'doc' },
    },
  });
  const { ann, doc } = practice.people;
  const { first, next } = practice.visits;
  const phone = await openPhone(practice, { as: ann, inCall: first, prepare: watchDevices() });
  // The first call must be running before the provider ends it, or the phone might never come to
  // the survey.
  await expect.poll(() => heldDevices(phone)).toEqual(IN_CALL);
  await platform.moveVisit(first, 'completed', doc);
  await expect(shownPage(phone, 'VisitSurveyPage')).toBeVisible();

  await platform.moveVisit(next, 'pending', doc);
  // Joins once and from the survey page. A phone that needed a second press would never show up in
  // the room of the next visit.
  await joinCall(phone);
  await expect
    .poll(() => platform.call<object[]>('GET', `/video/${next.id}`))
    .toMatchObject([{ userID: ann.id, hasAudio: true }]);
});
