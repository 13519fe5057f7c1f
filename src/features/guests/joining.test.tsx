import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import { catchUpOnAttendees } from '#/push/catch-up';
import { launchApp, type RunningApp } from '#/testing/launch-app';
import {
  beginUnanswered,
  goOffline,
  holdAnswers,
  makePractice,
  pageOf,
  run,
  SIGN_IN,
  userIDOf,
} from '#/testing/session-setting';
import type { VisitState } from '../../../practice/data/visit';

const WAITING = 'attendee/AttendeeWaitingPage';
const IN_CALL = 'visit/VideoChatPage';

async function ask(person: { token: string }, route: string, body: object = {}) {
  const [method = '', path = ''] = route.split(' ');
  const headers = { 'Content-Type': 'application/json', 'Secure-Authentication-Token': person.token };
  const text = JSON.stringify(body);
  const answer = await http.request({
    method: method as 'POST',
    url: `https://practice.test${path}`,
    headers,
    body: text,
    timeLimit: 10_000,
  });
  return JSON.parse(answer.text || 'null');
}

/** Ann's running visit, into which Doc has invited somebody. */
async function invite(target = '(503) 555-0177', state: VisitState = 'active') {
  const practice = await makePractice({
    preferences: { multiparty_visits_enabled: true },
    people: { bob: {}, stranger: {}, doc: { role: 'physician' } },
    visits: { visit: { state, patient: 'ann' } },
  });
  const { people, handle } = practice;
  const attendees = `/api/v3/visits/${Object.values(practice.visits)[0]?.id}/attendees`;
  const email = target === 'bob' ? people.bob.email : undefined;
  await ask(people.doc, `POST ${attendees}`, { kind: email ? 'email' : 'sms', target: email ?? target });
  const outbox: { link: string }[] = JSON.parse(
    (
      await http.request({
        method: 'GET',
        url: `https://practice.test/__test/practices/${handle}/outbox`,
        headers: {},
        timeLimit: 10_000,
      })
    ).text,
  );
  const link = outbox.at(-1)?.link ?? '';
  const membershipID = new URL(link).searchParams.get('membership_id');
  return {
    people,
    handle,
    link,
    id: practice.visits.visit?.id,
    allow: () => ask(people.doc, `POST ${attendees}/${membershipID}/allow`),
    remove: (app: RunningApp) => ask(people.doc, `DELETE ${attendees}/${userIDOf(app)}`),
  };
}

beforeEach(() => jest.spyOn(console, 'info').mockImplementation(() => {}));

const intentParamsOf = (app: RunningApp) => app.store.getState().ui.intentParams;
const reach = (app: RunningApp, page: string) => waitFor(() => expect(pageOf(app)).toBe(page), { timeout: 10_000 });

test('a guest whose admission was missed asks again once connected, and enters without the vault', async () => {
  const { handle, link, allow } = await invite();
  const { app } = await launchApp({ practiceHandle: handle, intentURI: link });
  expect(pageOf(app)).toBe(WAITING);
  await allow();
  const vault = jest.spyOn(app.API.zemloxAPI, 'getPHIDocument').mockRejectedValue(new Error('The vault refuses'));
  await run(app, () => app.emit('pushSubscribed'));
  await reach(app, IN_CALL);
  expect(vault).not.toHaveBeenCalled();
  expect(app.store.selectors.getCurrentVisit(app.store.getState())?.state).toBe('active');
  expect(intentParamsOf(app)).toEqual({});
});

test('a guest who was in the call before is let in again', async () => {
  const { handle, link, allow } = await invite();
  const { app } = await launchApp({ practiceHandle: handle, intentURI: link });
  const join = jest.spyOn(app.API.ombrixAPI, 'joinVisitAttendee');
  const id = new URL(link).searchParams.get('membership_id') ?? '';
  const hearOfAdmission = () =>
    run(app, () => app.store.multiDispatchUpdate({ data: { visit_attendees: [{ id, status: 'allowed' }] } }));
  await hearOfAdmission();
  await waitFor(() => expect(join).toHaveBeenCalledTimes(1));
  expect(await join.mock.results[0]?.value).toMatchObject({ status: 'waiting_for_permission' });
  await allow();
  await hearOfAdmission();
  await reach(app, IN_CALL);
});

