/**
 * Holds a small drug list and the names of dispensing units for prescriptions. A compact table
 * with one row per drug is expanded into one entry per strength, each with ids calculated from its
 * position. Searches run over these entries but return names, and a unit's id leads to its text
 * through a separate table.
 */
interface DrugIdentifiers {
  lexi_gen_product_id: number;
  lexi_drug_syn_id: number;
  lexi_synonym_type_id: number;
}

/** One strength of a drug, as the database of the e-prescribing service lists it. */
export interface Drug extends DrugIdentifiers {
  /**
   * Includes the form, as in "Amoxicillin capsule", and is the same for all strengths of a row.
   */
  name: string;
  strength: string;
  /**
   * A key of UNIT_NAMES, from which toUnitText makes the text.
   */
  dispense_unit_id: number;
}

/** Common to all entries: they are listed by their generic names. */
const GENERIC_NAME = 59;
/**
 * These must agree with UNIT_NAMES: 26 is "Tablet" there, so tablets are counted in "Tablet(s)".
 */
const [CAPSULE, GRAM, INHALER, MILLILITER, TABLET] = [4, 8, 9, 15, 26];

/**
 * The order matters, because ids come from the positions of rows and strengths. Add a drug at the
 * end and a strength at the end of its row, or existing ids move to other entries.
 */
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

/**
 * Amoxicillin capsule is row 1 and its 500 mg strength is at position 1, so its product id is 3001
 * + 10 + 1 = 3012 and its synonym id 8002. The step of 10 leaves room for ten strengths; an
 * eleventh would get the product id of the next drug's first.
 */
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
  // Trimmed first, so that a search of spaces counts as empty; otherwise a single space would
  // match every name here.
  const wanted = term.trim().toLowerCase();
  const found = wanted ? DRUGS.filter(({ name }) => name.toLowerCase().includes(wanted)) : [];
  // One name has an entry for each strength, and the set keeps the first of each in table order:
  // "amox" matches four entries but returns two names, the capsule and the suspension.
  return [...new Set(found.map(({ name }) => name))];
}

/** What a prescription is counted in, by the unit's id. Some ids are free. */
const UNIT_NAMES: Readonly<Record<number, string>> = {
  1: 'Bag',
  2: 'Bottle',
  3: 'Box',
  4: 'Capsule',
  5: 'Cartridge',
  6: 'Container',
  7: 'Metric Drop',
  8: 'Gram',
  9: 'Inhaler',
  11: 'Kit',
  12: 'Liter',
  13: 'Lozenge',
  14: 'Milligram',
  15: 'Milliliter',
  18: 'Fluid Ounce',
  19: 'Unspecified',
  20: 'Package',
  21: 'Packet',
  22: 'Pint',
  23: 'Suppository',
  24: 'Syringe',
  25: 'Tablespoon',
  26: 'Tablet',
  27: 'Teaspoon',
  28: 'Patch',
  29: 'Tube',
  31: 'Vial',
  32: 'Each',
  33: 'Gum',
  34: 'Ampule',
  35: 'Applicator',
  36: 'Applicatorful',
  37: 'Bar',
  38: 'Bead',
  39: 'Blister',
  40: 'Block',
  41: 'Bolus',
  42: 'Can',
  43: 'Canister',
  44: 'Capler',
  45: 'Carton',
  46: 'Case',
  47: 'Cassette',
  48: 'Cylinder',
  49: 'Disk',
  50: 'Dose Pack',
  51: 'Dual Packs',
  52: 'Film',
  53: 'Gallon',
  54: 'Implant',
  55: 'Inhalation',
  56: 'Inhaler Refill',
  57: 'Insert',
  58: 'Intravenous Bag',
  59: 'Milimeter',
  60: 'Nebule',
  61: 'Needle Free Injection',
  62: 'Oscular System',
  63: 'Ounce',
  64: 'Pad',
  65: 'Paper',
  66: 'Pouch',
  67: 'Pound',
  68: 'Puff',
  69: 'Quart',
  70: 'Ring',
  71: 'Sachet',
  72: 'Scoopful',
  73: 'Sponge',
  74: 'Spray',
  75: 'Stick',
  76: 'Strip',
  77: 'Swab',
  78: 'Tabminder',
  79: 'Tampon',
  80: 'Tray',
  81: 'Troche',
  82: 'Wafer',
  84: 'Pre-filled Pen Syringe',
  85: 'French',
  86: 'Kilogram',
  87: 'Milliequivalent',
  88: 'Pump',
};

/** As prescriptions name it: "Tablet(s)". */
export const toUnitText = (id: number) => (UNIT_NAMES[id] ? `${UNIT_NAMES[id]}(s)` : undefined);
