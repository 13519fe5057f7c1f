import type { QuickVisitInitial } from '#/api/routes/quick-visit-routes';
import { isPatientUser } from '#/core/domain/roles';
import { isVisitActive, isVisitComplete } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { reload } from '#/store/reload';
import { Payload, presentFields } from './payload';
import type { PushApplication } from './push-application';
import { fetchVisit, type Services } from './visit-event';

/** The change that gives the visit this waiting list. */
export function withWaitingGuests({ id, dynamic_data }: VisitRecord, waiting_to_join: UserRecord[]) {
  return { id, dynamic_data: { ...dynamic_data, attendees: { ...dynamic_data?.attendees, waiting_to_join } } };
}

/** Loads the visit for a guest who has been let in, and who until now knew the provider under a made-up id. */
export async function admitGuest(app: PushApplication, event: Payload): Promise<void> {
  const { selectors, getState, multiDispatchUpdate } = app.getStore();
  const obfuscatedID = event.text('obfuscated_id');
  const madeUpID = `${obfuscatedID}+provider`;
  const visit = await fetchVisit(app, event.id('visit_id'), { key: obfuscatedID });
  const providerID = visit?.preferred_physician_id;
  if (!providerID) return;
  const known = selectors.getStoredUser(getState(), madeUpID);
  await multiDispatchUpdate({
    data: {
      session: { visit: { visitID: event.id('visit_id'), providerID } },
      users: known ? [{ ...known, id: providerID }] : [],
    },
  });
}

/** The session takes the patient from the visit's record, which names whom it was meant for, not who came. */
async function nameGuests({ getStore, getAPI }: Services): Promise<void> {
  const { selectors, getState, multiDispatchUpdate } = getStore();
  const visit = selectors.getCurrentVisit(getState());
  const permitted = (isVisitActive(visit) && visit?.dynamic_data?.attendees?.permitted) || [];
  const [patientID] = permitted;
  if (patientID === undefined || permitted.some((id) => id === selectors.getCurrentVisitPatientID(getState()))) return;

  const { ombrixAPI } = getAPI();
  const users = await Promise.all(
    permitted.map((attendeeID) => ombrixAPI.getAttendeeInfo({ visitID: visit?.id, attendeeID })),
  );
  const isStillOpen = selectors.getCurrentVisitID(getState()) === visit?.id;
  await multiDispatchUpdate({ data: { users, session: isStillOpen ? { visit: { patientID } } : undefined } });
}

/** Loads who waits and who is in the visit, for its provider. */
export async function loadGuests(app: Services, visitID: string | undefined): Promise<QuickVisitInitial> {
  const request = app.getAPI().ombrixAPI.getQuickVisitInitial({ visitID });
  await reload(app, async () => {
    const { id, dynamic_data } = await request;
    return { visits: id ? [{ id, ...presentFields({ dynamic_data }) }] : [] };
  });
  await nameGuests(app);
  return request;
}

/** Asks how things stand, since an event that came before the subscription or during a break is not repeated. */
export async function catchUpOnQuickVisit(app: PushApplication): Promise<void> {
  const { selectors, getState, dispatch, actions } = app.getStore();
  const visit = selectors.getCurrentVisit(getState());
  if (visit?.kind !== 'quick' || !visit.obfuscated_id || isVisitComplete(visit)) return;

  const visitID = visit.obfuscated_id;
  const isGuest = isPatientUser(selectors.getCurrentUser(getState()));
  if (!isGuest) {
    await loadGuests(app, visitID);
    return;
  }
  const { id, state } = await app.getAPI().ombrixAPI.getQuickVisitInitial({ visitID });
  // An event has told of a later state.
  if (selectors.getVisit(getState(), visitID)?.state !== visit.state) return;
  if (state === 'active') await admitGuest(app, new Payload({ visit_id: id, obfuscated_id: visitID }));
  else if (state) await dispatch(actions.updateVisits({ ...presentFields({ id }), obfuscated_id: visitID, state }));
}
