/*
 * Checks how older insurance records are recognised and migrated, and which insurance a practice's
 * settings let through. Fixed examples pin down the layout and the decisions, while generated
 * records test that migration loses nothing and can be repeated.
 */
import fc from 'fast-check';
import type { InsuranceData } from '#/core/records/insurance';
import { insuranceDataNeedsMigration, isInsuranceInfoValid, migrateInsuranceData } from './insurance';

const user = { id: 5, primary_practice_id: 9 };

test('an old record is brought into the present layout', () => {
  const old = {
    policy_holder_name: ' Ana  Ruiz',
    relationship_to_patient: 'Self',
    provider: 'Acme',
    patient_dob: '01/02/1990',
    gender: 'f',
    policy_number: 'P1',
  };
  // With no `patient` in the old record, the holder's name serves for both people, and the
  // holder's missing birth date comes from the patient's. `provider` survives only inside
  // `old_insurance`.
  expect(migrateInsuranceData(user, old)).toEqual({
    old_insurance: old,
    last_migrated_at: expect.any(Number),
    needs_patient_review: true,
    policy_holder_first_name: 'Ana',
    policy_holder_last_name: 'Ruiz',
    policy_holder_dob: '01/02/1990',
    patient_first_name: 'Ana',
    patient_last_name: 'Ruiz',
    patient_dob: '01/02/1990',
    patient_gender: 'f',
    gender: 'f',
    patient_id: 5,
    patient_practice_id: 9,
    relationship_to_patient: 'self',
    policy_number: 'P1',
  });
});

// The relationship is worked out from the names when the record gives none. Leo without a last
// name inherits Ruiz from the holder, yet the differing first name is enough to make Ana the
// guardian.
test.each<[InsuranceData, string, string]>([
  [{}, 'Ana', 'self'],
  [{ patient: 'Leo Ruiz' }, 'Leo', 'legal custodian/guardian'],
  [{ patient_first_name: 'Leo' }, 'Leo', 'legal custodian/guardian'],
])("with %j on Ana's policy the patient is %s", (fields, patient_first_name, relationship_to_patient) => {
  expect(migrateInsuranceData(user, { policy_holder_name: 'Ana Ruiz', ...fields })).toMatchObject({
    policy_holder_first_name: 'Ana',
    patient_first_name,
    relationship_to_patient,
  });
});

test('migration drops nothing, and a second run changes nothing', () => {
  // Migration copies these fields across without deriving anything from them, so they must come
  // out exactly as they went in.
  const untouched = ['policy_number', 'group_number', 'trading_partner_id', 'a_field_of_the_plan'];
  const fields = [
    ...untouched,
    'policy_holder_name',
    'patient',
    'provider',
    'policy_holder',
    'patient_last_name',
    'gender',
  ];
  // Null, 0 and an object stand for names that are not text: they must yield no words rather than
  // throw.
  const values = fc.oneof(fc.string(), fc.constantFrom('Ana de la Cruz', null, 0, { name: 'Acme' }));
  fc.assert(
    fc.property(fc.dictionary(fc.constantFrom(...fields), values), (old) => {
      const before = JSON.stringify(old);
      const migrated = migrateInsuranceData(user, old);
      // The round trip through JSON drops undefined fields, so the checks below see the record as
      // it would be after saving.
      const stored: Record<string, unknown> = JSON.parse(JSON.stringify(migrated));

      expect(JSON.stringify(old)).toBe(before);
      expect(JSON.stringify(stored.old_insurance)).toBe(before);
      for (const field of untouched) expect(stored[field]).toEqual(old[field]);
      expect(insuranceDataNeedsMigration(stored)).toBe(false);
      // Another user's id is passed on purpose: a second migration would show up as a changed
      // `patient_id`.
      expect(migrateInsuranceData({ id: 6 }, stored)).toEqual(migrated);
    }),
  );
});

// A record needs at least two fields to count. A `last_migrated_at` of 0 still marks it as
// migrated because the key's presence decides, and a filled `provider` marks the older layout even
// beside `trading_partner_name`.
test.each<[InsuranceData | null, boolean]>([
  [null, false],
  [{ no_insurance: true }, false],
  [{ last_migrated_at: 0, gender: 'f' }, false],
  [{ trading_partner_name: 'Acme', policy_holder_first_name: 'Ana' }, false],
  [{ trading_partner_name: 'Acme', provider: 'Acme' }, true],
  [{ patient: 'A', gender: 'f' }, true],
])('%j needs migration: %p', (data, expected) => {
  expect(insuranceDataNeedsMigration(data)).toBe(expected);
});

// Declaring no insurance fails only where validated insurance is required. Otherwise a practice
// that accepts insurance needs the insurer's name, and also its id unless manual entry is allowed;
// one that doesn't accept it passes even undefined data.
test.each([
  [{ practiceAcceptsInsurance: true }, { no_insurance: true }, true],
  [{ requiresValidatedInsurance: true }, { no_insurance: true }, false],
  [{ practiceAcceptsInsurance: true }, { trading_partner_name: 'Acme' }, false],
  [{ practiceAcceptsInsurance: true, practiceAcceptsManualInsurance: true }, { trading_partner_name: 'Acme' }, true],
  [{ practiceAcceptsInsurance: true }, { trading_partner_id: 'a' }, false],
  [{ practiceAcceptsInsurance: true }, { trading_partner_id: 'a', trading_partner_name: 'Acme' }, true],
  [{}, undefined, true],
])('under %j the insurance %j is valid: %p', (practice, insuranceData, expected) => {
  expect(isInsuranceInfoValid({ ...practice, insuranceData })).toBe(expected);
});
