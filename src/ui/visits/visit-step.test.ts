import type { VisitTransition } from '#/api/routes/visit-routes';
import type { VisitRecord } from '#/core/records/visit';
import { createStandInApplication } from '#/testing/stand-in-application';
import { takeVisitStep } from './visit-step';

const [OWN, COLLEAGUE] = [1, 2];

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
  async (step, state, provider, isTaken) => {
    const app = createStandInApplication();
    await app.store.multiDispatchUpdate({ data: { session: { masterUserID: OWN, currentUserID: OWN } } });
    const visit: VisitRecord = { id: 7, state, preferred_physician_id: provider };
    jest.spyOn(app.api.ombrixAPI, 'updateVisitState').mockRejectedValue(new Error('Network Error'));
    jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue({ visit, visits: [visit] } as never);
    const taken = takeVisitStep({ getAPI: () => app.api, getStore: () => app.store }, visit, step);
    const [{ status }] = await Promise.allSettled([taken]);
    expect(status).toBe(isTaken ? 'fulfilled' : 'rejected');
  },
);
