import { act, screen, userEvent } from '@testing-library/react-native';
import { createResolvable } from '#/core/utils/promises';
import { renderWithModals } from '#/testing/render-with-modals';
import { ScheduledVisitConfirmModal } from './scheduled-visit-confirm-modal';

beforeEach(() => jest.useFakeTimers());

test.each([
  ['leads on', false],
  ['leads nowhere once the prompt is dismissed', true],
])('"Confirm" %s', async (_outcome, isDismissed) => {
  const visit = { id: 7, state: 'scheduled', patient_id: 1, scheduled_at: '2030-01-01T10:00:00Z' };
  const users = [{ id: 1, role: 'patient', vault_health_doc_id: 'document' }];
  const phi = [{ id: 'document', vaultID: 'vault' }];
  const state = { data: { visits: [visit], users, phi, session: { currentUserID: 1, masterUserID: 1 } } };
  const { app, stack, openModal } = renderWithModals(undefined, { state });
  const { ombrixAPI, zemloxAPI } = app.api;
  const answer = createResolvable<never>();
  jest.spyOn(ombrixAPI, 'getVisit').mockReturnValue(answer);
  jest.spyOn(ombrixAPI, 'getVisitTypes').mockResolvedValue({} as never);
  jest.spyOn(zemloxAPI, 'getPHIDocument').mockResolvedValue({} as never);
  await openModal(<ScheduledVisitConfirmModal visit={visit} user={{ id: 2 }} />);

  await userEvent.press(screen.getByText('Confirm'));
  if (isDismissed) await userEvent.press(screen.getByText('Dismiss'));
  answer.resolve({ visits: [visit], visit } as never);
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(stack.getModals()).toEqual([]);
  expect(app.navigation.navigateTo).toHaveBeenCalledTimes(isDismissed ? 0 : 1);
});
