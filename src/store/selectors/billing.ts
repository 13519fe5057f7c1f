import { formatCopayObject } from '#/core/domain/copays';
import { isChargingRole, isVisitChargingRole } from '#/core/domain/roles';
import { isVisitCharged } from '#/core/domain/visit-states';
import type { ID, RecordOrID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitOrID, VisitPricing } from '#/core/records/visit';
import { lastOf, listOf } from '#/core/utils/lists';
import { isFilled } from '#/core/utils/records';
import { toNumber } from '#/core/utils/values';
import { formatMoney } from '#/core/validation/formatters';
import { getCurrentPractice } from '../models/practices';
import { getPracticePreferenceValue, getUserPreferenceValue } from '../models/preferences';
import { getCurrentUser, getMasterUser, getUser } from '../models/users';
import { getVisitTypeMembershipFromVisitTypeAndProvider } from '../models/visit-type-memberships';
import { getVisitTypeFromVisit, getVisitTypePreference } from '../models/visit-types';
import { getCurrentVisit, getVisit, getVisitPatient, getVisitProvider } from '../models/visits';
import type { StoreState } from '../template';
import { getModelID } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { getUserInsuranceIsValidated, getVisitInsuranceType, getVisitPracticeID } from './insurance';

export type PriceFlow = 'manual' | 'supported' | 'ambiguous' | 'pending' | 'failure' | 'cash';

export interface PricedVisit extends VisitPricing {
  /** In currency units. */
  price: number;
  priceFormatted: string;
}

function insuredPriceFlow(pricing: VisitPricing | null | undefined): PriceFlow {
  if (pricing?.success !== true) return 'pending';
  const { fixed_price, copay, coinsurance } = pricing.invoice ?? {};
  return isFilled(fixed_price) || (isFilled(copay) && isFilled(coinsurance)) ? 'supported' : 'ambiguous';
}

export function getVisitPriceFlow(state: StoreState, visit: VisitOrID): PriceFlow {
  const insuranceType = getVisitInsuranceType(state, visit);
  if (insuranceType !== 'supported') return insuranceType ?? 'cash';
  if (getUserInsuranceIsValidated(state, getVisitPatient(state, visit))) {
    return insuredPriceFlow(getVisit(state, visit)?.pricing);
  }
  const practiceID = getVisitPracticeID(state, visit);
  if (getPracticePreferenceValue(state, 'require_validated_insurance', false, practiceID)) return 'failure';
  return getPracticePreferenceValue(state, 'validate_insurance', false, practiceID) ? 'ambiguous' : 'cash';
}

function priceOf(state: StoreState, visit: VisitOrID): number | undefined {
  const flow = getVisitPriceFlow(state, visit);
  if (flow === 'pending') return undefined;
  if (flow === 'supported') return toNumber(getVisit(state, visit)?.pricing?.total);

  const type = getVisitTypeFromVisit(state, visit);
  const membership = getVisitTypeMembershipFromVisitTypeAndProvider(state, type, getVisitProvider(state, visit));
  const field = flow === 'manual' ? 'insurance_manual_price_cents' : 'billing_default_price_cents';
  return toNumber(membership?.[field] ?? type?.[field]) / 100;
}

/** Nothing while the insurer's price is pending. */
export const getVisitPricing = createSelector(
  [(state: StoreState, visit: VisitOrID) => getVisit(state, visit)?.pricing, priceOf],
  (pricing, price): PricedVisit | undefined =>
    price === undefined ? undefined : { ...pricing, price, priceFormatted: formatMoney(price) },
);

/** The charge as text, empty where the record names no amount; nothing for a visit that isn't paid. */
export function getVisitChargedPrice(state: StoreState, visit: VisitOrID): string | undefined {
  const record = getVisit(state, visit);
  return isVisitCharged(record) ? (formatCopayObject(record?.copay).priceFormatted ?? '') : undefined;
}

export const getCurrentVisitChargedPrice = (state: StoreState) => getVisitChargedPrice(state, getCurrentVisit(state));

export const isBillingRequired = (state: StoreState): boolean => getMasterUser(state)?.payment_method_enabled ?? false;

/** Whether the visit needs a payment card. */
export function getVisitBillingRequired(state: StoreState, visit: VisitOrID): boolean {
  const provider = getVisitProvider(state, visit);
  const type = getVisitTypeFromVisit(state, visit);
  switch (getVisitTypePreference(state, 'billing_require_credit_card', 'as-required', provider, type)) {
    case 'never':
      return false;
    case 'required':
      return true;
    case 'as-required': {
      const price = priceOf(state, visit);
      return price === undefined || price > 0;
    }
    default:
      return isBillingRequired(state);
  }
}

/** Roles are read from the given record; a bare id is enough only for the visit's own provider. */
export function isUserAbleToChargeCurrentVisit(
  state: StoreState,
  user: Partial<UserRecord> | ID | null | undefined,
): boolean {
  const visit = getCurrentVisit(state);
  if (!visit || !user) return false;
  if (visit.preferred_physician_id && getModelID(user) === visit.preferred_physician_id) return true;
  return listOf(typeof user === 'object' ? user.roles : undefined).some(
    (entry) =>
      isChargingRole(entry) ||
      (isVisitChargingRole(entry) && entry.rolable_type === 'Visit' && entry.rolable_id === visit.id),
  );
}

export function getUserCreditCardInfo(state: StoreState, user: RecordOrID) {
  const record = getUser(state, user);
  return record?.preferred_card || record?.card || undefined;
}

export const getCurrentUserCreditCardInfo = (state: StoreState) => getUserCreditCardInfo(state, getCurrentUser(state));

/** Whether a dependent, the current user unless given, pays with the guarantor's card. */
export const isUserUsingGuarantorCard = (state: StoreState, user = getCurrentUser(state)): boolean =>
  Boolean(getMasterUser(state)?.card && user?.is_dependent) &&
  getUserPreferenceValue(state, 'card_override', 'guardian', undefined, user) === 'guardian';

/** Where the practice sends a user whose latest subscription is used up. */
export function getLastExpiredSubscriptionPlanUrl(state: StoreState): string | false {
  const planID = lastOf(getCurrentUser(state)?.subscriptions)?.subscription_plan_id;
  if (!planID) return false;
  const plans = listOf(getCurrentPractice(state)?.subscription_plans);
  return plans.findLast((plan) => plan?.id === planID)?.external_url_when_exhausted || false;
}
