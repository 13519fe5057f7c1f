import { act } from '@testing-library/react-native';
import { createResolvable } from '#/core/utils/promises';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import type { MadePractice, PracticePlan } from '../../practice/test-switches/plans';
import { launchApp, type RunningApp, standInPage } from './launch-app';
import { usePracticePlatform } from './practice-api';

// Importing this gives a test file a practice platform, and stand-ins for the pages that a session leads to.
const platform = usePracticePlatform();

standInPage('auth', 'LoginPage', { authorizationRequired: 'auth', next: { flow: 'patientHome', page: 'HelpPage' } });
standInPage('auth', 'NotBelongToPracticePage', { authorizationRequired: false });
standInPage('auth', 'UnlockPromptPage', { authorizationRequired: false });
standInPage('setNewPassword', 'SetNewPasswordPage', { authorizationRequired: false });
standInPage('whoAreYou', 'WhoAreYouPage', { authorizationRequired: false });
standInPage('patientHome', 'HelpPage');
standInPage('account', 'SettingsPage', { firstInFlow: true });
standInPage('visit', 'VideoChatPage', { firstInFlow: true });

export const HOME = 'patientHome/HelpPage';
export const SIGN_IN = 'auth/LoginPage';

beforeEach(() => {
  jest.spyOn(console, 'log').mockImplementation(() => {});
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => jest.restoreAllMocks());

export async function makePractice<Person extends string = never>(plan: PracticePlan<Person> = {}) {
  const people = { ann: {}, ...plan.people };
  return platform.callSwitch<MadePractice<Person | 'ann'>>('/practices', { ...plan, people });
}

export async function launchSignedIn<Person extends string = never>(plan?: PracticePlan<Person>) {
  const practice = await makePractice(plan);
  const { ann } = practice.people;
  return { ...(await launchApp({ practiceHandle: practice.handle, sessionToken: ann.token })), practice, ann };
}

export const pageOf = ({ navigationService }: RunningApp) =>
  `${navigationService.getCurrentFlow()}/${navigationService.getCurrentPage()}`;
export const userIDOf = (app: RunningApp) => app.store.getState().data.session.masterUserID;
export const goOffline = () =>
  replaceFacility(http, { request: () => Promise.reject(new Error('Network request failed')) });

/** Runs a step of the app and lets the store's notices pass. */
export async function run(app: RunningApp, step: () => unknown) {
  await act(async () => {
    await step();
    await app.store.finalizeDispatch();
  });
}

/** Holds the answers to the matching requests back until the returned function is called. */
export function holdAnswers(pattern: RegExp) {
  const { request } = { ...http };
  const gate = createResolvable();
  const asked = createResolvable();
  replaceFacility(http, {
    async request(sent) {
      const answer = await request(sent);
      if (!pattern.test(sent.url)) return answer;
      asked.resolve();
      return gate.then(() => answer);
    },
  });
  return { asked, release: () => gate.resolve() };
}

/** Begins a step of the app that stays without these answers until the returned function is called. Later steps don't. */
export async function beginUnanswered(app: RunningApp, pattern: RegExp, step: () => Promise<unknown>) {
  const { request } = { ...http };
  const { asked, release } = holdAnswers(pattern);
  const end = step();
  await asked;
  replaceFacility(http, { request });
  return () => run(app, () => (release(), end));
}
