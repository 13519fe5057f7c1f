/*
 * Checks a patient's insurance, lists the insurers that can be checked, and reads a payer's
 * coverage details at a practice. Two routes share `coverageRequest` and differ in what they take
 * from the answer: one returns the plan details or null, the other goes down to the coverage plan
 * inside them.
 */
import { MILLISECONDS_PER_MINUTE } from '#/core/dates/durations';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import { type Answer, type Route, type RouteDefinition, route } from '../route';
import { path } from '../route-url';
import { gather } from '../translators/entries';
import type { IDs, Maybe, Texts } from './arguments';

export interface Eligibility {
  validated?: boolean;
  invalid?: boolean;
  remaining_third_party_requests?: number;
  communication_error?: boolean;
}

/** An insurer that the server can check. */
export interface TradingPartner {
  id: ID;
  name: string;
  handle?: string | null;
  label: string;
}

type PayerQuery = IDs<'practiceID'> & Texts<'payerName'>;

interface PlanDetails {
  coverage_plan?: Answer;
}

interface CoverageAnswer {
  plan_details?: Maybe<PlanDetails>;
}

/**
 * `satisfies` checks the definition without widening its type, so it can be passed to `route` as
 * it stands and also be spread into a definition with a mutator.
 */
const coverageRequest = {
  required: ['practiceID', 'payerName'],
  url: ({ practiceID }) => path`/practices/${practiceID}/coverage_plan_details`,
  data: ({ payerName }) => ({ payer_name: payerName }),
} satisfies RouteDefinition<PayerQuery, CoverageAnswer, unknown>;

// Not a mutator, whose null would count as a failure: a payer without details is a sound answer.
const getPracticeCoveragePlanDetails: Route<PayerQuery, PlanDetails | null> = {
  // Runs an ordinary route under the caller's `name` and unwraps its answer afterwards. A rejected
  // request still rejects; only missing details become null.
  async run(engine, name, args) {
    const answer = await route<PayerQuery, CoverageAnswer>(coverageRequest).run(engine, name, args);
    return answer.plan_details ?? null;
  },
};

export const insuranceRoutes = {
  eligibilityLookup: route<IDs<'userID' | 'practiceID'> & { insurance: Maybe<InsuranceData> }, Eligibility>({
    required: ['insurance', 'userID', 'practiceID'],
    method: 'POST',
    url: '/insurance_validations',
    data: ({ insurance, userID, practiceID }) => ({ insurance, patient_id: userID, practice_id: practiceID }),
  }),

  getTradingPartners: route<Partial<IDs<'practiceID'>>, { trading_partners?: TradingPartner[] }, TradingPartner[]>({
    url: '/trading_partners',
    cache: {
      name: 'getTradingPartners',
      // Each practice has its own entry. A call without a practice is stored under the text
      // "undefined", apart from theirs.
      key: ({ practiceID }) => String(practiceID),
      maxAge: 10 * MILLISECONDS_PER_MINUTE,
    },
    data: ({ practiceID }) => ({ practice_id: practiceID }),
    // An insurer with a missing or empty label is shown by its name, set on a copy.
    mutator: (answer) =>
      gather(answer.trading_partners).map((partner) => ({ ...partner, label: partner.label || partner.name })),
  }),

  getPracticeCoveragePlanDetails,

  loadCustomFieldsByCoveragePlan: route<PayerQuery, CoverageAnswer, Answer>({
    ...coverageRequest,
    // Missing details or a missing plan give undefined here, not a TypeError.
    mutator: (answer) => answer.plan_details?.coverage_plan,
  }),
};