test('a failure to enter is shown, and tried again by a press and by itself', async () => {
  const { handle, link, allow } = await invite();
  const { app } = await launchApp({ practiceHandle: handle, intentURI: link });
  await allow();
  const failure = new Error('Out of order');
  const getVisit = jest.spyOn(app.API.ombrixAPI, 'getVisit');
  getVisit.mockRejectedValueOnce(failure).mockRejectedValueOnce(failure);
  await run(app, () => app.emit('pushSubscribed'));
  expect(await screen.findByText('Out of order.')).toBeTruthy();
  fireEvent.press(await screen.findByText('Try Again'));
  await reach(app, IN_CALL);
});

test.each([408, 429, 500])('a server that answers %i turns no waiting guest away', async (status) => {
  const { handle, link } = await invite();
  const { app } = await launchApp({ practiceHandle: handle, intentURI: link });
  const guest = userIDOf(app);
  const answer = new APIError('Not now', { response: { status, body: { status, error: 'Not now' } } });
  jest.spyOn(app.API.ombrixAPI, 'joinVisitAttendee').mockRejectedValueOnce(answer);
  await run(app, () => app.emit('pushSubscribed'));
  expect(await screen.findByText('Not now.')).toBeTruthy();
  expect([pageOf(app), userIDOf(app)]).toEqual([WAITING, guest]);
});

test('a guest who was turned away while the connection was down reads so, signed out', async () => {
  const { handle, link, remove } = await invite();
  const { app } = await launchApp({ practiceHandle: handle, intentURI: link });
  await remove(app);
  await run(app, () => app.emit('pushSubscribed'));
  await reach(app, 'attendee/AttendeeDenyPage');
  expect([userIDOf(app), intentParamsOf(app)]).toEqual([null, {}]);
});

test('a guest who was removed while the connection was down learns it afterwards', async () => {
  const { handle, link, allow, remove } = await invite();
  const { app } = await launchApp({ practiceHandle: handle, intentURI: link });
  await allow();
  await run(app, () => app.emit('pushSubscribed'));
  await reach(app, IN_CALL);
  const getStatus = () => {
    const { selectors, getState } = app.store;
    return selectors.getVisitAttendeeForCurrentUser(getState(), selectors.getCurrentVisit(getState()))?.status;
  };
  await run(app, () => catchUpOnAttendees(app));
  expect(getStatus()).toBe('allowed');
  await remove(app);
  await run(app, () => catchUpOnAttendees(app));
  expect(getStatus()).toBe('removed');
});

test('a guest who restarts is back in the call, and outside it is signed out', async () => {
  const { handle, link, allow } = await invite();
  const first = await launchApp({ practiceHandle: handle, intentURI: link });
  const sessionToken = first.app.API.ombrixAPI.getAuthToken();
  first.unmount();
  await allow();
  const second = await launchApp({ practiceHandle: handle, sessionToken });
  expect(pageOf(second.app)).toBe(IN_CALL);
  second.unmount();

  const waiting = await invite();
  const third = await launchApp({ practiceHandle: waiting.handle, intentURI: waiting.link });
  const token = third.app.API.ombrixAPI.getAuthToken();
  third.unmount();
  const { app } = await launchApp({ practiceHandle: waiting.handle, sessionToken: token });
  expect([pageOf(app), userIDOf(app)]).toEqual([SIGN_IN, null]);
});

test('the page reached by a refused link tells why, and nothing of the link stays', async () => {
  const { handle, link } = await invite();
  const forged = link.replace(/token=\w+/, 'token=forged');
  const { app } = await launchApp({ practiceHandle: handle, intentURI: forged });
  expect([pageOf(app), intentParamsOf(app)]).toEqual([SIGN_IN, {}]);
  expect(app.getToasts()[0]?.toastItem.message).toMatch(/not authorized to join/);
});

/** Opens the link while the server can't be reached. The answer ends that. */
async function openOffline(app: RunningApp, link: string) {
  const { request } = { ...http };
  goOffline();
  await run(app, () => app.handleIntentURI(link));
  expect(app.getToasts()[0]?.toastItem.message).toMatch(/could not be reached/);
  return () => replaceFacility(http, { request });
}

test('a guest whose link gets no answer asks again with a press', async () => {
  const { handle, link } = await invite();
  const { app } = await launchApp({ practiceHandle: handle });
  await app.loadLaterCode();
  const goOnline = await openOffline(app, link);
  const askAgain = () => run(app, () => fireEvent.press(screen.getByText('Try Again')));
  await askAgain();
  expect(pageOf(app)).toBe('attendee/AttendeeErrorPage');
  goOnline();
  await askAgain();
  await reach(app, WAITING);
});

