import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import type { VisitRecord } from '#/core/records/visit';
import { createResolvable } from '#/core/utils/promises';
import type { PropsOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { Scheduler } from './scheduler';

const staff = { id: 1, role: 'physician', email: 'doc@example.test', vault_access_token: 'key' };
const ann = { id: 2, role: 'patient', email: 'ann@example.test', full_name: 'Ann Lee', vault_vault_id: 'annVault' };
const provider = (id: number, full_name: string) => ({ id, role: 'physician', full_name, schedulability: {} });
const [ivy, max] = [provider(3, 'Ivy North'), provider(4, 'Max South')];
const visitTypes = [{ id: 7, name: 'General Visit' }];

/** Tomorrow, so that the day can be chosen whenever the test runs. */
const morning = new Date();
morning.setDate(morning.getDate() + 1);
morning.setHours(9, 0, 0, 0);
const timeAt = (hour: number) => new Date(new Date(morning).setHours(hour)).toISOString();

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(new Date().setHours(12, 0, 0, 0)) });
  jest.spyOn(console, 'info').mockImplementation(() => {});
});

const settle = (ms = 600) => act(() => jest.advanceTimersByTimeAsync(ms));

function setUp(props: PropsOf<typeof Scheduler> = {}) {
  const app = createStandInApplication();
  const { ombrixAPI, zemloxAPI } = app.api;
  const answer = (value: object) => value as never;
  jest.spyOn(ombrixAPI, 'searchUsers').mockResolvedValue(answer({ data: { users: [ann] }, meta: {} }));
  jest.spyOn(ombrixAPI, 'getVisitTypeMemberships').mockResolvedValue(answer({ data: { users: [ivy, max] }, meta: {} }));
  jest.spyOn(ombrixAPI, 'getScheduledVisits').mockResolvedValue(answer({ visits: [], users: [] }));
  app.getHealthDocument = async () => undefined;
  const routes = {
    getVisitTypes: jest
      .spyOn(ombrixAPI, 'getVisitTypes')
      .mockResolvedValue(answer({ data: { visit_types: visitTypes } })),
    getProviderSchedule: jest
      .spyOn(ombrixAPI, 'getProviderSchedule')
      .mockResolvedValue(answer({ times: [timeAt(9), timeAt(10)] })),
    scheduleVisit: jest.spyOn(ombrixAPI, 'scheduleVisit').mockResolvedValue(answer({ visits: [] })),
    addDocument: jest.spyOn(zemloxAPI, 'addDocument').mockResolvedValue(answer({ document_id: 'intake' })),
  };
  const state = { data: { users: [staff, ann, ivy, max], session: { currentUserID: 1, masterUserID: 1 } } };
  const { rerender } = renderComponent(<Scheduler {...props} />, { app, state });
  return { app, rerender, ...routes };
}

async function pick(caption: string, name: string) {
  fireEvent(screen.getByLabelText(caption), 'focus');
  await settle(0);
  await userEvent.press(screen.getByText(name));
  await settle();
}

async function pickPatientAndType() {
  await pick('Patient', 'Ann Lee');
  await userEvent.press(screen.getByText('General Visit'));
  await settle();
}

const pressTime = async (time: RegExp) => {
  await userEvent.press(screen.getByLabelText(/Available$/));
  await settle();
  await userEvent.press(screen.getByText(time));
};

const openTimes = async () => {
  await userEvent.press(screen.getByTestId('editAppointmentTime'));
  await settle();
};

