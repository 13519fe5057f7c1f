/*
 * Pins how payloads are joined before they reach the store. A table feeds pairs of payloads to
 * mergeResponseData and compares the merged result, one rule per row, while two single tests cover
 * the refusal of a list by mergeTranslatedResponses and the choice among repeated preferences.
 */
import { duplicateTraitableFilter, mergeResponseData, mergeTranslatedResponses } from './merge';

/**
 * The id is 1 for every record made here, so a merge by id would fold the preferences of owners 1
 * and 2 into one.
 */
const locale = (owner_id: number, value: string) => ({ id: 1, owner_type: 'User', owner_id, name: 'locale', value });

test.each<[string, object, object, object]>([
  [
    'records of one id deeply, whatever its type',
    { users: [{ id: 1, card: { brand: 'Visa' } }, { id: 2 }] },
    { users: [{ id: 3 }, { id: '1', card: { last4: '4242' } }] },
    { users: [{ id: '1', card: { brand: 'Visa', last4: '4242' } }, { id: 2 }, { id: 3 }] },
  ],
  [
    'preferences by owner and name, not by id',
    { preferences: [locale(1, 'en'), locale(2, 'en')] },
    { preferences: [locale(2, 'ru')] },
    { preferences: [locale(1, 'en'), locale(2, 'ru')] },
  ],
  [
    'health records under any name of their id',
    { phi: [{ id: 'a', vaultID: 'v' }] },
    { phi: [{ blob_id: 'a', fileName: 'x.png' }] },
    { phi: [{ id: 'a', vaultID: 'v', blob_id: 'a', fileName: 'x.png' }] },
  ],
  [
    'the session deeply, a null included',
    { session: { masterUserID: 1, currentlySelectedVisitID: 5 }, visit: { id: 5 } },
    { session: { currentlySelectedVisitID: null }, visit: null },
    { session: { masterUserID: 1, currentlySelectedVisitID: null }, visit: { id: 5 } },
  ],
  [
    'other lists by replacing them',
    { visit_attendees: [{ id: 1 }] },
    { visit_attendees: [{ id: 2 }] },
    { visit_attendees: [{ id: 2 }] },
  ],
  ['an empty list without losing the other', { users: [{ id: 1 }] }, { users: [] }, { users: [{ id: 1 }] }],
])('merges %s', (_name, first, second, merged) => {
  // A snapshot from before the merge shows that neither payload is changed in place.
  const before = JSON.stringify([first, second]);
  // The null and the empty object between the two payloads must leave no trace in the result.
  expect(mergeResponseData(first, null, {}, second)).toEqual(merged);
  expect(JSON.stringify([first, second])).toBe(before);
});

test('a list is no translated answer', () => {
  expect(() => mergeTranslatedResponses({ users: [] }, [{ id: 1 }])).toThrow(
    'Do not know how to merge an array response',
  );
});

test('of repeated preferences the first stays', () => {
  // The 'ru' entry shares owner 1 and the name with the 'en' one before it, so it goes, as does
  // the null.
  const kept = duplicateTraitableFilter([locale(1, 'en'), null, locale(1, 'ru'), locale(2, 'es')]);
  expect(kept).toEqual([locale(1, 'en'), locale(2, 'es')]);
});
