import type { HealthRecordReference } from '#/api/vault/health-records';
import { loadVisitIntoSession } from '#/component/load-visit';
import type { HealthDocument } from '#/core/records/health-record';
import type { InsuranceData } from '#/core/records/insurance';
import { createResolvable } from '#/core/utils/promises';
import { DataStore, type StoreOperation } from '#/store/data-store';

const guarantor = { id: 1, role: 'patient', email: 'family@example.test' };
const child = {
  ...guarantor,
  id: 2,
  is_dependent: true,
  creator_user_id: 1,
  vault_vault_id: 'vault',
  vault_health_doc_id: 'child',
};
const visit = { id: 10, state: 'scheduled', patient_id: 2, vault_id: 'vault', health_doc_id: 'visit' };
const reason = { name: 'reason', response: 'Cough' };
const description = { name: 'since', response: 'Monday' };

async function setUp(insurance: InsuranceData = { trading_partner_id: 'acme' }) {
  const store = new DataStore();
  await store.multiDispatchUpdate({
    data: { users: [guarantor, child], visits: [visit], session: { masterUserID: 1, currentUserID: 1 } },
  });
  const documents: Record<string, HealthDocument> = {
    child: { insurance },
    visit: { reason, description: [description] },
  };
  const vault = {
    getHealthDocument: async ({ documentID }: HealthRecordReference) => documents[documentID ?? ''],
    updateHealthDocument: jest.fn(async ({ documentID }: HealthRecordReference, changes: HealthDocument) => {
      documents[documentID ?? ''] = changes;
    }),
  };
  const component = {
    ...vault,
    getApp: () => vault,
    getStore: <Result>(operation: (store: StoreOperation) => Result) => store.storeOperation(operation),
    waitOn: <Result>(_name: string, work: () => Promise<Result>) => work(),
    ombrixAPI: jest.fn(async () => ({ data: { visit_types: [{ id: 3 }] } })),
  };
  return { store, component, session: () => store.getState().data.session };
}

describe('loading a visit', () => {
  test('fills the session, and the guarantor acts as the dependent', async () => {
    const { store, component, session } = await setUp();
    await loadVisitIntoSession(component, visit);

    expect(component.ombrixAPI).toHaveBeenCalledWith('getVisitTypes', { tradingPartnerID: 'acme', userID: 2 });
    expect(store.getState().data.visit_types).toHaveProperty('3');
    expect(session()).toMatchObject({
      currentUserID: 2,
      currentlySelectedPatientID: 2,
      currentlySelectedVisitID: 10,
      visit: { visitID: 10, patientID: 2, questions: [reason, description] },
    });
  });

  test('a running quick visit has no answers and leaves the current user', async () => {
    const { component, session } = await setUp();
    await loadVisitIntoSession(component, { ...visit, kind: 'quick', state: 'active' });
    expect(session()).toMatchObject({ currentUserID: 1, visit: { visitID: 10, questions: [] } });
  });

  test.each([
    ['their own', 1, 1],
    ["another dependent's", 3, 1],
    ["that dependent's", 2, 2],
  ])('who acts for a dependent and is called to %s visit is user %p', async (_whose, patient_id, currentUserID) => {
    const { store, component, session } = await setUp();
    await store.multiDispatchUpdate({ data: { session: { currentUserID: 2 } } });
    await loadVisitIntoSession(component, { ...visit, state: 'pending', patient_id });
    expect(session()).toMatchObject({ currentUserID, visit: { visitID: 10 } });
  });

  test.each([
    [
      9,
      {
        scheduledAt: null,
        pharmacy: null,
        prescription: { selectedPrescriptionID: null },
        chatSession: { vaultID: null },
        video: { pinnedUserID: null },
      },
    ],
    [10, undefined],
    [null, undefined],
  ])('after the visit %p, only the choices of another visit are cleared', async (visitID, cleared) => {
    const { store, component, session } = await setUp();
    const chosen = {
      scheduledAt: '2025-01-01T10:00:00Z',
      pharmacy: { id: 4 },
      prescription: { selectedPrescriptionID: 5 },
      chatSession: { vaultID: 'vault' },
      video: { pinnedUserID: 1 },
    };
    await store.multiDispatchUpdate({ data: { session: { visit: { visitID, providerID: 8, ...chosen } } } });
    await loadVisitIntoSession(component, visit);
    expect(session().visit).toMatchObject({ ...(cleared ?? chosen), providerID: null });
  });

  test.each([
    ['a newer load', 11],
    ['a new request', 12],
    ['a sign-out', null],
  ])('writes nothing when overtaken by %s', async (overtaker, visitID) => {
    const { store, component, session } = await setUp();
    const asked = createResolvable();
    const answered = createResolvable();
    component.ombrixAPI.mockImplementationOnce(async () => {
      asked.resolve();
      await answered;
      return { data: { visit_types: [{ id: 99 }] } };
    });
    const slowLoad = loadVisitIntoSession(component, visit);
    await asked;
    if (overtaker === 'a sign-out') await store.dispatch(store.actions.resetData());
    else if (overtaker === 'a newer load') await loadVisitIntoSession(component, { ...visit, id: visitID ?? 0 });
    else await store.multiDispatchUpdate({ data: { session: { visit: { visitID } } } });

    const before = store.getState();
    answered.resolve();
    expect(await slowLoad).toBe(false);
    expect(store.getState()).toBe(before);
    expect(session().visit.visitID).toBe(visitID);
  });

  test('writes nothing when its caller no longer wants the visit', async () => {
    const { component, session } = await setUp();
    await loadVisitIntoSession(component, visit, { isWanted: () => false });
    expect(session().visit.visitID).toBeNull();
  });

  test('migrates an old insurance record once, replacing the section', async () => {
    const old = { policy_holder_name: 'Ana Ruiz', provider: 'Acme' };
    const { component } = await setUp(old);
    await loadVisitIntoSession(component, visit);
    await loadVisitIntoSession(component, visit);

    expect(component.updateHealthDocument.mock.calls).toEqual([
      [
        expect.objectContaining({ documentID: 'child' }),
        { insurance: expect.objectContaining({ old_insurance: old, patient_id: 2 }) },
        { skipMerge: { insurance: true } },
      ],
    ]);
  });

  test('does not rewrite an old record marked as uninsured, which the vault would empty', async () => {
    const { component } = await setUp({ no_insurance: true, policy_number: 'P1' });
    await loadVisitIntoSession(component, visit);
    expect(component.updateHealthDocument).not.toHaveBeenCalled();
  });
});

test('when the server fails, loading leaves the store alone', async () => {
  const { store, component } = await setUp();
  const before = store.getState();
  component.ombrixAPI.mockRejectedValueOnce(new Error('Offline'));

  await expect(loadVisitIntoSession(component, visit)).rejects.toThrow('Offline');
  expect(store.getState()).toBe(before);
});