test('the chosen instant is sent, with a new intake document in the vault of the patient', async () => {
  const { app, addDocument, scheduleVisit } = setUp();
  await pickPatientAndType();
  await pick('Provider', 'Ivy North');
  await pressTime(/^10:00am/);
  await userEvent.press(screen.getByText('Schedule Visit'));
  await settle();

  expect(addDocument).toHaveBeenCalledWith(
    expect.objectContaining({ vaultID: 'annVault', vaultAccessToken: 'key', document: { reason: '' } }),
  );
  const [sent] = scheduleVisit.mock.lastCall ?? [];
  expect(sent).toMatchObject({ patient: ann, provider: ivy, visitTypeID: 7, health_record: { document_id: 'intake' } });
  expect([sent?.date, sent?.time].map((time) => new Date(Number(time)).toISOString())).toEqual([
    timeAt(10),
    timeAt(10),
  ]);
  expect(app.toasts).toMatchObject([{ type: 'success', message: 'Visit successfully scheduled.' }]);
  expect(screen.getByLabelText('Patient')).toHaveProp('value', '');
});

test('of two providers chosen in a row, only the last one counts, whichever times come first', async () => {
  const { getProviderSchedule, scheduleVisit } = setUp();
  await pickPatientAndType();
  let answerLate: (value: never) => void = () => {};
  getProviderSchedule.mockReturnValueOnce(new Promise<never>((resolve) => (answerLate = resolve)));
  await pick('Provider', 'Ivy North');
  getProviderSchedule.mockResolvedValueOnce({ times: [timeAt(14)] } as never);
  await pick('Provider', 'Max South');
  await act(async () => answerLate({ times: [timeAt(9)] } as never));

  await pressTime(/^2:00pm/);
  await userEvent.press(screen.getByText('Schedule Visit'));
  await settle();
  expect(scheduleVisit.mock.lastCall?.[0]).toMatchObject({ provider: max });
});

test('failed loads are told in place and tried again; nothing of the former choice remains', async () => {
  const { getVisitTypes } = setUp();
  getVisitTypes.mockRejectedValueOnce(new Error('No network'));
  await pick('Patient', 'Ann Lee');
  expect(screen.getByText('No network')).toBeOnTheScreen();
  expect(screen.queryByText('General Visit')).toBeNull();
  await userEvent.press(screen.getByText('Try Again'));
  await settle();
  expect(screen.getByText('General Visit')).toBeOnTheScreen();
});

test('a failing vault is told; each try has a document of its own, and meanwhile nobody else can be chosen', async () => {
  const { app, addDocument, scheduleVisit } = setUp();
  await pickPatientAndType();
  await pick('Provider', 'Ivy North');
  await pressTime(/^9:00am/);
  const book = async () => {
    await userEvent.press(screen.getByText('Schedule Visit'));
    await settle();
  };

  addDocument.mockRejectedValueOnce(new Error('The vault is closed'));
  await book();
  expect(app.toasts).toMatchObject([{ type: 'error', message: 'The vault is closed' }]);
  expect(scheduleVisit).not.toHaveBeenCalled();

  scheduleVisit.mockRejectedValueOnce(new Error('That time is no longer available.'));
  await book();
  expect(screen.getByLabelText('Patient')).toHaveProp('value', 'Ann Lee');
  expect(screen.getByLabelText('Patient')).toHaveProp('aria-disabled', false);

  // The first may belong to a visit by now, if only its answer got lost.
  addDocument.mockResolvedValueOnce({ document_id: 'second' } as never);
  scheduleVisit.mockReturnValueOnce(new Promise<never>(() => {}));
  await book();
  expect(scheduleVisit.mock.lastCall?.[0]).toMatchObject({ health_record: { document_id: 'second' } });
  for (const field of ['Patient', 'Provider']) expect(screen.getByLabelText(field)).toHaveProp('aria-disabled', true);
});

test('a booking whose answer got lost counts once it is found for the same people, time and visit type', async () => {
  const { app, scheduleVisit } = setUp();
  const booked = { id: 12, patient_id: 2, preferred_physician_id: 3, visit_type_id: 7, scheduled_at: timeAt(9) };
  const find = jest.spyOn(app.api.ombrixAPI, 'getScheduledVisits');
  scheduleVisit.mockRejectedValue(new Error('Connection lost'));
  await pickPatientAndType();
  await pick('Provider', 'Ivy North');
  await pressTime(/^9:00am/);

  for (const [visit, message] of [
    [{ ...booked, patient_id: 5 }, 'Connection lost'],
    [{ ...booked, scheduled_at: timeAt(10) }, 'Connection lost'],
    [{ ...booked, visit_type_id: 8 }, 'Connection lost'],
    [booked, 'Visit successfully scheduled.'],
  ] as const) {
    find.mockResolvedValue({ visits: [visit], users: [] } as never);
    await userEvent.press(screen.getByText('Schedule Visit'));
    await settle();
    expect(app.toasts).toMatchObject([{ message }]);
  }
});

