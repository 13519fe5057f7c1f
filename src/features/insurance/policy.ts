import type { TradingPartner } from '#/api/routes/insurance-routes';
import { dayjs } from '#/core/dates/dayjs';
import { formatBirthDate } from '#/core/domain/age';
import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import { isFilled, isRecord } from '#/core/utils/records';
import type { InsuranceType } from '#/store/selectors/insurance';
import type { TypedFieldDefinition } from '#/ui/fields/typed-field-definition';

/** The id of an insurer whose name was typed in because it is not on the list. */
const TYPED_IN = 'manual';

/** Names that the form gives to fields of its own. */
const OWN_FIELDS = ['trading_partner', 'accept_agreement', 'no_insurance'];

type MaybePartner = TradingPartner | null | undefined;

export function typedInPartner(name: string): TradingPartner {
  return { id: TYPED_IN, handle: null, name, label: name };
}

const lettersOf = (name: string | null | undefined) => (name ?? '').toLowerCase().replace(/[^\p{L}\p{N}]/gu, '');

/** Whether the typed name is that of a listed insurer, whose policies are checked. */
export function isListed(typed: string, listed: readonly TradingPartner[]): boolean {
  return listed.some(({ name, label }) => [name, label].map(lettersOf).includes(lettersOf(typed)));
}

export function isTradingPartnerManual(partner: MaybePartner): boolean {
  return !partner || String(partner.id).toLowerCase().startsWith(TYPED_IN);
}

export function getTradingPartnerInsuranceMode(partner: MaybePartner): InsuranceType | undefined {
  if (!partner) return undefined;
  return isTradingPartnerManual(partner) ? 'manual' : 'supported';
}

/** The insurer that a stored policy names. */
export function getPolicyPartner(policy: InsuranceData): TradingPartner | undefined {
  const { trading_partner_id: id, trading_partner_handle: handle = null, trading_partner_name: name } = policy;
  if ('trading_partner_name' in policy) return name ? { id: id || TYPED_IN, handle, name, label: name } : undefined;
  const formerName = policy.old_insurance?.provider;
  return typeof formerName === 'string' && formerName ? typedInPartner(formerName) : undefined;
}

/** How a policy names its insurer. */
export function toPartnerFields({ id, handle, name, label }: TradingPartner): InsuranceData {
  return {
    trading_partner_id: !id || id === TYPED_IN ? null : id,
    trading_partner_handle: handle ?? null,
    trading_partner_name: name ?? null,
    trading_partner_label: label ?? null,
  };
}

/** What can be asked of a practice's field set, whatever its preference holds. */
export function readFieldSet(preference: unknown): TypedFieldDefinition[] {
  if (!Array.isArray(preference)) return [];
  const questions = preference.filter(
    (question): question is TypedFieldDefinition =>
      isRecord(question) && typeof question.name === 'string' && question.name !== '',
  );
  return questions.filter(({ name = '' }) => !OWN_FIELDS.includes(name));
}

/** MM/DD/YYYY. A text that is no date stays as it is: its field refuses it. */
function toPolicyDate(value: unknown): string {
  if (dayjs.isDayjs(value)) return formatBirthDate(value);
  const text = String(value);
  const [, year, month, day] = /(\d{4})-(\d\d)-(\d\d)/.exec(text) ?? [];
  if (year) return `${month}/${day}/${year}`;
  return /\d\d\/\d\d\/\d{4}/.exec(text)?.[0] ?? text;
}

export const isOwnPolicy = (policy: InsuranceData | undefined): boolean =>
  String(policy?.relationship_to_patient).toLowerCase() === 'self';

/** The policy as it is stored. Somebody who is their own policy holder is not asked for the holder's details. */
export function completePolicy(entered: InsuranceData, insured: Partial<UserRecord> | undefined): InsuranceData {
  const policy: InsuranceData = { ...entered, no_insurance: entered.no_insurance ?? false };
  if (policy.relationship_to_patient) policy.relationship_to_patient = policy.relationship_to_patient.toLowerCase();
  if (isOwnPolicy(policy)) {
    policy.policy_holder_first_name = insured?.first_name ?? undefined;
    policy.policy_holder_last_name = insured?.last_name ?? undefined;
    policy.policy_holder_dob = formatBirthDate(insured?.dob);
  }
  if (isFilled(policy.policy_holder_dob)) policy.policy_holder_dob = toPolicyDate(policy.policy_holder_dob);
  return policy;
}
