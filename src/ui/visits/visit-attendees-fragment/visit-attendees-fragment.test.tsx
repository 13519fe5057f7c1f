import { act, screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { VisitAttendeesFragment } from './visit-attendees-fragment';

const guest = {
  id: 9,
  role: 'attendee',
  email: 'guest@example.test',
  full_name: 'attendee attendee',
  phone_cell: '5035551234',
};

test.each([
  ['standard', 'allowed', ['Ann - (patient)', '(XXX) XXX-1234 - (attendee)']],
  ['standard', 'removed', []],
  ['quick', 'allowed', ['(XXX) XXX-1234 - (attendee)']],
] as const)('of a %s visit with a nameless guest who is %s, the list is %j', async (kind, status, lines) => {
  const app = createStandInApplication();
  const data = { users: [guest], visit_attendees: [{ id: 1, visit_id: 7, user_id: guest.id, status }] };
  jest.spyOn(app.api.ombrixAPI, 'getVisitAttendees').mockResolvedValue({ data, meta: {} });
  jest.spyOn(app.store.selectors, 'getPracticePreferenceValue').mockReturnValue(true);
  const state = {
    data: {
      users: [{ id: 2, role: 'patient', email: 'ann@example.test', full_name: 'Ann' }],
      visits: [{ id: 7, kind, patient_id: 2 }],
      session: { visit: { visitID: 7 } },
    },
  };

  jest.useFakeTimers();
  renderComponent(<VisitAttendeesFragment showTime={false} />, { app, state });
  await act(() => jest.runAllTimersAsync());
  expect(screen.queryAllByText(/ - \(/).map(({ props }) => props.children)).toEqual(lines);
});
