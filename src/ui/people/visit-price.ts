import type { ID } from '#/core/records/id';
import type { VisitPricing, VisitRecord } from '#/core/records/visit';
import type { RequestServices } from './patient-insurance';

/** A price holds only while these stay as they were. */
const PRICE_TERMS = ['patient_id', 'preferred_physician_id', 'visit_type_id'] as const;

export interface PricedParties {
  visitTypeID: ID | null | undefined;
  patientID: ID | null | undefined;
  providerID: ID | null | undefined;
}

/** Asks what the visit costs under the patient's insurance, stores the answer with the visit, and gives it. */
export async function loadVisitPrice(
  { app, store }: RequestServices,
  visit: VisitRecord,
  parties: PricedParties,
): Promise<VisitPricing> {
  const insurance = store.selectors.getUserInsurance(store.getState(), parties.patientID);
  const practiceID = visit.practice_id;
  const pricing = await app.getAPI().ombrixAPI.getVisitPrice({ ...parties, practiceID, insurance });
  // The stored visit, which may have moved on while the price was asked for.
  const current = store.selectors.getVisit(store.getState(), visit) ?? visit;
  if (PRICE_TERMS.every((field) => current[field] === visit[field]))
    await store.dispatch(store.actions.updateVisits([{ ...current, pricing }]));
  return pricing;
}
