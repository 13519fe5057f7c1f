import type { PrescriptionRecord } from '#/core/records/prescription';

/** With the strength, by which two prescriptions of one drug are told apart. */
export function getPrescriptionName({ drug_name, strength }: PrescriptionRecord): string {
  const isNamed = strength && drug_name?.includes(strength);
  return [drug_name, !isNamed && strength].filter(Boolean).join(' ');
}
