/*
 * Checks the pharmacy routes against the real directory constants: first what a search returns,
 * then which choices are accepted and what ends up stored. The second test reads the stored users
 * at the end, so its earlier calls, refused ones included, all bear on the result.
 */
import { useTestPlatform } from '../test-switches/test-platform';
import { CLOSED_PHARMACY, type DirectoryPharmacy, PHARMACIES, RECOMMENDED_PHARMACY } from './directory';

const platform = useTestPlatform();
const [corner] = PHARMACIES as [DirectoryPharmacy];

test('a search finds the open pharmacies within its miles', async () => {
  const { people } = await platform.switches.makePractice({ people: { ann: {} } });
  const search = async (body: object) => {
    const answer = await platform.call<{ pharmacies: DirectoryPharmacy[] }>(
      people.ann,
      'POST /api/v2/pharmacies/new_search',
      body,
    );
    return answer.body.pharmacies.map(({ city }) => city).join(' ');
  };
  // Five entries lie in Portland, but the closed one is left out.
  expect(await search({ zip: '97209', miles: 10 })).toBe('PORTLAND PORTLAND PORTLAND PORTLAND');
  // Coordinates suffice without a ZIP code.
  expect(await search({ coordinates: [44.94, -123.03], miles: 3 })).toBe('SALEM');
  expect(await search({ zip: '00000', miles: 10 })).toBe('');
});

test('a pharmacy is chosen for oneself and for a dependent; who skips gets the recommended one', async () => {
  // The practice's preference holds an `id`, whereas a choice below is sent as a `pharmacy_id`.
  const { people, ...practice } = await platform.switches.makePractice({
    preferences: { default_pharmacy: RECOMMENDED_PHARMACY.id },
    people: { ann: {}, kid: { guarantor: 'ann' }, bob: {} },
  });
  const choose = async (who: { id: number }, body: object, asker = people.ann) => {
    // The dependent is addressed through ann, the guarantor.
    const path = who === people.kid ? `${people.ann.id}/dependents/${who.id}` : who.id;
    return (await platform.call(asker, `POST /api/v2/current_user/${path}/favorite_pharmacy`, body)).status;
  };
  expect(await choose(people.ann, { favorite_pharmacy: { pharmacy_id: corner.pharmacy_id } })).toBe(200);
  expect(await choose(people.kid, { skip: true, favorite_pharmacy: {} })).toBe(200);
  expect(await choose(people.ann, { favorite_pharmacy: { pharmacy_id: CLOSED_PHARMACY.pharmacy_id } })).toBe(422);
  expect(await choose(people.ann, { skip: true }, people.bob)).toBe(403);

  // The closed pharmacy was refused, so ann keeps her first choice. Bob has chosen nothing, and
  // his failed attempt for ann changed neither of them.
  const stored = await platform.switches.practice(practice.handle).storedUsers();
  expect(stored.map(({ extras }) => extras.pharmacy_id)).toEqual([corner.id, RECOMMENDED_PHARMACY.id, undefined]);
});
