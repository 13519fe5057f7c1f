import { screen, userEvent } from '@testing-library/react-native';
import { dayjs } from '#/core/dates/dayjs';
import type { PropsOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { PatientRow } from './patient-row';

const ann = {
  id: 1,
  role: 'patient',
  email: 'ann@example.test',
  first_name: 'Ann',
  last_name: 'Lee',
  full_name: 'Ann Lee',
};
const child = { ...ann, is_dependent: true, creator: { email: 'parent@example.test' } };
const lines = () => screen.getAllByText(/./).map((line) => line.children.join(''));

test.each<[PropsOf<typeof PatientRow>, string[]]>([
  [{ patient: { ...ann, gender: 'female', dob: dayjs().subtract(481, 'month') } }, ['Ann Lee', 'Female, 40 yrs']],
  [{ patient: { ...ann, last_name: '' }, hideDOB: false }, ['ann@example.test']],
  [{ patient: { ...ann, dob: '1985-03-07' }, hideDOB: false, hideGenderAge: true }, ['Ann Lee', '3/7/1985']],
  [{ patient: child, hideEmailAddress: false, hideDependent: false }, ['Ann Lee', 'parent@example.test', 'Dependent']],
  [{ patient: ann, hideInsuranceStatus: false }, ['Ann Lee']],
])('the row shows the lines asked for (%#)', (props, expected) => {
  renderComponent(<PatientRow {...props} />);
  expect(lines()).toEqual(expected);
});

test('a press on the picture selects the patient too', async () => {
  const onSelect = jest.fn();
  const patient = { ...ann, tiny_url: 'https://host/ann.jpg' };
  renderComponent(<PatientRow patient={patient} onSelect={onSelect} />);
  await userEvent.press(screen.getByTestId('avatarPicture'));
  expect(onSelect).toHaveBeenCalledWith(expect.objectContaining({ patient }));
});
