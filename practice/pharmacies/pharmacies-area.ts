/*
 * Searches the shared pharmacy directory, looks up single entries and stores a person's choice in
 * the user's `extras`. Search and lookup answer with the directory's field names, while a choice
 * is renamed before it is stored and returned. Seeding uses the same storing step as the routes
 * but skips their test for `active`, which is how a closed pharmacy can be on file.
 */
import type { Area } from '../area';
import type { User } from '../data/user';
import { currentPractice, ownUser, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { invalid, notFound } from '../http/refusal';
import { formerPatients } from '../users/seed';
import {
  CLOSED_PHARMACY,
  type DirectoryPharmacy,
  findPharmacies,
  NEIGHBOURHOOD_PHARMACY,
  PHARMACIES,
  positionOfZip,
} from './directory';

const FAVORITE_PATHS = [
  '/api/v2/current_user/:userID/favorite_pharmacy',
  '/api/v2/current_user/:guarantorID/dependents/:userID/favorite_pharmacy',
];

/** A pharmacy that somebody has chosen is filed under the practice's own field names. */
export function toFiled(pharmacy: DirectoryPharmacy) {
  const { pharmacy_id, store_name, address1, zip_code, ...kept } = pharmacy;
  return { ...kept, dosespot_pharmacy_id: pharmacy_id, name: store_name, line1: address1, zip: zip_code };
}

function preferPharmacy(user: User, pharmacy: DirectoryPharmacy) {
  const filed = toFiled(pharmacy);
  // `extras.pharmacy_id` holds the directory entry's `id`, such as 501, and not its `pharmacy_id`,
  // such as 77001, which goes into the filed record under another name.
  user.extras = { ...user.extras, pharmacy: filed, pharmacy_id: filed.id };
  return filed;
}

export const pharmaciesArea: Area = {
  routes(server, platform) {
    server.post('/api/v2/pharmacies/new_search', (request) => {
      signedInUser(platform, request);
      const input = inputOf(request);
      const [lat, lng] = input.list('coordinates').map(Number);
      // Coordinates take precedence over the ZIP code. A ZIP code of unknown position yields an
      // empty list, not an error, and without `miles` the radius is zero.
      const position = lat === undefined || lng === undefined ? positionOfZip(input.text('zip')) : { lat, lng };
      return { pharmacies: position ? findPharmacies(position, input.number('miles') ?? 0) : [] };
    });

    server.get('/api/v2/pharmacies/:pharmacyID', (request) => {
      signedInUser(platform, request);
      const id = inputOf(request).number('pharmacyID');
      const pharmacy = PHARMACIES.find((candidate) => candidate.id === id);
      if (!pharmacy) throw notFound('Pharmacy');
      return { pharmacy };
    });

    // Both paths call the person who receives the pharmacy `userID`, so one handler serves oneself
    // and a dependent.
    for (const path of FAVORITE_PATHS) {
      server.post(path, (request) => {
        const input = inputOf(request);
        const user = ownUser(platform, request, input.text('userID'));
        const { preferences } = currentPractice(platform, request, user);
        // Who names none gets the one that the practice recommends.
        const wanted = input.flag('skip')
          ? PHARMACIES.find(({ id }) => id === new Input(preferences).number('default_pharmacy'))
          : PHARMACIES.find(
              ({ pharmacy_id }) => pharmacy_id === input.record('favorite_pharmacy').number('pharmacy_id'),
            );
        // Refuses three cases alike: a number that the directory lacks, a skip where the practice
        // has no recommendation, and a closed pharmacy.
        if (!wanted?.active) throw invalid('This pharmacy is not available.');
        return { pharmacy: preferPharmacy(user, wanted) };
      });
    }
  },

  /** The younger child's pharmacy has closed since it was chosen. */
  seed(platform) {
    for (const person of formerPatients(platform))
      preferPharmacy(person, person.first_name === 'Maya' ? CLOSED_PHARMACY : NEIGHBOURHOOD_PHARMACY);
  },
};
