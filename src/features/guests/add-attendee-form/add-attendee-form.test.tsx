import { act, fireEvent, screen, userEvent, waitFor } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { AddAttendeeForm } from './add-attendee-form';

function openForm() {
  const app = createStandInApplication();
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const invite = jest.spyOn(app.api.ombrixAPI, 'inviteVisitAttendee').mockResolvedValue({});
  const onCreated = jest.fn();
  renderComponent(<AddAttendeeForm visitID={7} onCreated={onCreated} />, { app });
  return { app, invite, onCreated };
}
const send = () => userEvent.press(screen.getByRole('button', { name: 'Send invite' }));

test.each([
  ['Phone', '(503) 555-0177', false, { kind: 'voice', target: '5035550177' }],
  ['Phone', '503 555 0177', true, { kind: 'sms', target: '5035550177' }],
  ['Email', 'gus@example.test', false, { kind: 'email', target: 'gus@example.test' }],
])('%s "%s", as a text message: %s', async (field, text, asText, invitation) => {
  const { invite, onCreated } = openForm();
  if (field === 'Email') await userEvent.press(screen.getByRole('tab', { name: 'Invite' }));
  if (asText) await userEvent.press(screen.getByRole('checkbox'));
  fireEvent.changeText(screen.getByLabelText(field), text);
  await send();
  await waitFor(() => expect(onCreated).toHaveBeenCalledTimes(1));
  expect(invite.mock.calls).toEqual([[{ visitID: 7, ...invitation }]]);
  expect(screen.getByLabelText(field)).toHaveDisplayValue('');
});

test('a bad number sends nothing and says why, and a refused invitation keeps what was typed', async () => {
  const { app, invite, onCreated } = openForm();
  fireEvent.changeText(screen.getByLabelText('Phone'), '555');
  await send();
  expect([invite.mock.calls, app.toasts.length]).toEqual([[], 1]);

  invite.mockRejectedValue(new Error('No telephone line'));
  fireEvent.changeText(screen.getByLabelText('Phone'), '5035550177');
  await send();
  await waitFor(() => expect(app.toasts.at(-1)?.message).toMatch(/No telephone line/));
  expect(screen.getByLabelText('Phone')).toHaveDisplayValue('503-555-0177');
  expect(onCreated).not.toHaveBeenCalled();
});

test('an invitation whose answer got lost is sent again only after a question', async () => {
  const { app, invite, onCreated } = openForm();
  invite.mockRejectedValueOnce(new APIError('', { response: { status: 500, isUnanswered: true } }));
  fireEvent.changeText(screen.getByLabelText('Phone'), '5035550177');
  await send();
  await waitFor(() => expect(app.toasts).toHaveLength(1));
  await send();
  expect(invite).toHaveBeenCalledTimes(1);
  const [question] = app.confirms;
  expect(question?.message).toMatch(/\(503\) 555-0177 may have arrived already/);
  await act(async () => question?.onConfirm?.({ result: 1 }));
  expect(invite).toHaveBeenCalledTimes(2);
  expect(onCreated).toHaveBeenCalledTimes(1);
});
