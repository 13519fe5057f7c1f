import { pass } from '#/testing/fake-time';
import { installMemoryVideo } from '#/testing/memory-video';
import { renderPage } from '#/testing/render-page';
import './video-chat-page';

const [PATIENT, PROVIDER, VISIT] = [1, 2, 70];

beforeEach(() => {
  jest.useFakeTimers();
  // There is no room to connect to, and no page to go on to.
  for (const level of ['log', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

test.each<[string, number, string, number | string, string[]]>([
  ['patient', PATIENT, 'their provider', PROVIDER, ['Your provider has declined your visit.']],
  ['patient', PATIENT, 'themselves on another device', PATIENT, []],
  ['patient', PATIENT, 'themselves, as this device notes it', 'patient', []],
  ['provider', PROVIDER, 'the patient', PATIENT, ['Your patient has canceled your visit.']],
  ['provider', PROVIDER, 'themselves on another device', PROVIDER, []],
])('a %s (%i) whose visit is canceled by %s (%s) reads %j', async (_role, userID, _who, canceled_by, messages) => {
  installMemoryVideo(userID);
  const state = {
    data: {
      users: [
        { id: PATIENT, role: 'patient', email: 'ann@example.test' },
        { id: PROVIDER, role: 'physician', email: 'doc@example.test' },
      ],
      visits: [{ id: VISIT, state: 'submitted', patient_id: PATIENT, preferred_physician_id: PROVIDER }],
      session: { currentUserID: userID, masterUserID: userID, visit: { visitID: VISIT } },
    },
  };
  const { app, updateStore } = await renderPage({ flow: 'visit', page: 'VideoChatPage' }, { state });
  await updateStore({ data: { visits: [{ id: VISIT, state: 'canceled', canceled_by }] } });
  await pass(2000);
  expect(app.toasts.map(({ message }) => message)).toEqual(messages);
});
