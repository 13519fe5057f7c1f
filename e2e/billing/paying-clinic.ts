import type { TestSwitches } from '../../practice/test-switches/client';
import type { PersonPlan, VisitPlan } from '../../practice/test-switches/plans';
import { VALIDATED } from '../steps/insurance';

export const REASONS = ['Follow-up', 'Technical problems'];

export const VISA = { id: 1, kind: 'visa', last4: '4242' };
export const MASTERCARD = { id: 3, kind: 'mastercard', last4: '4444' };
/** The processor accepted it, but it pays for nothing. */
export const PENNILESS = { id: 2, kind: 'visa', last4: '0341' };

interface Wishes<Key extends string> {
  ann?: PersonPlan;
  kid?: PersonPlan;
  /** "stripe" unless given. */
  processor?: string;
  /** The practice takes insurance, and Ann's has been checked. */
  isInsured?: boolean;
  visits?: Record<Key, VisitPlan>;
}

/** Ann, her child and a provider, at a practice that wants a card for whatever costs something. */
export function makePayingClinic<Key extends string = never>(
  platform: TestSwitches,
  { ann = {}, kid = {}, processor = 'stripe', isInsured = false, visits }: Wishes<Key> = {},
) {
  const settings = { billing_require_credit_card: 'as-required', billing_reasons_for_no_charge: REASONS };
  return platform.makePractice({
    preferences: { require_credit_card: 'as-required', accept_supported_insurance: isInsured },
    details: { payment_account_processor: processor },
    people: {
      ann: isInsured ? { ...ann, extras: { ...VALIDATED, ...ann.extras } } : ann,
      kid: { guarantor: 'ann', ...kid },
      doc: { role: 'physician' },
    },
    visitTypes: {
      paid: { name: 'Urgent Care', settings },
      free: { name: 'Advice', settings: { ...settings, billing_default_price_cents: 0 } },
    },
    visits,
  });
}
