import { act, screen, userEvent } from '@testing-library/react-native';
import type { UserRecord } from '#/core/records/user';
import type { PropsOf } from '#/framework/component/types';
import { permissions } from '#/phone/device/permissions';
import { replaceFacility } from '#/phone/facility';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { PersonalInfoForm } from './personal-info-form';

const address = { id: 9, line1: '28 Alder Street', city: 'Portland', state: 'OR', zip: '97209' };
const adult: UserRecord = { id: 1, role: 'patient', first_name: 'Ann', address_id: 9 };
const withAddress = { state: { data: { addresses: [address] } } };
const VARYING = ['Middle Name', 'Address 2', 'Mobile Phone', 'Email', 'Sex', 'Specialty', 'Time Zone'];

jest.useFakeTimers();
beforeEach(() => replaceFacility(permissions, { requestPermissions: async () => ({ all: true }) }));

test.each<[string, Partial<PropsOf<typeof PersonalInfoForm>>, string[]]>([
  ['a dependent', { user: { ...adult, is_dependent: true } }, ['Middle Name', 'Address 2', 'Sex']],
  [
    'a provider, to view',
    { user: { ...adult, role: 'physician' }, viewOnly: true },
    ['Mobile Phone', 'Sex', 'Specialty', 'Time Zone'],
  ],
  ['a review with the e-mail address', { reviewState: true, colSpans: { email: 2 } }, ['Mobile Phone', 'Email']],
])('the fields for %s', (_case, props, expected) => {
  renderComponent(<PersonalInfoForm user={adult} {...props} />, withAddress);
  expect(VARYING.filter((caption) => screen.queryAllByLabelText(new RegExp(`^${caption}`)).length > 0)).toEqual(
    expected,
  );
});

test('an address that the store lacks is loaded', async () => {
  const app = createStandInApplication();
  jest.spyOn(app.api.ombrixAPI, 'getAddress').mockResolvedValue({ address });
  renderComponent(<PersonalInfoForm user={adult} />, { app });
  await act(() => jest.runOnlyPendingTimersAsync());
  expect(await screen.findByDisplayValue('28 Alder Street')).toBeVisible();
});

test('a reload of the user leaves what is being typed', async () => {
  const { rerender } = renderComponent(<PersonalInfoForm user={adult} />, withAddress);
  await userEvent.type(screen.getByLabelText('City'), 'ia');
  rerender(<PersonalInfoForm user={{ ...adult, has_avatar: true }} />);
  expect(screen.getByLabelText('City')).toHaveDisplayValue('Portlandia');
});