test('a guest who taps the link twice on a slow network waits to be let in', async () => {
  const { handle, link } = await invite();
  const { app } = await launchApp({ practiceHandle: handle });
  await app.loadLaterCode();
  const tapLink = () => beginUnanswered(app, /sign_in/, () => app.handleIntentURI(link));
  const [endFirst, endSecond] = [await tapLink(), await tapLink()];
  await endFirst();
  await endSecond();
  await reach(app, WAITING);
});

test('somebody with an account, whose link gets no answer, is at home', async () => {
  const { handle, link, people } = await invite('bob');
  const { app } = await launchApp({ practiceHandle: handle, sessionToken: people.bob.token });
  await openOffline(app, link);
  expect([pageOf(app), userIDOf(app)]).toEqual(['patientHome/UpcomingVisitPage', people.bob.id]);
});

test.each(['active', 'pending'] as const)(
  'a provider who was offline while the visit was %s hears of the guest who asked meanwhile',
  async (state) => {
    const { handle, link, people, id } = await invite(undefined, state);
    const guest = await launchApp({ practiceHandle: handle, intentURI: link });
    expect(pageOf(guest.app)).toBe(WAITING);
    guest.unmount();
    const { app } = await launchApp({ practiceHandle: handle, sessionToken: people.doc.token });
    await app.store.multiDispatchUpdate({ data: { visits: [{ id, state }], session: { visit: { visitID: id } } } });
    await run(app, () => catchUpOnAttendees(app));
    expect(app.store.selectors.getPendingVisitAttendeesWithUsers(app.store.getState())).toHaveLength(1);
  },
);

/** Fills in the form that somebody else's invitation brings up. */
async function giveName(app: RunningApp) {
  await waitFor(() => expect(pageOf(app)).toBe('attendee/AttendeeJoinPage'));
  fireEvent.changeText(await screen.findByTestId('firstName'), 'Gus');
  fireEvent.changeText(screen.getByTestId('lastName'), 'Lee');
  await run(app, () => fireEvent.press(screen.getByTestId('joinVisit')));
}

test("somebody else's invitation takes nobody's session without a press", async () => {
  const { handle, link } = await invite();
  const home = await makePractice({ people: { doc: { role: 'physician' } }, visits: { now: { state: 'active' } } });
  const { ann } = home.people;
  const { app } = await launchApp({ practiceHandle: home.handle, sessionToken: ann.token });
  await run(app, () => app.handleIntentURI(link));
  await run(app, async () => fireEvent.press(await screen.findByText('Cancel')));
  await reach(app, IN_CALL);
  expect(intentParamsOf(app)).toEqual({});
  await run(app, () => app.handleIntentURI(link));
  expect([userIDOf(app), app.getCurrentPracticeHandle()]).toEqual([ann.id, home.handle]);
  await giveName(app);
  await reach(app, WAITING);
  expect([userIDOf(app) === ann.id, app.getCurrentPracticeHandle()]).toEqual([false, handle]);
});

test('who goes back from the form while joining does not stay on a page of their former session', async () => {
  const { handle, link, people } = await invite();
  const { app } = await launchApp({ practiceHandle: handle, sessionToken: people.stranger.token });
  await run(app, () => app.handleIntentURI(link));
  const { asked, release } = holdAnswers(/join/);
  const joining = giveName(app);
  await asked;
  await app.navigateBack();
  expect([pageOf(app), userIDOf(app)]).toEqual(['patientHome/HelpPage', people.stranger.id]);
  release();
  await joining;
  await reach(app, WAITING);
});

test('an invited person with an account signs in where somebody else was signed in, and then waits', async () => {
  const { handle, link, people } = await invite('bob');
  const { app } = await launchApp({ practiceHandle: handle, sessionToken: people.stranger.token });
  await run(app, () => app.handleIntentURI(link));
  await giveName(app);
  await reach(app, SIGN_IN);
  expect(intentParamsOf(app).email).toBe(people.bob.email);

  await run(app, () => app.login(people.bob, { navigate: false }));
  expect(app.store.getState().ui.redirectBack).toMatchObject({ flow: 'attendee', page: 'AttendeeJoinPage' });
});
