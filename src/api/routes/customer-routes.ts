/*
 * Looks up contacts and companies, lists the plans and signs up a customer. Prices are cents on
 * the server's side and whole units on the caller's, so plans are divided by 100 on arrival and
 * the customer's price fields multiplied by 100 before they leave.
 */
import type { PlanRecord } from '#/core/records/plan';
import { toNumber } from '#/core/utils/values';
import { type NoArguments, route } from '../route';
import { gather } from '../translators/entries';
import { defaultKeyNameTranslator } from '../translators/key-names';
import type { Texts } from './arguments';

type PlanLists = Record<'addons' | 'plans', PlanRecord[]>;

function withPricesInUnits(plans: PlanRecord[] | undefined): PlanRecord[] {
  // A price of 1999 becomes 19.99. A plan without a price is passed on as it is, since null / 100
  // would turn it into a free one.
  return gather(plans).map((plan) => (plan.price == null ? plan : { ...plan, price: plan.price / 100 }));
}

function withPricesInCents(customer: object): object {
  const fields = Object.entries(defaultKeyNameTranslator(customer)).map(([name, value]) => {
    // The suffix is tested on the translated name, and only at the top level of the customer.
    const price = name.endsWith('_price') ? toNumber(value) : 0;
    // Rounding removes the floating-point remainder: 19.99 * 100 is 1998.9999999999998 and is sent
    // as 1999. A price that converts to zero or NaN keeps its original value.
    return [name, price ? Math.round(price * 100) : value];
  });
  return Object.fromEntries(fields);
}

/** Finding and signing up practices as customers of the platform. */
export const customerRoutes = {
  searchCRMContacts: route<Texts<'q'>>({ required: ['q'], url: '/crm_contacts/search', data: ({ q }) => ({ q }) }),

  getCRMContactByEmail: route<Texts<'email'>>({
    required: ['email'],
    url: '/crm_contacts/get_by_email',
    data: ({ email }) => ({ email }),
  }),

  getCRMCompanyByName: route<Texts<'name'>>({
    required: ['name'],
    url: '/crm_companies/search_by_name',
    data: ({ name }) => ({ name }),
  }),

  getPaymentPlatformPlans: route<NoArguments, Partial<PlanLists>, PlanLists>({
    url: '/payment_platform_plans',
    mutator: ({ addons, plans }) => ({ addons: withPricesInUnits(addons), plans: withPricesInUnits(plans) }),
  }),

  onboardCustomer: route<{ customer: object }>({
    required: ['customer'],
    method: 'POST',
    url: '/customers',
    data: ({ customer }) => ({ customer: withPricesInCents(customer) }),
  }),

  customerOnboardingFinalize: route({ method: 'POST', url: '/customers/onboarding_finalize' }),
};
