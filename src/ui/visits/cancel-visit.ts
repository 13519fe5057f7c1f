import { isSameID } from '#/core/domain/ids';
import type { VisitRecord } from '#/core/records/visit';
import { type StepTaker, takeVisitStep } from './visit-step';

/** Cancels on the server, then in the store. When the server refuses, the store stays as it was. */
export async function cancelVisit(
  component: StepTaker,
  visit: VisitRecord,
  check?: () => Promise<void>,
): Promise<void> {
  const { ombrixAPI } = component.getAPI();
  const state = await takeVisitStep(component, visit, 'cancel', async () => {
    await check?.();
    await ombrixAPI.cancelVisit({ visitID: visit.id });
    return 'canceled';
  });
  const { dispatch, actions, multiDispatchUpdate, selectors, getState } = component.getStore();
  // By now the patient may be in the call of another visit.
  if (isSameID(selectors.getCurrentVisitID(getState()), visit.id)) void dispatch(actions.resetSessionVisit());
  await multiDispatchUpdate({ data: { visits: [{ id: visit.id, state }] } });
}
