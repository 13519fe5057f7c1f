export interface Direction {
  /** What the provider chooses, and what is stored as the frequency. */
  label: string;
  /** Ends the directions to the patient. */
  note: string;
  /** Doses a day. */
  multiplier: number;
  /** The provider types the amount, since it doesn't follow from the dose. */
  needs_dispense_input?: true;
}

export const DIRECTIONS: readonly Direction[] = [
  { label: 'As Directed', note: 'as directed.', multiplier: 0, needs_dispense_input: true },
  { label: '(prn) As needed', note: 'as needed.', multiplier: 0, needs_dispense_input: true },
  { label: '(qd) Every day', note: 'every day.', multiplier: 1 },
  { label: '(qod) Every other day', note: 'every other day.', multiplier: 0.5 },
  { label: '(bid) Twice a day', note: 'twice a day.', multiplier: 2 },
  { label: '(tid) Three times a day', note: 'three times a day.', multiplier: 3 },
  { label: '(qid) Four times a day', note: 'four times a day.', multiplier: 4 },
  { label: '(q4h) Every 4 hrs', note: 'every 4 hours.', multiplier: 6 },
  { label: '(q6h) Every 6 hrs', note: 'every 6 hours.', multiplier: 4 },
  { label: '(q8h) Every 8 hrs', note: 'every 8 hours.', multiplier: 3 },
  { label: '(qhs) At bed time', note: 'at bed time.', multiplier: 1 },
];

interface Unit {
  id: number;
  name: string;
  /** Directions give the bare number: nobody takes "2 Eaches". */
  isUnnamed?: true;
}

/** The dispense units of the e-prescribing service, by name. */
export const UNITS: readonly Unit[] = [
  { id: 34, name: 'Ampule' },
  { id: 35, name: 'Applicator' },
  { id: 36, name: 'Applicatorful' },
  { id: 1, name: 'Bag' },
  { id: 37, name: 'Bar' },
  { id: 38, name: 'Bead' },
  { id: 39, name: 'Blister' },
  { id: 40, name: 'Block' },
  { id: 41, name: 'Bolus' },
  { id: 2, name: 'Bottle' },
  { id: 3, name: 'Box' },
  { id: 42, name: 'Can' },
  { id: 43, name: 'Canister' },
  { id: 44, name: 'Capler' },
  { id: 4, name: 'Capsule' },
  { id: 45, name: 'Carton' },
  { id: 5, name: 'Cartridge' },
  { id: 46, name: 'Case' },
  { id: 47, name: 'Cassette' },
  { id: 6, name: 'Container' },
  { id: 48, name: 'Cylinder' },
  { id: 49, name: 'Disk' },
  { id: 50, name: 'Dose Pack' },
  { id: 51, name: 'Dual Packs' },
  { id: 32, name: 'Each', isUnnamed: true },
  { id: 52, name: 'Film' },
  { id: 18, name: 'Fluid Ounce' },
  { id: 85, name: 'French' },
  { id: 53, name: 'Gallon' },
  { id: 8, name: 'Gram' },
  { id: 33, name: 'Gum' },
  { id: 54, name: 'Implant' },
  { id: 55, name: 'Inhalation' },
  { id: 9, name: 'Inhaler' },
  { id: 56, name: 'Inhaler Refill' },
  { id: 57, name: 'Insert' },
  { id: 58, name: 'Intravenous Bag' },
  { id: 86, name: 'Kilogram' },
  { id: 11, name: 'Kit' },
  { id: 12, name: 'Liter' },
  { id: 13, name: 'Lozenge' },
  { id: 7, name: 'Metric Drop' },
  { id: 59, name: 'Milimeter' },
  { id: 87, name: 'Milliequivalent' },
  { id: 14, name: 'Milligram' },
  { id: 15, name: 'Milliliter' },
  { id: 60, name: 'Nebule' },
  { id: 61, name: 'Needle Free Injection' },
  { id: 62, name: 'Oscular System' },
  { id: 63, name: 'Ounce' },
  { id: 20, name: 'Package' },
  { id: 21, name: 'Packet' },
  { id: 64, name: 'Pad' },
  { id: 65, name: 'Paper' },
  { id: 28, name: 'Patch' },
  { id: 22, name: 'Pint' },
  { id: 66, name: 'Pouch' },
  { id: 67, name: 'Pound' },
  { id: 84, name: 'Pre-filled Pen Syringe' },
  { id: 68, name: 'Puff' },
  { id: 88, name: 'Pump' },
  { id: 69, name: 'Quart' },
  { id: 70, name: 'Ring' },
  { id: 71, name: 'Sachet' },
  { id: 72, name: 'Scoopful' },
  { id: 73, name: 'Sponge' },
  { id: 74, name: 'Spray' },
  { id: 75, name: 'Stick' },
  { id: 76, name: 'Strip' },
  { id: 23, name: 'Suppository' },
  { id: 77, name: 'Swab' },
  { id: 24, name: 'Syringe' },
  { id: 25, name: 'Tablespoon' },
  { id: 26, name: 'Tablet' },
  { id: 78, name: 'Tabminder' },
  { id: 79, name: 'Tampon' },
  { id: 27, name: 'Teaspoon' },
  { id: 80, name: 'Tray' },
  { id: 81, name: 'Troche' },
  { id: 29, name: 'Tube' },
  { id: 19, name: 'Unspecified', isUnnamed: true },
  { id: 31, name: 'Vial' },
  { id: 82, name: 'Wafer' },
];

export const DME_TYPES = ['Supply', 'Medication', 'Compound'] as const;
