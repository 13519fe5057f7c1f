import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { type RequestServices, readInsurance } from '#/ui/people/patient-insurance';
import { changePatient, fetchOwnRequest } from '#/ui/visits/request-patient';
import { storeChangedRequest } from '#/ui/visits/store-changed-request';

/**
 * A change whose answer was lost may have been made all the same. This gives the server's draft the patient, visit
 * type and provider that the phone shows. Fails silently where another phone has given it to somebody else.
 */
export async function restoreShownChoices(services: RequestServices, visit: VisitRecord): Promise<void> {
  if (!isVisitPendingSubmission(visit)) return;
  const { selectors } = services.store;
  const state = services.store.getState();
  const patientID = selectors.getCurrentVisitPatient(state)?.id;
  const visitTypeID = selectors.getCurrentVisitType(state)?.id;
  const providerID = selectors.getCurrentVisitProvider(state)?.id;
  const firstAvailable = selectors.getCurrentVisitPrefersFirstAvailable(state);

  const { ombrixAPI: api, zemloxAPI } = services.app.getAPI();
  const held = await fetchOwnRequest(services, visit);
  if (!isVisitPendingSubmission(held)) return;
  const change = async () => ({ visitID: visit.id, insurance: await readInsurance(services, patientID) });
  const isAnothers = patientID && held.patient_id !== patientID;
  if (isAnothers) {
    const answer = await changePatient(services, visit, patientID);
    await storeChangedRequest(services.store, visit, answer, { patientID });
  }
  // The answers lie in this patient's vault now, also where the request that was to take them away still waits.
  zemloxAPI.endPHIMoves();
  // Since the lost answer, what was typed found no document there.
  if (isAnothers) await zemloxAPI.writeUnwrittenChanges();
  if (visitTypeID && held.visit_type_id !== visitTypeID)
    await api.updateVisitVisitType({ ...(await change()), visitTypeID });
  if (providerID && held.preferred_physician_id !== providerID)
    await api.updateVisitPreferredPhysician({ ...(await change()), providerID, firstAvailable });
}
