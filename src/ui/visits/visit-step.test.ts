import { APIError } from '#/api/api-error';
import type { VisitTransition } from '#/api/routes/visit-routes';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import { SilentError } from '#/core/silent-error';
import { createStandInApplication } from '#/testing/stand-in-application';
import { createStepTaker } from '#/testing/step-taker';
import { takeVisitStep } from './visit-step';

const [OWN, COLLEAGUE] = [1, 2];
const users = [
  { id: OWN, role: 'physician', full_name: 'Ivy North', email: 'ivy@example.test' },
  { id: COLLEAGUE, role: 'physician', full_name: 'Max South' },
  { id: 3, role: 'patient', full_name: 'Ann Lee' },
];

async function setUp(visit: VisitRecord) {
  const app = createStandInApplication();
  await app.store.multiDispatchUpdate({ data: { users, session: { masterUserID: OWN, currentUserID: OWN } } });
  const step = jest.spyOn(app.api.ombrixAPI, 'updateVisitState');
  const load = jest.spyOn(app.api.ombrixAPI, 'getVisit');
  load.mockResolvedValue({ visit, visits: [visit] } as never);
  return { app, step, load, taker: createStepTaker(app) };
}

test.each<[VisitTransition, string, number, boolean]>([
  ['confirm', 'confirmed', OWN, true],
  ['confirm', 'confirmed', COLLEAGUE, false],
  ['initiate', 'pending', OWN, true],
  ['initiate', 'pending', COLLEAGUE, false],
  ['requeue', 'submitted', OWN, true],
  ['requeue', 'pending', OWN, false],
  ['requeue', 'pending', COLLEAGUE, true],
  ['begin_impending', 'submitted', OWN, true],
  ['begin_impending', 'unscheduled', OWN, false],
])(
  'a "%s" without an answer, after which the visit is %s by %i, is taken: %s',
  async (transition, state, provider, isTaken) => {
    const visit: VisitRecord = { id: 7, state, preferred_physician_id: provider };
    const { taker, step } = await setUp(visit);
    step.mockRejectedValue(new Error('Network Error'));
    const [{ status }] = await Promise.allSettled([takeVisitStep(taker, visit, transition)]);
    expect(status).toBe(isTaken ? 'fulfilled' : 'rejected');
  },
);

describe('a visit that is to be canceled', () => {
  const appointment: VisitRecord = {
    id: 7,
    state: 'scheduled',
    patient_id: 3,
    preferred_physician_id: OWN,
    scheduled_at: '2030-05-06T15:00:00Z',
  };
  const waiting: VisitRecord = { ...appointment, state: 'submitted', scheduled_at: null };

  test.each<[string, VisitRecord, Partial<VisitRecord>, RegExp | undefined]>([
    ['is as it was', appointment, { updated_at: 'now', scheduled_at: '2030-05-06T15:00:00.000Z' }, undefined],
    ['is due by now', appointment, { state: 'impending' }, undefined],
    ['is canceled already', appointment, { state: 'canceled' }, undefined],
    [
      'has another hour',
      appointment,
      { scheduled_at: '2030-05-07T16:00:00Z' },
      /^Ann Lee, Monday[^]* moved meanwhile, to Tuesday/,
    ],
    ['is with a colleague', appointment, { preferred_physician_id: COLLEAGUE }, /moved meanwhile, to .* \(Max South\)/],
    ['waits', appointment, { state: 'submitted' }, /waiting by now/],
    ['is to get a new time', appointment, { state: 'unscheduled', scheduled_at: null }, /new time has to be chosen/],
    [
      'has no time yet, as a push event has not told',
      { ...appointment, state: 'unscheduled' },
      { scheduled_at: null },
      undefined,
    ],
    ['was begun', waiting, { state: 'active', preferred_physician_id: COLLEAGUE }, /Max South has begun this visit/],
    ['was sent off', { ...waiting, state: 'unsubmitted' }, { state: 'submitted' }, /request has been sent off/],
  ])('is asked about anew only where it has changed: it %s', async (_case, seen, change, question) => {
    const { app, taker, step, load } = await setUp({ ...seen, ...change });
    step.mockResolvedValue('canceled');
    const outcome = takeVisitStep(taker, seen, 'cancel');
    while (question && app.confirms.length === 0) await new Promise(setImmediate);
    if (!question) {
      expect([await outcome, app.confirms]).toEqual(['canceled', []]);
      // Whoever is alone hardly waits for this.
      expect(load.mock.calls).toEqual([[{ visitID: 7, glance: true }]]);
      return;
    }
    expect(app.confirms).toMatchObject([{ message: expect.stringMatching(question) }]);
    app.confirms[0]?.onClose?.({ result: 0 });
    await expect(outcome).rejects.toBeInstanceOf(SilentError);
    expect(step).not.toHaveBeenCalled();
  });

  test('is canceled where it was moved to, once the person agrees', async () => {
    const { app, taker, step } = await setUp({ ...appointment, scheduled_at: '2030-05-07T16:00:00Z' });
    step.mockResolvedValue('canceled');
    const outcome = takeVisitStep(taker, appointment, 'cancel');
    while (app.confirms.length === 0) await new Promise(setImmediate);
    app.confirms[0]?.onClose?.({ result: 1 });
    expect(await outcome).toBe('canceled');
    expect(app.confirms).toHaveLength(1);
  });
});

const REFUSAL = 'You are not allowed to do that.';
const HANDED_OVER = 'Ann Lee: Max South has taken over this patient.';

test.each<[VisitTransition, string, number, Partial<VisitRecord>, string]>([
  [
    'confirm',
    'a colleague has begun',
    OWN,
    { state: 'pending', preferred_physician_id: COLLEAGUE },
    'Ann Lee: Max South has begun',
  ],
  ['confirm', 'a colleague has got', OWN, { preferred_physician_id: COLLEAGUE }, HANDED_OVER],
  ['confirm', 'a colleague has got, as a push event has told', COLLEAGUE, {}, HANDED_OVER],
  ['confirm', 'waits for anybody', COLLEAGUE, { prefers_first_available: true }, REFUSAL],
  ['confirm', 'is as it was', OWN, {}, REFUSAL],
  ['cancel', 'is a colleague’s, as the question has said', COLLEAGUE, {}, REFUSAL],
])('a refused "%s" of a visit that %s is told so', async (step, _case, preferred_physician_id, change, message) => {
  const seen: VisitRecord = { id: 7, state: 'submitted', patient_id: 3, preferred_physician_id };
  const { taker, step: send } = await setUp({ ...seen, ...change });
  send.mockRejectedValue(new APIError(REFUSAL, { response: { status: 403 } }));
  await expect(takeVisitStep(taker, seen, step)).rejects.toThrow(message);
});

test('a refusal whose reason is still being looked for at a sign-out is not told to the next person', async () => {
  const seen: VisitRecord = { id: 7, state: 'submitted', patient_id: 3, preferred_physician_id: OWN };
  const { app, taker, step, load } = await setUp(seen);
  step.mockRejectedValue(new APIError(REFUSAL, { response: { status: 403 } }));
  load.mockImplementation(async () => {
    await Promise.resolve();
    app.api.resetState();
    throw new SessionEndedError();
  });
  await expect(takeVisitStep(taker, seen, 'confirm')).rejects.toBeInstanceOf(SessionEndedError);
});
