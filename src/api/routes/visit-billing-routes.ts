/*
 * Describes the requests that pay for, charge and price a visit, as a table of `route` entries.
 * Each entry puts the visit's ID into the URL where one is needed and builds the body under the
 * server's own names. None of them reshapes the answer or calls another route.
 */
import type { InsuranceData } from '#/core/records/insurance';
import type { VisitPricing, VisitRecord } from '#/core/records/visit';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs, Maybe, Texts } from './arguments';

interface Charge extends IDs<'visitID'> {
  /** In currency units. */
  amount?: Maybe<number | string>;
}

interface PriceQuery extends IDs<'providerID' | 'practiceID'>, Partial<IDs<'visitTypeID' | 'patientID'>> {
  insurance?: Maybe<InsuranceData>;
}

export const visitBillingRoutes = {
  billPatient: route<Charge>({
    required: ['visitID'],
    url: ({ visitID }) => path`/visits/${visitID}/pay`,
    // A null, undefined or empty amount goes out as 0; a filled string such as '25' stays a
    // string.
    data: ({ amount }) => ({ visit: { amount: amount || 0 } }),
  }),

  chargeVisit: route<Charge & { forcePrice?: boolean }, { visit?: VisitRecord }>({
    required: ['visitID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/charge`,
    // `forcePrice` picks the field: 40 goes out as `amount: 40` with `force_price: true`, or else
    // as `base_price: 40` alone.
    data: ({ amount, forcePrice }) => ({
      visit: forcePrice ? { amount: amount || 0, force_price: true } : { base_price: amount || 0 },
    }),
  }),

  updateReasonForNoCharge: route<IDs<'visitID'> & Texts<'reason'>>({
    required: ['visitID', 'reason'],
    method: 'PUT',
    url: ({ visitID }) => path`/visits/${visitID}/set_reason_for_no_charge`,
    data: ({ reason }) => ({ reason }),
  }),

  getVisitPrice: route<PriceQuery, VisitPricing>({
    required: ['providerID', 'practiceID'],
    method: 'POST',
    url: '/visit_price_calculations',
    // Missing insurance goes out as an empty object, and a null patient as undefined.
    data: ({ practiceID, providerID, visitTypeID, insurance, patientID }) => ({
      practice_id: practiceID,
      provider_id: providerID,
      visit_type_id: visitTypeID,
      insurance: insurance ?? {},
      patient_id: patientID ?? undefined,
    }),
  }),
};
