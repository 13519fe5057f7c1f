import { screen, userEvent } from '@testing-library/react-native';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { renderComponent } from '#/testing/render';
import { ScheduledVisits } from './scheduled-visits';

const strict = { scheduled_visits_cancelable_for_patients: false };

test.each<[Partial<VisitRecord>, Partial<UserRecord>, Record<string, string>]>([
  [{}, { is_scheduling_available: true }, { Cancel: 'onCancel', Reschedule: 'onReschedule' }],
  [{ needs_patient_confirmation: true }, strict, { Confirm: 'onReschedule' }],
  [{ state: 'impending' }, { is_scheduling_available: true }, { Join: 'onJoin' }],
  [{}, strict, {}],
  [{ preferred_physician_id: 404 }, {}, {}],
])('a visit %j with a provider %j offers %j', async (fields, provider, offers) => {
  const visit = { id: 7, state: 'scheduled', scheduled_at: '2030-03-14T15:30Z', preferred_physician_id: 3, ...fields };
  const calls: unknown[] = [];
  const note = (name: string) => (pressed: VisitRecord) => calls.push([name, pressed]);
  renderComponent(
    <ScheduledVisits
      visits={[visit]}
      onCancel={note('onCancel')}
      onReschedule={note('onReschedule')}
      onJoin={note('onJoin')}
    />,
    { state: { data: { users: [{ id: 3, role: 'physician', email: 'doc@example.test', ...provider }] } } },
  );

  expect(screen.queryAllByRole('button')).toHaveLength(Object.keys(offers).length);
  for (const caption of Object.keys(offers)) await userEvent.press(screen.getByText(caption));
  expect(calls).toEqual(Object.values(offers).map((name) => [name, visit]));
});
