/*
 * Gives the demo's provider two favourites and one sent prescription on a completed visit. The
 * data takes the same path as a request's: it is wrapped in an Input, read, stored and sent by the
 * functions the routes use. The visit's stored document then gets a matching entry. Users, visits
 * and documents must have been seeded before.
 */
import type { Platform } from '../area';
import { Input } from '../http/input';
import { NEIGHBOURHOOD_PHARMACY } from '../pharmacies/directory';
import { seededUser } from '../users/seed';
import { fromStoredText, toStoredText, vaultOfVisit } from '../vault/vaults';
import { DRUGS } from './drugs';
import { addFavourite } from './favourites';
import { prescriptionsOf, readNewPrescription, sendPrescriptions } from './prescriptions';

const TABLETS = 26;
const EACH = 32;

const [IBUPROFEN] = DRUGS.filter(({ name }) => name.startsWith('Ibuprofen'));

const IBUPROFEN_FOR_PAIN = {
  ...IBUPROFEN,
  dose: '1',
  frequency: '(tid) Three times a day',
  days_supply: '5',
  dispense: '15',
  refills: '0',
  instructions: 'Use 1 Tablet three times a day. Take it with food.',
  substitutions: true,
  is_dme: false,
};

const BLOOD_PRESSURE_CUFF = {
  name: 'Blood pressure cuff, upper arm',
  dispense: '1',
  dispense_unit_id: EACH,
  refills: '0',
  instructions: 'Measure every morning before breakfast.',
  substitutions: true,
  is_dme: true,
  dme_type: 'Supply',
};

/** Two favourites of the demo's provider, and a past visit whose prescription has been sent. */
export function seedPrescriptions(platform: Platform): void {
  const provider = seededUser(platform, 'provider@example.test');
  for (const favourite of [IBUPROFEN_FOR_PAIN, BLOOD_PRESSURE_CUFF])
    addFavourite(platform, provider, new Input(favourite));

  // The last match in stored order is taken. Without one, the favourites are still saved and the
  // rest is skipped.
  const visit = platform.data.visits
    .filter(({ state, preferred_physician_id }) => state === 'completed' && preferred_physician_id === provider.id)
    .at(-1);
  if (!visit) return;
  // Dose and frequency are taken out here because they go into the document instead.
  const { days_supply, dose, frequency, ...medication } = IBUPROFEN_FOR_PAIN;
  const id = platform.data.nextID();
  const pharmacy_id = NEIGHBOURHOOD_PHARMACY.pharmacy_id;
  const written = { ...medication, days_supply, dispense_unit_id: TABLETS, pharmacy_id };
  prescriptionsOf(visit).push(readNewPrescription(id, { medication: written }));
  sendPrescriptions(visit, [id]);
  // Sending stamps the current time, so the date of the visit's completion can only be set
  // afterwards.
  for (const prescription of prescriptionsOf(visit)) prescription.date_prescribed = visit.completed_at;

  // What the directory of drugs has no place for lies in the visit's document.
  const { documents } = vaultOfVisit(platform, visit);
  const { fields } = new Input(fromStoredText(documents.get(visit.health_doc_id) ?? ''));
  // The shared id ties this entry to the prescription. The dose turns from the text '1' into the
  // number 1.
  const entry = { id, medication_name: medication.name, frequency, dose: Number(dose) };
  // The document's other fields are carried over, and only its prescriptions are replaced.
  documents.set(visit.health_doc_id, toStoredText({ ...fields, prescriptions: [entry] }));
}
