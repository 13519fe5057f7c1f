import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import '#/application/pages/guests-pages';
import '#/application/pages/video-pages';
import type { GuestSession } from '#/component/application-services';
import { createResolvable } from '#/core/utils/promises';
import { renderPage } from '#/testing/render-page';
import { createStandInApplication } from '#/testing/stand-in-application';

const DOC = { id: 2, role: 'physician', full_name: 'Dana Reyes', email: 'doc@example.test', primary_practice_id: 5 };
const session = { masterUserID: DOC.id, currentUserID: DOC.id };
const until = (check: () => unknown) => waitFor(check, { timeout: 5000 });
const press = (name: string) =>
  act(async () => {
    fireEvent.press(screen.getByRole('button', { name }));
  });
const fill = (label: string, text: string) =>
  act(async () => {
    fireEvent(screen.getByLabelText(label), 'focus');
    fireEvent.changeText(screen.getByLabelText(label), text);
    fireEvent(screen.getByLabelText(label), 'blur');
  });

beforeEach(() => {
  for (const name of ['info', 'log', 'warn'] as const) jest.spyOn(console, name).mockImplementation(() => {});
});
afterEach(() => jest.restoreAllMocks());

const PAYLOAD = { addresses: [], phi: [], pharmacies: [], users: [], visits: [] };

test('somebody new can be typed without the list of patients, and a failed start keeps them', async () => {
  const app = createStandInApplication();
  const api = app.api.ombrixAPI;
  jest.spyOn(api, 'getScheduableUsers').mockRejectedValue(new Error('No list'));
  const visit = { visit_id: 7, physician_id: 2, dynamic_data: { attendees: { new: [{ id: 9 }], existing: [] } } };
  jest.spyOn(api, 'getVisitTokBoxInfo').mockReturnValue(new Promise(() => {}));
  const create = jest.spyOn(api, 'createQuickVisit').mockRejectedValueOnce(new Error('Offline'));
  create.mockResolvedValue(visit);
  jest.spyOn(api, 'getVisits').mockResolvedValue(PAYLOAD);
  await renderPage({ flow: 'createQuickVisit' }, { app, state: { data: { users: [DOC], session } } });
  await until(() => expect(app.toasts).toMatchObject([{ message: 'No list' }]));

  for (const text of ['Eve Moss', 'Eve Moss (eve@x)']) {
    await fill('Attendee name', text);
    await until(() => expect(screen.getByRole('button', { name: 'Start Visit' })).toBeEnabled());
    await press('Start Visit');
    await until(() => expect(app.toasts.at(-1)?.message).toMatch(/Please choose a patient, or type/));
  }
  expect(create).not.toHaveBeenCalled();

  await fill('Attendee name', 'Eve Moss (eve@x.test)');
  await press('Start Visit');
  await until(() => expect(app.toasts.at(-1)?.message).toBe('Offline'));
  expect(screen.getByLabelText('Attendee name')).toHaveDisplayValue('Eve Moss (eve@x.test)');
  await until(() => expect(screen.getByRole('button', { name: 'Start Visit' })).toBeEnabled());
  await act(async () => {
    fireEvent.press(screen.getByRole('button', { name: 'Start Visit' }));
    fireEvent.press(screen.getByRole('button', { name: 'Start Visit' }));
  });
  await until(() => expect(app.getNavigationService().getCurrentFlow()).toBe('visit'));
  expect(create).toHaveBeenCalledTimes(2);
  expect(create.mock.lastCall?.[0]).toMatchObject({ provider: { id: 2 }, patient: { id: '', email: 'eve@x.test' } });
  const { selectors, getState } = app.store;
  expect(selectors.getCurrentVisit(getState())).toMatchObject({ id: 7, kind: 'quick', state: 'pending' });
  expect(selectors.getCurrentVisitPatientID(getState())).toBe(9);
});