test.each([
  ['moves it', 1, 12],
  ['makes a second one', 0, undefined],
])('after a booking that nobody knew of, another time %s as the person says', async (_which, result, visitID) => {
  const { app, scheduleVisit } = setUp();
  const booked = { id: 12, patient_id: 2, preferred_physician_id: 3, visit_type_id: 7, scheduled_at: timeAt(9) };
  const find = jest.spyOn(app.api.ombrixAPI, 'getScheduledVisits').mockRejectedValueOnce(new Error('Offline'));
  find.mockResolvedValue({ visits: [booked], users: [] } as never);
  scheduleVisit.mockRejectedValueOnce(new Error('Offline'));
  await pickPatientAndType();
  await pick('Provider', 'Ivy North');
  await pressTime(/^9:00am/);
  await userEvent.press(screen.getByText('Schedule Visit'));
  await settle();
  await openTimes();
  await userEvent.press(screen.getByText(/^10:00am/));
  await userEvent.press(screen.getByText('Schedule Visit'));
  await settle();
  expect(app.confirms).toMatchObject([{ message: expect.stringMatching(/^Ann Lee, .* 9:00 am[^]*10:00 am/) }]);
  app.confirms[0]?.onClose?.({ result });
  await settle();
  expect(scheduleVisit.mock.lastCall?.[0]).toHaveProperty('visitID', visitID);
  expect(scheduleVisit).toHaveBeenCalledTimes(2);
  expect(app.toasts).toMatchObject([{ message: 'Visit successfully scheduled.' }]);
});

test('an appointment that was there before is not taken for a lost booking, nor looked at for ever', async () => {
  const { app, scheduleVisit } = setUp();
  await pickPatientAndType();
  await pick('Provider', 'Ivy North');
  await pressTime(/^9:00am/);
  const former = { patient_id: 2, preferred_physician_id: 3, visit_type_id: 7, scheduled_at: timeAt(9) };
  void app.store.multiDispatchUpdate({ data: { visits: [{ id: 12, state: 'scheduled', ...former }] } });
  await settle();
  scheduleVisit.mockRejectedValueOnce(new Error('Offline'));
  await userEvent.press(screen.getByText('Schedule Visit'));
  await settle();
  const find = jest.mocked(app.api.ombrixAPI.getScheduledVisits);
  find.mockClear();
  await settle(20_000);
  expect(find.mock.calls.length).toBeLessThan(2);
  expect(app.toasts).toMatchObject([{ message: 'Offline' }]);
});

test('a time that was refused as taken is not offered again', async () => {
  const { app, getProviderSchedule, scheduleVisit } = setUp();
  await pickPatientAndType();
  await pick('Provider', 'Ivy North');
  await pressTime(/^9:00am/);
  const refusal = new APIError('That time is taken.', { response: { status: 422, body: {} } });
  scheduleVisit.mockRejectedValueOnce(refusal);
  getProviderSchedule.mockResolvedValue({ times: [timeAt(10)] } as never);
  await userEvent.press(screen.getByText('Schedule Visit'));
  await settle();
  expect(app.toasts).toMatchObject([{ message: 'That time is taken.' }]);
  expect(app.api.ombrixAPI.getScheduledVisits).not.toHaveBeenCalled();
  expect(screen.getByTestId('input-time')).toHaveProp('value', '');
  await openTimes();
  expect(screen.getAllByText(/:00am/)).toHaveLength(1);
});

