import { screen, userEvent, waitFor } from '@testing-library/react-native';
import type { UserRecord } from '#/core/records/user';
import { ANN, insuranceSetting } from '#/testing/insurance-setting';
import { renderComponent } from '#/testing/render';
import { MyAccountPanel } from './my-account-panel';

function open(user: Partial<UserRecord>, areaSubMode?: string) {
  const users = [{ id: 7, email: 'ann@example.test', ...user }];
  const state = { data: { users, session: { currentUserID: 7, masterUserID: 7 } } };
  return renderComponent(<MyAccountPanel areaSubMode={areaSubMode} />, { state });
}

const PATIENT = {
  role: 'patient',
  insurance_enabled: true,
  payment_method_enabled: true,
  health_record_enabled_items: ['allergies', 'medications'],
};
const OWNER = { role: 'physician', roles: [{ role: 'owner' }], has_reports_role: true };

test.each<[string, Partial<UserRecord>, string]>([
  ['a patient', PATIENT, 'personalInfo insurance allergies medications payments settings'],
  ['an owner', OWNER, 'personalInfo myBio practice availability notifications reports settings'],
  ['a scheduler', { role: 'scheduler' }, 'personalInfo availability settings'],
  ['an advocate', { role: 'advocate' }, 'personalInfo settings'],
])('%s finds what there is to look after', (_who, user, expected) => {
  open(user);
  const ids = screen.getAllByTestId(/Section$/).map((row) => row.props.testID.replace('Section', ''));
  expect(ids.join(' ')).toBe(expected);
});

test('a part that is not open to the person opens nothing, and an open one is forgotten on leaving', async () => {
  const { store, unmount } = open({ role: 'scheduler' }, 'insurance');
  await userEvent.press(screen.getByTestId('settingsSection'));
  expect(screen.getByTestId('accountPanel-settings')).toBeOnTheScreen();
  expect(store.getState().ui.intentParams.areaSubMode).toBe('settings');
  unmount();
  expect(store.getState().ui.intentParams.areaSubMode).toBeUndefined();
});

async function openInsurance(settings = {}) {
  const { state, ...setting } = insuranceSetting(settings);
  const users = [{ ...ANN, insurance_enabled: true }];
  renderComponent(<MyAccountPanel areaSubMode="insurance" />, {
    ...setting,
    state: { data: { ...state.data, users } },
  });
  await screen.findByLabelText('Insurance Company');
  return setting;
}

test('a patient declines insurance', async () => {
  const info = jest.spyOn(console, 'info').mockImplementation(() => {});
  const { agree, write } = await openInsurance();
  await userEvent.press(screen.getByTestId('noInsurance'));
  expect(screen.queryByLabelText('Insurance Company')).toBeNull();
  await userEvent.press(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(agree).toHaveBeenCalledTimes(1));
  expect(write.mock.calls[0]?.[2]).toMatchObject({ insurance: { no_insurance: true } });
  info.mockRestore();
});

test('where validated insurance is required, nobody can decline it', async () => {
  await openInsurance({ require_validated_insurance: true });
  expect(screen.queryByTestId('noInsurance')).toBeNull();
});
