import type { ComponentBase } from '#/component/component-base';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';

/** From here on the chart pages show this patient. Staff call it before they open one. */
export async function turnToPatient(component: ComponentBase, patientID: ID | null): Promise<void> {
  const { dispatch, actions, selectors, getState } = component.getStore();
  // Going back to a chart of the former patient would show this one in its place.
  if (!isSameID(selectors.getSelectedUserID(getState()), patientID))
    component.getNavigationService().forgetPatientPages();
  await dispatch(actions.setSessionSelectedUserID(patientID));
}
