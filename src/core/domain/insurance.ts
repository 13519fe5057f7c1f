import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import { cloneDeep, isFilled, noe, sizeOf } from '#/core/utils/records';
import { toText } from '#/core/utils/text';

type MaybeInsurance = InsuranceData | null | undefined;

function isMigrated(data: InsuranceData): boolean {
  return 'last_migrated_at' in data || 'old_insurance' in data;
}

/** What the insurance form saves names the insurer in `trading_partner_name`; the older layout did in `provider`. */
const isFromForm = (data: InsuranceData) => 'trading_partner_name' in data && noe(data.provider);

export function insuranceDataNeedsMigration(data: MaybeInsurance): boolean {
  return data != null && sizeOf(data) >= 2 && !isMigrated(data) && !isFromForm(data);
}

function wordsOf(fullName: unknown): (string | undefined)[] {
  return typeof fullName === 'string' ? fullName.trim().split(/\s+/) : [];
}

function withoutEmptyFields(data: InsuranceData): InsuranceData {
  return Object.fromEntries(Object.entries(data).filter(([, value]) => isFilled(value)));
}

function relationshipOf(data: InsuranceData): string {
  if (data.relationship_to_patient) return data.relationship_to_patient.toLowerCase();
  const isSelf =
    data.policy_holder_first_name === data.patient_first_name &&
    data.policy_holder_last_name === data.patient_last_name;
  return isSelf ? 'self' : 'legal custodian/guardian';
}

/**
 * Brings a record of the older layout, which kept full names as one text, into the present one. The whole old record
 * stays under `old_insurance`, and a record that was migrated before comes back as it is.
 */
export function migrateInsuranceData(user: Partial<UserRecord> | null | undefined, old: InsuranceData): InsuranceData {
  if (isMigrated(old)) return old;

  const { provider, policy_holder, policy_holder_name, patient, ...kept } = old;
  const [holderFirstWord, holderSecondWord] = wordsOf(policy_holder_name);
  const [patientFirstWord, patientSecondWord] = wordsOf(patient);
  const holderFirstName = old.policy_holder_first_name || holderFirstWord || patientFirstWord;
  const holderLastName = old.policy_holder_last_name || holderSecondWord || patientSecondWord;
  const gender = old.patient_gender || old.gender;

  const migrated: InsuranceData = {
    old_insurance: cloneDeep(old),
    last_migrated_at: Date.now(),
    needs_patient_review: true,
    ...kept,
    ...withoutEmptyFields({
      policy_holder_first_name: holderFirstName,
      policy_holder_last_name: holderLastName,
      policy_holder_dob: old.policy_holder_dob || old.patient_dob,
      patient_first_name: patientFirstWord || old.patient_first_name || holderFirstName,
      patient_last_name: patientSecondWord || old.patient_last_name || holderLastName,
      patient_dob: old.patient_dob || old.policy_holder_dob,
      patient_gender: gender,
      gender,
      patient_id: user?.id,
      patient_practice_id: user?.primary_practice_id ?? undefined,
    }),
  };
  return { ...migrated, relationship_to_patient: relationshipOf(migrated) };
}

const keyOfCoverage = (policy: MaybeInsurance) =>
  [policy?.trading_partner_id ?? policy?.trading_partner_name, policy?.policy_number].map(toText).join();

/** Whether what an insurer says of the one holds for the other. */
export const hasSameCoverage = (first: MaybeInsurance, second: MaybeInsurance) =>
  keyOfCoverage(first) === keyOfCoverage(second);

const holderOf = ({ policy_holder_first_name, policy_holder_last_name, policy_holder_dob }: InsuranceData) =>
  [policy_holder_first_name, policy_holder_last_name, policy_holder_dob].map(toText).join();

function keyOfPolicy(policy: MaybeInsurance): string {
  if (!policy || policy.no_insurance) return keyOfPolicy({});
  const relationship = toText(policy.relationship_to_patient).toLowerCase();
  // Patients stay the holders of their own policy under a new name.
  return [keyOfCoverage(policy), relationship, relationship === 'self' ? '' : holderOf(policy)].join();
}

/** Whether the answers of both may stand in one policy: those of two policies make one that nobody holds. */
export const isSamePolicy = (first: MaybeInsurance, second: MaybeInsurance) =>
  keyOfPolicy(first) === keyOfPolicy(second);

/** Whether a write of the changes has left them there. Where another policy had come meanwhile, that has stayed. */
export const wasPolicyWritten = (written: InsuranceData, changes: InsuranceData) =>
  isSamePolicy(written, { ...written, ...changes });

/** The changes to be saved. Whoever confirmed the former policy has said nothing of another. */
export function withVerificationNeed(stored: MaybeInsurance, changes: InsuranceData): InsuranceData {
  // What a form has loaded may be out of date: the stored mark stays.
  const { unverified_since: _, ...kept } = changes;
  const isConfirmed = hasSameCoverage(stored, { ...stored, ...kept });
  return isConfirmed || kept.no_insurance ? kept : { ...kept, unverified_since: Date.now() };
}

export interface InsuranceRequirements {
  requiresValidatedInsurance?: boolean;
  practiceAcceptsInsurance?: boolean;
  /** Whether an insurer that isn't on the practice's list may be typed in. */
  practiceAcceptsManualInsurance?: boolean;
  insuranceData?: MaybeInsurance;
}

export function isInsuranceInfoValid({ insuranceData, ...practice }: InsuranceRequirements): boolean {
  if (insuranceData?.no_insurance) return !practice.requiresValidatedInsurance;
  if (!practice.practiceAcceptsInsurance) return true;
  if (!practice.practiceAcceptsManualInsurance && noe(insuranceData?.trading_partner_id)) return false;
  return !noe(insuranceData?.trading_partner_name);
}
