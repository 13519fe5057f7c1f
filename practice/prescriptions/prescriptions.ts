import type { Visit } from '../data/visit';
import { Input } from '../http/input';
import { invalid, notFound } from '../http/refusal';
import { PHARMACIES } from '../pharmacies/directory';
import { toFiled } from '../pharmacies/pharmacies-area';
import { DRUGS, type Drug, toUnitText } from './drugs';

/** "Entered" and "Edited" wait to be sent; "Error" is what comes of one that no pharmacy took. */
type PrescriptionStatus = 'Entered' | 'Edited' | 'eRxSent' | 'Error';

export interface Prescription extends Partial<Omit<Drug, 'name' | 'dispense_unit_id'>> {
  id: number;
  status: PrescriptionStatus;
  drug_name: string;
  quantity: number;
  dispense_unit: string;
  days_supply: number | null;
  refills: number;
  no_substitutions: boolean;
  instructions: string;
  pharmacy_notes: string;
  /** A supply, which is written in the provider's own words. */
  is_dme: boolean;
  free_text_type: string | null;
  pharmacy: ReturnType<typeof toFiled> | null;
  date_prescribed: string | null;
}

/** They lie in the visit's own record, where tests may put them too. */
export function prescriptionsOf(visit: Visit): Prescription[] {
  visit.extras.prescriptions ??= [];
  return visit.extras.prescriptions as Prescription[];
}

/** A medication is known by its identifiers alone, so a name that doesn't fit them changes nothing. */
function readDrug(input: Input) {
  const id = input.number('lexi_gen_product_id');
  const drug = DRUGS.find(({ lexi_gen_product_id }) => lexi_gen_product_id === id);
  if (!drug) throw invalid('Choose the medication and its strength from the list.');
  const { name, dispense_unit_id, ...known } = drug;
  return { ...known, drug_name: name, is_dme: false, free_text_type: null };
}

function readSupply(input: Input, free_text_type: string) {
  return { drug_name: input.requiredText('name'), is_dme: true, free_text_type };
}

function readOrder(input: Input, supplyType: string) {
  const quantity = input.number('dispense') ?? 0;
  const dispense_unit = toUnitText(input.number('dispense_unit_id') ?? 0);
  if (quantity <= 0) throw invalid('The amount to dispense must be greater than 0.');
  if (!dispense_unit) throw invalid('This dispense unit is not known.');
  return {
    ...(supplyType ? readSupply(input, supplyType) : readDrug(input)),
    quantity,
    dispense_unit,
    refills: input.number('refills') ?? 0,
    no_substitutions: input.flag('no_substitutions'),
    instructions: input.requiredText('instructions'),
    pharmacy_notes: input.text('pharmacy_notes'),
  };
}

/** Of the fields that a new prescription has. */
export function readNewPrescription(id: number, given: unknown): Prescription {
  const { fields } = new Input(new Input(given).fields.medication);
  const input = new Input({ ...fields, name: fields.display_name });
  const pharmacy = PHARMACIES.find(({ pharmacy_id }) => pharmacy_id === input.number('pharmacy_id'));
  if (!pharmacy) throw invalid('Choose a pharmacy first.');
  return {
    id,
    status: 'Entered',
    ...readOrder(input, input.text('free_text_type')),
    days_supply: input.number('days_supply') ?? null,
    pharmacy: toFiled(pharmacy),
    date_prescribed: null,
  };
}

/** One that waits to be sent. What has gone out stays as it is. */
export function requireUnsent(visit: Visit, id: unknown): Prescription {
  const prescription = prescriptionsOf(visit).find((candidate) => candidate.id === Number(id));
  if (!prescription) throw notFound('Prescription');
  if (prescription.status !== 'Entered' && prescription.status !== 'Edited')
    throw invalid(`${prescription.drug_name} has already been sent.`);
  return prescription;
}

export function changePrescription(prescription: Prescription, input: Input): void {
  Object.assign(prescription, readOrder(input, prescription.is_dme ? input.requiredText('freeTextType') : ''), {
    status: 'Edited',
    days_supply: input.number('duration') ?? null,
  });
}

export function sendPrescriptions(visit: Visit, ids: readonly unknown[]): void {
  const waiting = [...new Set(ids)].map((id) => requireUnsent(visit, id));
  for (const { pharmacy, drug_name } of waiting) if (!pharmacy) throw invalid(`${drug_name} has no pharmacy.`);
  for (const prescription of waiting) {
    prescription.status = prescription.pharmacy?.active ? 'eRxSent' : 'Error';
    prescription.date_prescribed = new Date().toISOString();
  }
}
