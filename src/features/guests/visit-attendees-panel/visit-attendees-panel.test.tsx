import { act, screen, userEvent } from '@testing-library/react-native';
import { installMemoryVideo } from '#/testing/memory-video';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { VisitAttendeesPanel } from './visit-attendees-panel';

const [PATIENT, PROVIDER, GUEST, VISIT] = [1, 2, 3, 70];

function openPanel() {
  const app = createStandInApplication();
  jest.spyOn(console, 'info').mockImplementation(() => {});
  jest.spyOn(app.api.ombrixAPI, 'getVisitAttendees').mockReturnValue(new Promise(() => {}));
  installMemoryVideo(PROVIDER);
  const invitation = { user_id: GUEST, visit_id: VISIT };
  const state = {
    data: {
      users: [
        { id: PATIENT, role: 'patient', full_name: 'Ann Archer' },
        { id: PROVIDER, role: 'physician', full_name: 'Dana Reyes', email: 'doc@example.test' },
        { id: GUEST, role: 'patient', full_name: 'Bob Brook' },
      ],
      visits: [{ id: VISIT, state: 'active', patient_id: PATIENT, preferred_physician_id: PROVIDER }],
      visit_attendees: [
        { id: `patient:${VISIT}`, moderatorMuteAudio: true },
        { ...invitation, id: 8, status: 'removed' as const },
        { ...invitation, id: 9, status: 'waiting_for_permission' as const, moderatorMuteAudio: true },
      ],
      session: { currentUserID: PROVIDER, masterUserID: PROVIDER, visit: { visitID: VISIT } },
    },
  };
  renderComponent(<VisitAttendeesPanel title="Attendees" />, { app, state });
  const stream = {
    streamId: 's-1',
    userID: GUEST,
    visitID: VISIT,
    connection: { id: 'c-1', data: '' },
    creationTime: 1,
    hasAudio: true,
    hasVideo: true,
    videoType: 'camera' as const,
  };
  act(() => void app.emit('videoSessionStreamCreated', { stream }));
  return { app, stream };
}

test('who was removed, is back in the call and asks to join from another device is one person', () => {
  openPanel();
  expect(screen.getAllByRole('button', { name: 'Remove' })).toHaveLength(1);
  expect(screen.getByRole('switch', { name: 'Mute all' })).toBeChecked();
});

test("a guest is removed also while the provider's own video is down, and a failure is told", async () => {
  const { app, stream } = openPanel();
  const remove = jest.spyOn(app.api.ombrixAPI, 'removeVisitAttendee').mockRejectedValue(new Error('Out of reach'));
  await userEvent.press(screen.getByRole('button', { name: 'Remove' }));
  act(() => void app.emit('videoSessionStreamDestroyed', { stream }));
  await expect(app.confirms[0]?.onConfirm?.({})).rejects.toThrow(/could not be removed/);
  expect(remove).toHaveBeenCalledWith({ visitID: VISIT, attendeeID: GUEST, connectionID: 'c-1' });
  expect(app.toasts).toMatchObject([{ message: expect.stringMatching(/^Bob Brook could not be removed/) }]);
});
