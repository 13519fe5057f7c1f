import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import { APIError } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { InstanceOf } from '#/framework/component/types';
import { replaceFacility } from '#/phone/facility';
import { NoViewerError } from '#/phone/files/file-types';
import { files } from '#/phone/files/files';
import { settle } from '#/testing/fake-time';
import { renderWithModals } from '#/testing/render-with-modals';
import { VideoChatActions } from './video-chat-actions';

beforeEach(() => jest.useFakeTimers());

const Host = componentFactory('Host', ({ Parent }) => class Host extends Parent {}, { mixins: [VideoChatActions] });

const STATE_AFTER: Record<string, string> = {
  confirm: 'confirmed',
  initiate: 'pending',
  begin_impending: 'submitted',
  start: 'active',
  cancel: 'canceled',
};

function setUp(state: string, role = 'patient') {
  const visit = { id: 7, state, patient_id: 1 };
  const patient = {
    id: 1,
    role,
    email: 'ann@example.test',
    vault_vault_id: 'v',
    vault_health_doc_id: 'd',
    vault_access_token: 't',
  };
  const reference = createRef<InstanceOf<typeof Host>>();
  const view = renderWithModals(<Host ref={reference} />, {
    state: { data: { users: [patient], visits: [visit], session: { masterUserID: 1, currentUserID: 1 } } },
  });
  const host = reference.current;
  if (!host) throw new Error('No host');
  const { ombrixAPI } = view.app.api;
  jest.spyOn(console, 'info').mockImplementation(() => {});
  jest.spyOn(view.app.api.zemloxAPI, 'getPHIDocument').mockResolvedValue({});
  jest.spyOn(ombrixAPI, 'getVisit').mockResolvedValue({ visit, visits: [visit] } as never);
  const loadVisitTypes = jest.spyOn(ombrixAPI, 'getVisitTypes').mockResolvedValue({ data: {} } as never);
  const step = jest
    .spyOn(ombrixAPI, 'updateVisitState')
    .mockImplementation(async (args) => STATE_AFTER[args.state] ?? '');
  return {
    ...view,
    host,
    visit,
    step,
    loadVisitTypes,
    sent: () => step.mock.calls.map(([args]) => args.state),
    storedState: () => view.store.selectors.getVisit(view.store.getState(), 7)?.state,
  };
}

test.each([
  ['submitted', false, ['confirm', 'initiate'], 'pending'],
  ['confirmed', false, ['initiate'], 'pending'],
  ['impending', true, ['begin_impending'], 'submitted'],
  ['pending', true, ['start'], 'active'],
])('a double start of a %s visit (patient: %s) sends %j once', async (state, isPatient, transitions, result) => {
  const { host, visit, app, sent, storedState } = setUp(state);
  await settle(() => Promise.all([host.startVisit(visit, isPatient), host.startVisit(visit, isPatient)]));
  expect([sent(), storedState(), app.toasts]).toEqual([transitions, result, []]);
  expect(app.navigation.navigateTo.mock.calls).toEqual([[{ flow: 'visit', reset: true }]]);
});

test.each([
  ['canceled', 'canceled'],
  ['confirmed', 'pending'],
])('a state "%s" pushed during the start leaves the visit %s', async (pushed, result) => {
  const { host, visit, store, step, storedState } = setUp('submitted');
  step.mockImplementationOnce(async () => {
    await store.dispatch(store.actions.updateVisits({ id: 7, state: pushed }));
    return 'confirmed';
  });
  await settle(() => host.startVisit(visit));
  expect(storedState()).toBe(result);
});

test.each([
  ['Taken already', 'patient', [], ['Taken already']],
  ['preauth-error', 'patient', [[{ flow: 'preAuth' }]], []],
  ['no-card-on-file', 'physician', [], [expect.stringContaining('payment card')]],
])('a start refused with "%s" for a %s never opens the call', async (message, role, routes, toasts) => {
  const { host, visit, app, step, sent, storedState } = setUp('submitted', role);
  step.mockRejectedValue(new APIError(message, { response: { status: 402 } }));
  await settle(() => host.startVisit(visit));
  expect([sent(), storedState()]).toEqual([['confirm'], 'submitted']);
  expect(app.navigation.navigateTo.mock.calls).toEqual(routes);
  expect(app.toasts.map((toast) => toast.message)).toEqual(toasts);
});

test('a visit that failed to load, or that another has overtaken, is not started', async () => {
  const { host, visit, app, sent, loadVisitTypes } = setUp('submitted');
  loadVisitTypes.mockRejectedValueOnce(new Error('No network'));
  await settle(() => host.startVisit(visit));
  await settle(() => Promise.all([host.startVisit(visit), host.loadVisitIntoSession({ ...visit, id: 8 })]));
  expect(sent()).toEqual([]);
  expect(app.toasts).toMatchObject([{ message: 'No network' }]);
});

test('cancelling asks once, and asks again after the question was swept away', async () => {
  const { host, visit, app, stack, storedState } = setUp('submitted');
  const answers: unknown[] = [];
  await act(async () => void answers.push(host.cancelVisit(visit), host.cancelVisit(visit)));
  expect(stack.getModals()).toHaveLength(1);
  act(() => stack.popAllModals());
  await settle(() => {});
  await act(async () => void answers.push(host.cancelVisit(visit)));
  await userEvent.press(await screen.findByText('Yes'));

  await waitFor(() => expect(app.navigation.navigateTo).toHaveBeenCalled());
  expect([await Promise.all(answers), storedState()]).toEqual([[false, undefined, true], 'canceled']);
});

test('an appointment that is to be canceled is not said to leave the waiting room', async () => {
  const { host, visit } = setUp('scheduled');
  await act(async () => void host.cancelVisit(visit));
  expect(await screen.findByText('Are you sure you want to cancel this appointment?')).toBeOnTheScreen();
});

test('a failed summary download says so once, and a missing viewer offers the app store', async () => {
  const { host, visit, app } = setUp('completed');
  jest
    .spyOn(app.api.ombrixAPI, 'downloadVisitSummaryPDF')
    .mockRejectedValueOnce(new Error('No network'))
    .mockResolvedValue({ document: { path: 'summary.pdf' } } as never);
  replaceFacility(files, { openFile: () => Promise.reject(new NoViewerError('application/pdf', 'pdf')) });
  await settle(() => host.downloadVisitSummary(visit));
  expect(app.toasts).toMatchObject([{ message: 'No network' }]);
  await settle(() => host.downloadVisitSummary(visit));
  expect(app.toasts).toEqual([]);
  expect(screen.getByText('Support Needed')).toBeTruthy();
});