describe('an existing appointment', () => {
  const visit = {
    id: 11,
    patient_id: 2,
    preferred_physician_id: 3,
    visit_type_id: 7,
    scheduled_at: timeAt(11),
    state: 'scheduled',
  };
  const moved = { ...visit, preferred_physician_id: 4, scheduled_at: timeAt(16) };
  const open = (stored: object = visit, shown: VisitRecord = visit) => {
    const opened = setUp({ visit: shown });
    const getVisit = jest.spyOn(opened.app.api.ombrixAPI, 'getVisit');
    getVisit.mockResolvedValue({ visit: stored, visits: [stored], users: [] } as never);
    return { ...opened, getVisit };
  };
  const save = async () => {
    await userEvent.press(screen.getByText('Schedule Visit'));
    await settle();
  };

  test('opens with its own values, its time in order, and is moved without a new document', async () => {
    const { app, addDocument, scheduleVisit } = open();
    await settle();
    expect(screen.queryByLabelText('Patient')).toBeNull();
    expect(screen.getByLabelText('Provider')).toHaveProp('value', 'Ivy North');
    await openTimes();
    expect(screen.getAllByText(/:00am/).map((slot) => String(slot.props.children).slice(0, 2))).toEqual([
      '9:',
      '10',
      '11',
    ]);
    await save();
    expect(addDocument).not.toHaveBeenCalled();
    expect(scheduleVisit.mock.lastCall?.[0]).toMatchObject({ visitID: 11, provider: ivy, patient: ann });
    expect(app.toasts).toMatchObject([{ message: 'Visit has been successfully updated.' }]);
  });

  test('that a colleague has saved in the same second is not left under a "success"', async () => {
    const { app, getVisit } = open();
    await settle();
    await save();
    getVisit.mockResolvedValue({ visit: moved, visits: [moved], users: [] } as never);
    await settle(3000);
    expect(app.toasts.at(-1)?.message).toMatch(
      /^Ann Lee, .* 11:00 am: .* moved meanwhile, to .* 4:00 pm \(Max South\)/,
    );
  });

  test('that a colleague has moved is not moved back by an unchanged form', async () => {
    const { app, scheduleVisit } = open(moved);
    await settle();
    await save();
    expect(scheduleVisit).not.toHaveBeenCalled();
    expect(app.toasts).toMatchObject([{ type: 'error', message: expect.stringMatching(/moved meanwhile.* 4:00 PM/) }]);
    expect(screen.getByLabelText('Provider')).toHaveProp('value', 'Max South');
    await save();
    expect(scheduleVisit.mock.lastCall?.[0]).toMatchObject({ provider: max });
  });

  test('is not moved back by a save during which the form has followed it', async () => {
    const { app, scheduleVisit, getVisit, rerender } = open(moved);
    await settle();
    const answer = createResolvable<never>();
    getVisit.mockReturnValueOnce(answer);
    await save();
    rerender(<Scheduler visit={moved} />);
    await settle();
    answer.resolve({ visit: moved, visits: [moved], users: [] } as never);
    await settle();
    expect(scheduleVisit).not.toHaveBeenCalled();
    expect(app.toasts).toMatchObject([{ type: 'error', message: expect.stringMatching(/moved meanwhile/) }]);
  });

  test('that had no provider yet can be given one', async () => {
    const unassigned = { ...visit, preferred_physician_id: null };
    const { scheduleVisit } = open(unassigned, unassigned);
    await settle();
    await pick('Provider', 'Max South');
    await pressTime(/^10:00am/);
    await save();
    expect(scheduleVisit.mock.lastCall?.[0]).toMatchObject({ provider: max });
  });

  test('is not saved in the name of the next person, who signed in meanwhile', async () => {
    const { app, scheduleVisit, getVisit } = open();
    await settle();
    const answer = createResolvable<never>();
    getVisit.mockReturnValueOnce(app.api.withinSession(answer));
    await save();
    app.api.resetState();
    answer.resolve({ visit, visits: [visit], users: [] } as never);
    await settle();
    expect(scheduleVisit).not.toHaveBeenCalled();
  });
});
