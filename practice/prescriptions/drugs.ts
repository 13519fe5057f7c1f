interface DrugIdentifiers {
  lexi_gen_product_id: number;
  lexi_drug_syn_id: number;
  lexi_synonym_type_id: number;
}

/** One strength of a drug, as the database of the e-prescribing service lists it. */
export interface Drug extends DrugIdentifiers {
  name: string;
  strength: string;
  dispense_unit_id: number;
}

/** Common to all entries: they are listed by their generic names. */
const GENERIC_NAME = 59;
const [CAPSULE, GRAM, INHALER, MILLILITER, TABLET] = [4, 8, 9, 15, 26];

const ROWS: [name: string, unit: number, ...strengths: string[]][] = [
  ['Albuterol inhaler', INHALER, '90 mcg/actuation'],
  ['Amoxicillin capsule', CAPSULE, '250 mg', '500 mg'],
  ['Amoxicillin suspension', MILLILITER, '200 mg/5 mL', '400 mg/5 mL'],
  ['Azithromycin tablet', TABLET, '250 mg', '500 mg'],
  ['Cetirizine tablet', TABLET, '5 mg', '10 mg'],
  ['Hydrocortisone cream', GRAM, '1 %', '2.5 %'],
  ['Ibuprofen tablet', TABLET, '400 mg', '600 mg', '800 mg'],
  ['Lisinopril tablet', TABLET, '5 mg', '10 mg', '20 mg'],
  ['Metformin tablet', TABLET, '500 mg', '850 mg', '1,000 mg'],
  ['Nitrofurantoin capsule', CAPSULE, '100 mg'],
  ['Omeprazole capsule', CAPSULE, '20 mg', '40 mg'],
  ['Prednisone tablet', TABLET, '5 mg', '10 mg', '20 mg'],
];

export const DRUGS: readonly Drug[] = ROWS.flatMap(([name, dispense_unit_id, ...strengths], drug) =>
  strengths.map((strength, position) => ({
    name,
    strength,
    dispense_unit_id,
    lexi_gen_product_id: 3001 + 10 * drug + position,
    lexi_drug_syn_id: 8001 + drug,
    lexi_synonym_type_id: GENERIC_NAME,
  })),
);

/** Each name once, with the lower-cased term anywhere in it. An empty search finds nothing. */
export function findDrugNames(term: string): string[] {
  const wanted = term.trim().toLowerCase();
  const found = wanted ? DRUGS.filter(({ name }) => name.toLowerCase().includes(wanted)) : [];
  return [...new Set(found.map(({ name }) => name))];
}

/** What a prescription is counted in: the name's position is the unit's id, and some ids are free. */
const UNIT_NAMES = (
  ',Bag,Bottle,Box,Capsule,Cartridge,Container,Metric Drop,Gram,Inhaler,,' +
  'Kit,Liter,Lozenge,Milligram,Milliliter,,,Fluid Ounce,Unspecified,Package,Packet,' +
  'Pint,Suppository,Syringe,Tablespoon,Tablet,Teaspoon,Patch,Tube,,Vial,Each,' +
  'Gum,Ampule,Applicator,Applicatorful,Bar,Bead,Blister,Block,Bolus,Can,Canister,' +
  'Capler,Carton,Case,Cassette,Cylinder,Disk,Dose Pack,Dual Packs,Film,Gallon,Implant,' +
  'Inhalation,Inhaler Refill,Insert,Intravenous Bag,Milimeter,Nebule,Needle Free Injection,Oscular System,Ounce,Pad,Paper,' +
  'Pouch,Pound,Puff,Quart,Ring,Sachet,Scoopful,Sponge,Spray,Stick,Strip,' +
  'Swab,Tabminder,Tampon,Tray,Troche,Wafer,,Pre-filled Pen Syringe,French,Kilogram,Milliequivalent,' +
  'Pump'
).split(',');

/** As prescriptions name it: "Tablet(s)". */
export const toUnitText = (id: number) => (UNIT_NAMES[id] ? `${UNIT_NAMES[id]}(s)` : undefined);
