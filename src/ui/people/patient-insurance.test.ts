import { ANN, insuranceSetting, PRACTICE_ID } from '#/testing/insurance-setting';
import { verifyInsurance } from './patient-insurance';

const POLICY = { trading_partner_id: 3, policy_number: 'A1' };

test.each([
  ['that was asked about', POLICY, { insurance: { unverified_since: null } }],
  ['that was saved before the answer came', { ...POLICY, policy_number: 'B2' }, {}],
])('what an insurer confirms, for the policy %s', async (_name, insurance, changes) => {
  const { app, state, write } = insuranceSetting();
  const { store } = app;
  await store.multiDispatchUpdate(state);
  const document = { insurance: { ...POLICY, unverified_since: 1 } };
  await store.dispatch(store.actions.updatePHI({ id: ANN.vault_health_doc_id, document }));
  await verifyInsurance({ app, store }, { insurance: POLICY, userID: ANN.id, practiceID: PRACTICE_ID });
  const change = write.mock.lastCall?.[2];
  expect(typeof change === 'function' && change({ insurance })).toEqual(changes);
});
