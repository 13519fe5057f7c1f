import { APIError } from '#/api/api-error';
import type { VisitRecord } from '#/core/records/visit';
import { createStandInApplication } from '#/testing/stand-in-application';
import { createStepTaker } from '#/testing/step-taker';
import { cancelVisit } from './cancel-visit';

const VISIT: VisitRecord = { id: 7, state: 'scheduled' };
const REFUSED = new APIError('Too late', { response: { status: 422 } });

test.each([
  ['a visit that is canceled', undefined, 'canceled'],
  ['one whose canceling was not answered', new Error('Network Error'), 'canceled'],
  ['one that may not be canceled', REFUSED, 'scheduled'],
])('%s is stored so, and left as the current one if it is over', async (_which, failure, state) => {
  const app = createStandInApplication();
  await app.store.multiDispatchUpdate({ data: { visits: [VISIT], session: { visit: { visitID: 7 } } } });
  const cancel = jest.spyOn(app.api.ombrixAPI, 'cancelVisit').mockResolvedValue({} as never);
  if (failure) cancel.mockRejectedValue(failure);
  const visit = { ...VISIT, state };
  jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue({ visit, visits: [visit] } as never);

  await cancelVisit(createStepTaker(app), VISIT).catch(() => {});
  const { selectors, getState } = app.store;
  expect(selectors.getVisit(getState(), 7)?.state).toBe(state);
  expect(selectors.getCurrentVisitID(getState())).toBe(state === 'canceled' ? null : 7);
});
