import { fireEvent, screen } from '@testing-library/react-native';
import type { InsuranceData } from '#/core/records/insurance';
import { pass } from '#/testing/fake-time';
import { ANN, insuranceSetting } from '#/testing/insurance-setting';
import { renderComponent } from '#/testing/render';
import { InsurancePanel } from './insurance-panel';

const POLICY = { trading_partner_id: 3, trading_partner_name: 'Acme Health' };
const NOT_COMPLETED = 'Patient has not completed this part of the registration process.';

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const show = (policy: InsuranceData, fails = false) => {
  const setting = insuranceSetting({ validate_insurance: true }, { [ANN.vault_health_doc_id]: policy });
  if (fails) setting.read.mockRejectedValue(new Error('The vault is down'));
  return setting;
};

test.each<[string, InsuranceData, boolean, string]>([
  ['nothing', {}, false, NOT_COMPLETED],
  ['declined insurance', { no_insurance: true }, false, 'Patient has opted not to use insurance.'],
  ['a policy', POLICY, false, 'Insurance Company'],
  ['a vault that is down', POLICY, true, 'The vault is down'],
])('of a patient with %s, a provider reads so', async (_case, policy, fails, text) => {
  renderComponent(<InsurancePanel user={ANN} viewOnly buttons={[]} showEmptyState />, show(policy, fails));
  await pass(100);
  expect(screen.getAllByText(text, { includeHiddenElements: true })[0]).toBeOnTheScreen();
  if (text !== NOT_COMPLETED) expect(screen.queryByText(NOT_COMPLETED)).toBeNull();
});

test('a saved policy that the insurer refuses is still saved, and shows as not verified', async () => {
  const { app, state, check, write } = show(POLICY);
  check.mockResolvedValue({ validated: false, invalid: true });
  renderComponent(<InsurancePanel user={ANN} />, { app, state });
  await pass(100);
  fireEvent.press(screen.getByRole('checkbox'));
  fireEvent.press(screen.getByRole('button', { name: 'Update' }));
  await pass(500);
  expect(screen.getByText('Insurance Not Verified')).toBeOnTheScreen();
  expect(app.toasts).toMatchObject([{ message: 'Successfully updated information!' }]);
  expect([write.mock.calls.length, check.mock.calls.length]).toEqual([1, 1]);
});
