import { isPatientUser } from '#/core/domain/roles';
import { isVisitComplete } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { reload } from '#/store/reload';
import { Payload, presentFields } from './payload';
import type { PushApplication } from './push-application';
import { fetchVisit } from './visit-event';

/** The change that gives the visit this waiting list. */
export function withWaitingGuests({ id, dynamic_data }: VisitRecord, waiting_to_join: UserRecord[]) {
  return { id, dynamic_data: { ...dynamic_data, attendees: { ...dynamic_data?.attendees, waiting_to_join } } };
}

/** Loads the visit for a guest who has been let in, and who until now knew the provider under a made-up id. */
export async function admitGuest(app: PushApplication, event: Payload): Promise<void> {
  const { selectors, getState, multiDispatchUpdate } = app.getStore();
  const obfuscatedID = event.text('obfuscated_id');
  const madeUpID = `${obfuscatedID}+provider`;
  await fetchVisit(app, event.id('visit_id'), obfuscatedID);

  const providerID = selectors.getVisit(getState(), obfuscatedID)?.preferred_physician_id;
  if (!providerID || providerID === madeUpID) return;
  const known = selectors.getStoredUser(getState(), madeUpID);
  await multiDispatchUpdate({
    data: {
      session: { visit: { visitID: event.id('visit_id'), providerID } },
      users: known ? [{ ...known, id: providerID }] : [],
    },
  });
}

/** Asks how things stand, since an event that came before the subscription or during a break is not repeated. */
export async function catchUpOnQuickVisit(app: PushApplication): Promise<void> {
  const { selectors, getState, dispatch, actions } = app.getStore();
  const visit = selectors.getCurrentVisit(getState());
  if (visit?.kind !== 'quick' || !visit.obfuscated_id || isVisitComplete(visit)) return;

  const visitID = visit.obfuscated_id;
  const isGuest = isPatientUser(selectors.getCurrentUser(getState()));
  const request = () => app.getAPI().ombrixAPI.getQuickVisitInitial({ visitID });
  if (!isGuest) {
    await reload(app, async () => {
      const { id, dynamic_data } = await request();
      return { visits: id ? [{ id, dynamic_data }] : [] };
    });
    return;
  }
  const { id, state } = await request();
  if (state === 'active') await admitGuest(app, new Payload({ visit_id: id, obfuscated_id: visitID }));
  else if (state) await dispatch(actions.updateVisits({ ...presentFields({ id }), obfuscated_id: visitID, state }));
}
