import { screen } from '@testing-library/react-native';
import { dayjs } from '#/core/dates/dayjs';
import { renderComponent } from '#/testing/render';
import { UserCard } from './user-card';

const dob = dayjs().subtract(34, 'year').subtract(2, 'day').toISOString();
const ann = { role: 'patient', full_name: 'Ann', gender: 'female', dob, email: 'a@b.test', phone_home: '5550100199' };

test.each([
  [ann, undefined, ['Ann', 'Female, 34 yrs']],
  [{ ...ann, dob: null }, [], ['Ann', 'Female', 'a@b.test', '(555) 010-0199']],
  [{ ...ann, is_dependent: true, creator: { full_name: 'Bea' } }, [], ['Ann', 'Female, 34 yrs', 'Dependent of', 'Bea']],
  [{ ...ann, role: 'physician', full_name_with_prefix: 'Dr. Ann', specialty: 'Skin' }, undefined, ['Dr. Ann', 'Skin']],
])('card %# shows the lines that fit the person', (user, hiddenFields, lines) => {
  renderComponent(<UserCard user={user} hiddenFields={hiddenFields} />);
  expect(screen.getAllByText(/./).map((line) => [line.props.children].flat().join(''))).toEqual(lines);
});
