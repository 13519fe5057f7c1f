import { act, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import { APIError } from '#/api/api-error';
import type { VisitRecord } from '#/core/records/visit';
import type { InstanceOf } from '#/framework/component/types';
import type { StoreDataPayload } from '#/store/data-store';
import { renderComponent } from '#/testing/render';
import { PatientHomeBasePage } from './patient-home-base-page';

const users = [
  { id: 1, role: 'patient', email: 'ann@example.test', vault_health_doc_id: 'ann-doc' },
  { id: 2, role: 'patient', email: 'ann@example.test', vault_health_doc_id: 'kid-doc' },
  { id: 3, role: 'physician', email: 'doc@example.test' },
];
const due: VisitRecord = { id: 7, state: 'impending', scheduled_at: '2027-01-05T10:00Z', preferred_physician_id: 3 };

async function renderHome(userID: number, visit: VisitRecord, phi: StoreDataPayload['phi'] = []) {
  const ref = createRef<InstanceOf<typeof PatientHomeBasePage>>();
  const session = { masterUserID: userID, currentUserID: userID, visit: { visitID: visit.id, patientID: 1 } };
  const { app, store } = renderComponent(<PatientHomeBasePage ref={ref} />, {
    state: { data: { users, phi, visits: [visit], session } },
  });
  await act(() => new Promise((resolve) => setTimeout(resolve)));
  if (!ref.current) throw new Error('The page did not mount');
  return { app, store, page: ref.current, getVisit: () => store.selectors.getCurrentVisit(store.getState()) };
}

beforeEach(() => jest.spyOn(console, 'info').mockImplementation(() => {}));

test.each([
  ['a patient', 1, 2],
  ['a provider', 3, 0],
])('with a visit due and unconfirmed, %s (user %i) gets %i prompts', async (_who, userID, count) => {
  const { app } = await renderHome(userID, { ...due, needs_patient_confirmation: true });
  expect(app.modals).toHaveLength(count);
});

test('a refused cancellation leaves nobody named as having canceled', async () => {
  const { app, store, page, getVisit } = await renderHome(1, due);
  jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue({ visit: due, visits: [due] } as never);
  jest
    .spyOn(app.api.ombrixAPI, 'updateVisitState')
    .mockRejectedValue(new APIError('Too late', { response: { status: 422 } }));

  await act(async () => {
    page.onCancelVisit(due);
    await app.confirms[0]?.onConfirm?.({ result: 1 });
    expect(getVisit()?.canceled_by).toBe('patient');
    await store.finalizeDispatch();
  });
  await waitFor(() => expect(app.toasts).toMatchObject([{ type: 'error', message: 'Too late' }]));
  expect(getVisit()).toMatchObject({ state: 'impending', canceled_by: null });
});

describe('choosing another patient for a request', () => {
  const draft: VisitRecord = { id: 7, state: 'unsubmitted', patient_id: 1, pricing: { total: 40 } };

  async function prepare() {
    const home = await renderHome(1, draft, [
      { id: 'ann-doc', vaultID: 'v' },
      { id: 'kid-doc', vaultID: 'v' },
    ]);
    jest
      .spyOn(home.app.api.zemloxAPI, 'getPHIDocument')
      .mockImplementation(async (_holder, record) => ({ insurance: { policy_number: String(record?.id) } }));
    const getSession = () => home.store.getState().data.session;
    return { ...home, getSession, update: jest.spyOn(home.app.api.ombrixAPI, 'updateVisitPatient') };
  }

  const changed = { visits: [{ ...draft, patient_id: 2 }], users: [], addresses: [], phi: [], pharmacies: [] };

  test("sends the new patient's insurance and drops the price", async () => {
    const { page, update, getVisit, getSession } = await prepare();
    update.mockResolvedValue(changed);

    await act(() => page.selectPatientAction(2));
    expect(update).toHaveBeenCalledWith({ visitID: 7, patientID: 2, insurance: { policy_number: 'kid-doc' } });
    expect(getVisit()?.pricing).toEqual({});
    expect(getSession()).toMatchObject({ currentUserID: 2, visit: { patientID: 2 } });
  });

  test('changes neither the person nor the visit of a page that they have gone on to meanwhile', async () => {
    const { store, page, update, getSession } = await prepare();
    jest.spyOn(page, 'hasBeenLeft').mockReturnValue(true);
    update.mockImplementation(async () => {
      await store.multiDispatchUpdate({ data: { session: { visit: { visitID: 8, patientID: 1 } } } });
      return changed;
    });

    await act(() => page.selectPatientAction(2));
    expect(getSession()).toMatchObject({ currentUserID: 1, visit: { visitID: 8, patientID: 1 } });
  });

  test.each([
    ['to the request gives it back', 'requestVisit', [2, 1]],
    ['elsewhere keeps the choice', 'account', [2]],
  ] as const)('that is answered to somebody who has gone on %s', async (_where, flow, patients) => {
    const { app, page, update, getVisit } = await prepare();
    jest.spyOn(page, 'hasBeenLeft').mockReturnValue(true);
    Object.assign(app.getNavigationService(), { getCurrentFlow: () => flow });
    update.mockResolvedValue(changed);

    await act(() => page.selectPatientAction(2));
    expect(update.mock.calls.map(([{ patientID }]) => patientID)).toEqual(patients);
    expect(getVisit()?.patient_id).toBe(patients.at(-1));
  });

  test('changes nothing when the server refuses', async () => {
    const { page, update, getSession } = await prepare();
    update.mockRejectedValue(new Error('No'));

    await act(() => expect(page.selectPatientAction(2)).rejects.toThrow('No'));
    expect(getSession()).toMatchObject({ currentUserID: 1, visit: { patientID: 1 } });
  });
});

test.each([
  [false, { flow: 'editVisit', page: 'ScheduleVisitPage' }],
  [true, { flow: 'confirmVisit' }],
])('rescheduling (confirmation needed: %s) drops a time picked earlier and opens %j', async (needed, route) => {
  const visit = { ...due, state: 'scheduled', needs_patient_confirmation: needed };
  const { store, page } = await renderHome(1, visit);
  jest.spyOn(page, 'loadVisitIntoSession').mockResolvedValue(true);
  const navigateTo = jest.spyOn(page, 'navigateTo').mockResolvedValue(undefined);
  await act(() => store.dispatch(store.actions.updateSessionVisitScheduledAt('2027-02-01T10:00Z')));

  await act(() => page.onRescheduleVisit(visit).then(() => store.finalizeDispatch()));
  expect(navigateTo).toHaveBeenCalledWith(route);
  expect(store.getState().data.session.visit.scheduledAt).toBeFalsy();
});
