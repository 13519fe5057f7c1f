/*
 * Answers the drug searches, keeps favourites, and lists, writes, changes, deletes and sends the
 * prescriptions of one visit. Each route first passes a guard: the drug and favourite routes need
 * a signed-in physician, reading needs a visit that matches its path, and writing builds on the
 * reading guard. The handlers then pass plain input to the prescription functions, which throw
 * when they refuse. What they change lies in the visit's extras, so the next request reads it from
 * there.
 */
import type { FastifyRequest } from 'fastify';
import type { Area, Platform } from '../area';
import { isStaffOf, signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { forbidden, notFound } from '../http/refusal';
import { visitRequest } from '../visits/access';
import { DRUGS, findDrugNames } from './drugs';
import { addFavourite, favouritesOf } from './favourites';
import {
  changePrescription,
  prescriptionsOf,
  readNewPrescription,
  requireUnsent,
  sendPrescriptions,
} from './prescriptions';
import { seedPrescriptions } from './seed';

const PRESCRIPTIONS = '/api/v2/practices/:practiceID/patients/:patientID/visits/:visitID/prescriptions';

function signedInProvider(platform: Platform, request: FastifyRequest) {
  const user = signedInUser(platform, request);
  if (user.role !== 'physician') throw forbidden();
  return user;
}

/** For a visit that is open to the asker. The path must name its own patient and practice. */
function readingRequest(platform: Platform, request: FastifyRequest) {
  const { user, visit, input } = visitRequest(platform, request);
  // An open visit under another patient's or practice's path is answered like one that doesn't
  // exist.
  const isItsOwn = visit.patient_id === input.number('patientID') && visit.practice_id === input.number('practiceID');
  if (!isItsOwn) throw notFound('Visit');
  return { user, visit, input };
}

/** Only the practice's providers prescribe. */
function writingRequest(platform: Platform, request: FastifyRequest) {
  const { user, visit, input } = readingRequest(platform, request);
  // A patient may read the visit's prescriptions and so gets past the first guard. Role and
  // practice are both checked, because a physician of another practice must not write here either.
  if (user.role !== 'physician' || !isStaffOf(user, visit.practice_id)) throw forbidden();
  return { visit, input };
}

/** The drug database, each provider's favourites, and the writing and sending of a visit's prescriptions. */
export const prescriptionsArea: Area = {
  routes(server, platform) {
    server.post('/api/v2/dose_spot/medication_quick_search.json', (request) => {
      signedInProvider(platform, request);
      return findDrugNames(inputOf(request).text('term')).map((name) => ({ name }));
    });

    server.post('/api/v2/dose_spot/medication_strength_search.json', (request) => {
      signedInProvider(platform, request);
      const name = inputOf(request).text('medication');
      // The name must match exactly, unlike in the quick search. An unknown name gives an empty
      // list, not a refusal.
      return DRUGS.filter((drug) => drug.name === name).map(({ strength }) => strength);
    });

    server.post('/api/v2/dose_spot/medication_select.json', (request) => {
      signedInProvider(platform, request);
      const input = inputOf(request);
      // A name alone is not enough, since one drug comes in several strengths.
      const drug = DRUGS.find(
        ({ name, strength }) => name === input.text('medication') && strength === input.text('strength'),
      );
      if (!drug) throw notFound('Medication');
      return drug;
    });

    server.post('/api/v2/dose_spot/favorites_quick_search.json', (request) => {
      const provider = signedInProvider(platform, request);
      const term = inputOf(request).text('term').toLowerCase();
      const favourites = favouritesOf(platform).get(provider.id) ?? [];
      // An empty term is part of every name, so it lists all of the provider's favourites.
      return favourites.filter(({ name }) => String(name).toLowerCase().includes(term));
    });

    server.post('/api/v2/dose_spot/save_to_favorites.json', (request) => {
      const provider = signedInProvider(platform, request);
      addFavourite(platform, provider, inputOf(request));
      return { success: true };
    });

    server.get(PRESCRIPTIONS, (request) => ({
      prescriptions: prescriptionsOf(readingRequest(platform, request).visit),
    }));

    server.post(PRESCRIPTIONS, (request) => {
      const { visit, input } = writingRequest(platform, request);
      // The whole list is read before anything is stored. If the second of three prescriptions is
      // invalid, the throw leaves the visit without any of them, though the ids drawn so far are
      // used up.
      const written = input.list('prescriptions').map((given) => readNewPrescription(platform.data.nextID(), given));
      prescriptionsOf(visit).push(...written);
      return { entered_dosespot_prescription_ids: written.map(({ id }) => id) };
    });

    server.post(`${PRESCRIPTIONS}/save_prescription`, (request) => {
      const { visit, input } = writingRequest(platform, request);
      const given = input.record('prescription');
      // The stored prescription itself is changed, so nothing has to be put back into the visit.
      changePrescription(requireUnsent(visit, given.number('id')), given);
      return { success: true };
    });

    server.post(`${PRESCRIPTIONS}/delete_prescription`, (request) => {
      const { visit, input } = writingRequest(platform, request);
      const deleted = requireUnsent(visit, input.number('prescription_id'));
      // This puts a new array in the visit. A list fetched earlier still holds the deleted
      // prescription, so the answer fetches it again.
      visit.extras.prescriptions = prescriptionsOf(visit).filter((prescription) => prescription !== deleted);
      return { prescriptions: prescriptionsOf(visit) };
    });

    server.post(`${PRESCRIPTIONS}/send_prescriptions`, (request) => {
      const { visit, input } = writingRequest(platform, request);
      sendPrescriptions(visit, input.list('dosespot_prescription_ids'));
      return { prescriptions: prescriptionsOf(visit) };
    });
  },

  seed: seedPrescriptions,
};