test('a start whose answer was lost leads into the visit that it opened, not into an earlier one', async () => {
  const app = createStandInApplication();
  const api = app.api.ombrixAPI;
  jest.spyOn(api, 'getScheduableUsers').mockResolvedValue([]);
  jest.spyOn(api, 'getVisitTokBoxInfo').mockReturnValue(new Promise(() => {}));
  const create = jest.spyOn(api, 'createQuickVisit').mockRejectedValue(new Error('Offline'));
  const open = { kind: 'quick', state: 'submitted', preferred_physician_id: DOC.id };
  const users = [8, 9].map((id) => ({ id, role: 'attendee', email: `eve-${id}@x.test` }));
  const visits = [8, 9, 9].map((patient_id, index) => ({ ...open, id: 70 + index, patient_id }));
  const list = jest.spyOn(api, 'getVisits').mockRejectedValueOnce(new Error('Offline'));
  list.mockResolvedValue({ ...PAYLOAD, users, visits });
  const state = { data: { users: [DOC], visits: visits.slice(0, 2), session } };
  await renderPage({ flow: 'createQuickVisit' }, { app, state });

  await fill('Attendee name', 'Eve Moss (Eve-9@x.test)');
  await press('Start Visit');
  await until(() => expect(app.toasts).toMatchObject([{ message: expect.stringMatching(/known/) }]));
  await until(() => expect(screen.getByRole('button', { name: 'Start Visit' })).toBeEnabled());
  await press('Start Visit');
  await until(() => expect(app.getNavigationService().getCurrentFlow()).toBe('visit'));
  expect(create).toHaveBeenCalledTimes(1);
  expect(app.store.selectors.getCurrentVisitID(app.store.getState())).toBe(72);
});

test('a start that is answered late takes nobody out of the call that they have gone on to', async () => {
  const app = createStandInApplication();
  const api = app.api.ombrixAPI;
  jest.spyOn(api, 'getScheduableUsers').mockResolvedValue([]);
  jest.spyOn(api, 'getVisitTokBoxInfo').mockReturnValue(new Promise(() => {}));
  const answer = createResolvable<Awaited<ReturnType<typeof api.createQuickVisit>>>();
  const create = jest.spyOn(api, 'createQuickVisit').mockReturnValue(answer);
  const data = { users: [DOC], visits: [{ id: 3, state: 'active' }], session: { ...session, visit: { visitID: 3 } } };
  const { service, navigateTo } = await renderPage({ flow: 'createQuickVisit' }, { app, state: { data } });

  await fill('Attendee name', 'Eve Moss (eve@x.test)');
  await press('Start Visit');
  await until(() => expect(create).toHaveBeenCalled());
  await navigateTo({ flow: 'visit' });
  const route = service.getCurrentRoute();
  expect(route?.page).toBe('VideoChatPage');
  await act(async () => answer.resolve({ visit_id: 7, physician_id: 2 }));
  expect(app.store.selectors.getCurrentVisitID(app.store.getState())).toBe(3);
  expect(service.getCurrentRoute()).toBe(route);
});

test('a guest who has not agreed sends nothing, and two presses make one guest', async () => {
  const app = createStandInApplication();
  const join = jest.spyOn(app.api.ombrixAPI, 'joinQuickVisit').mockRejectedValueOnce(new Error('Offline'));
  join.mockResolvedValue({ user_data: { token: 'TOKEN', channel: 'own-channel' } });
  const visit = { kind: 'quick', state: 'pending', obfuscated_id: 'q-7' };
  const state = { data: { visits: [visit], session: { visit: { obfuscatedID: 'q-7' } } } };
  await renderPage({ flow: 'whoAreYou' }, { app, state });
  await fill('First Name', 'Gus');
  await fill('Last Name', 'Lee');
  await fill('Email', 'gus@x.test');
  await press('Next');
  await until(() => expect(app.toasts).toHaveLength(1));
  expect(join).not.toHaveBeenCalled();

  await act(async () => {
    fireEvent.press(screen.getByTestId('tos0'));
  });
  await press('Next');
  await until(() => expect(app.toasts.at(-1)?.message).toBe('Offline'));
  expect(screen.getByLabelText('First Name')).toHaveDisplayValue('Gus');
  await until(() => expect(screen.getByRole('button', { name: 'Next' })).toBeEnabled());
  await act(async () => {
    fireEvent.press(screen.getByRole('button', { name: 'Next' }));
    fireEvent.press(screen.getByRole('button', { name: 'Next' }));
  });
  await until(() => expect(app.enterAsGuest).toHaveBeenCalledTimes(1));
  expect(join).toHaveBeenCalledTimes(2);
  const guest: GuestSession = app.enterAsGuest.mock.lastCall?.[0];
  expect(guest).toMatchObject({
    token: 'TOKEN',
    channel: 'own-channel',
    user: { id: expect.stringMatching(/^H[0-9A-F]+$/), full_name: 'Gus Lee', role: 'patient', guest: true },
  });
  expect(JSON.stringify(app.events)).not.toContain('TOKEN');
});
