/*
 * Runs the translators of plain answers from input to store payload. The first test holds all six
 * to the same refusal of empty answers; the others give one translator a small answer and check
 * which collection each nested part ends up in, in what order, and which fields are renamed or
 * dropped.
 */
import { dayjs } from '#/core/dates/dayjs';
import { translateGetPharmaciesResponse } from './pharmacies';
import { translateGetPracticesResponse } from './practices';
import { translatePrescriptionResponse } from './prescriptions';
import { translateGetUserResponse } from './users';
import { translateGetVisitResponse, translateScheduledVisitsResponse } from './visits';

test.each([
  translateGetPharmaciesResponse,
  translateGetPracticesResponse,
  translateGetUserResponse,
  translateGetVisitResponse,
  translateScheduledVisitsResponse,
  translatePrescriptionResponse,
])('%p takes no empty answer for an empty list', (translate) => {
  expect(() => translate(null)).toThrow('Can not translate invalid data');
  expect(() => translate({})).toThrow('Can not translate invalid data');
});

test('pharmacies get our names', () => {
  // Mixes the service's names with both kinds of coordinate, a string and a number.
  const found = {
    pharmacy_id: 77,
    store_name: 'Corner',
    address1: '1 Elm St',
    zipCode: '97209',
    lat: '45.5',
    lng: -122.6,
  };
  // The null entry is dropped. toEqual takes NaN as equal to NaN and ignores members that are
  // undefined, such as the line1 of the second pharmacy.
  expect(translateGetPharmaciesResponse({ pharmacies: [found, null, { id: 2, name: 'Ours' }] }).pharmacies).toEqual([
    { dosespot_pharmacy_id: 77, name: 'Corner', line1: '1 Elm St', zip: '97209', location: { lat: 45.5, lng: -122.6 } },
    { id: 2, name: 'Ours', location: { lat: Number.NaN, lng: Number.NaN } },
  ]);
});

test('a child practice inherits fields and preferences, but no address or children', () => {
  // The colours carry no owner_id, so the ids expected below can come only from the translation.
  const color = (value: string) => ({ owner_type: 'Practice', name: 'color', value });
  const child = { id: 2, name: 'North', preferences: [color('red')], members_meta: [{ id: 7 }] };
  const top = {
    id: 1,
    name: 'Main',
    phone: '555',
    address_id: 4,
    addresses: [{ id: 9 }],
    preferences: [color('blue')],
  };
  const payload = translateGetPracticesResponse({ practice: { ...top, child_practices: [child] } });

  expect(payload.practice).toMatchObject({ id: 1, address_id: 9, address_ids: [9], child_practices: [2] });
  // Neither address_id 4 nor address 9 of the top practice may show up in the child.
  expect(payload.practices[1]).toEqual({
    ...child,
    phone: '555',
    address_ids: [],
    preferences: expect.anything(),
    verbiages: [],
  });
  // The child's own 'red' must follow the inherited 'blue', since the later entry wins in the
  // store.
  expect(payload.preferences.map(({ owner_id, value }) => [owner_id, value])).toEqual([
    [1, 'blue'],
    [2, 'blue'],
    [2, 'red'],
  ]);
  expect(payload.addresses).toEqual([{ id: 9 }]);
  expect(payload.users).toEqual([{ id: 7, role: 'physician' }]);
});

test('a user answer is taken apart into its collections', () => {
  // The offset of +14:00 makes this birthday 30 April, 10:00, in UTC, so reading it as a moment
  // would show the wrong day in most time zones.
  const payload = translateGetUserResponse({
    current_user: {
      id: 1,
      dob: '1990-05-01T00:00:00.000+14:00',
      vault_vault_id: 'v',
      vault_health_doc_id: 'd',
      pharmacy: { id: 5, name: 'Corner' },
      notification_channels: [{ id: 6 }],
      preferences: [{ name: 'locale' }, { name: 'theme' }],
      practices: [{ id: 3, address: { id: 9 }, members_meta: [{ id: 7 }] }],
      dependents: [{ id: 2, dob: null, pharmacy: { id: 5 } }],
    },
    address: { id: 8 },
    members: [
      { id: 4, role: 'physician' },
      { id: 10, role: 'admin' },
    ],
  });

  // User 2 is the dependent, 4 the physician among the members and 7 comes from the practice's
  // members_meta. The admin with id 10 is left out.
  expect(payload.users.map(({ id }) => id)).toEqual([1, 2, 4, 7]);
  expect(dayjs(payload.users[0]?.dob).format('YYYY-MM-DD HH:mm')).toBe('1990-05-01 00:00');
  expect(payload.users[1]?.dob).toBeNull();
  expect(payload.practices[0]).not.toHaveProperty('address');
  // Pharmacy 5 is sent twice, the second time without a name, and must end up as one record that
  // still has it.
  expect(payload).toMatchObject({
    currentUser: { id: 1 },
    addresses: [{ id: 8 }, { id: 9 }],
    pharmacies: [{ id: 5, name: 'Corner' }],
    channels: [{ id: 6 }],
    preferences: [{ name: 'locale' }, { name: 'theme' }],
    phi: [{ id: 'd', vaultID: 'v' }],
  });
});

test("a visit's users leave out providers and gaps, and each file lies in its owner's vault", () => {
  // The attachment has no vault of its own, so it must take 'vv' from the visit, and its filename
  // becomes fileName.
  const visit = { id: 5, vault_id: 'vv', health_doc_id: 'vd', attachments: [{ blob_id: 'b', filename: 'rash.png' }] };
  const guarantor = {
    id: 1,
    email: null,
    address: { id: 9 },
    dependents: [{ id: 2, vault_vault_id: 'uv', vault_health_doc_id: 'ud' }],
  };
  const payload = translateGetVisitResponse({ visit, users: [guarantor, { id: 7, role: 'physician' }] });

  expect(payload.visit).toBe(visit);
  // toStrictEqual also counts undefined members, so the null email has to be gone altogether. The
  // dependent comes before the guarantor, whose address has become an id, and the physician is
  // missing.
  expect(payload.users).toStrictEqual([guarantor.dependents[0], { id: 1, address_id: 9 }]);
  expect(payload.addresses).toEqual([{ id: 9 }]);
  expect(payload.phi).toEqual([
    { id: 'ud', vaultID: 'uv' },
    { id: 'b', vaultID: 'vv', fileName: 'rash.png' },
    { id: 'vd', vaultID: 'vv' },
  ]);
});

test('scheduled visits come in the order of their groups, with their state', () => {
  // The impending group is sent first but must come second, which shows that the order does not
  // depend on the answer.
  const { visits } = translateScheduledVisitsResponse({
    impending: [{ id: 2, aasm_state: 'impending' }],
    scheduled: [{ id: 1 }],
  });
  // The strict comparison demands that aasm_state is gone and that visit 1 has no state member at
  // all.
  expect(visits).toStrictEqual([{ id: 1 }, { id: 2, state: 'impending' }]);
});

test('prescriptions are sorted by status', () => {
  const statuses = ['Entered', 'Edited', 'eRxSent', 'Sending', 'Error', null];
  // The ids follow the positions, so 5 is 'Error' and 6 has no status; neither may appear in a
  // group. Entry 7 has no status either but counts as saved through is_dme.
  const prescriptions = [
    ...statuses.map((status, index) => ({ id: index + 1, status })),
    { id: 7, status: null, is_dme: true },
  ];

  expect(translatePrescriptionResponse({ prescriptions }).visit.prescription).toMatchObject({
    savedPrescription: [1, 2, 7].map((id) => ({ id, status: 'saved' })),
    submittedPrescription: [3, 4].map((id) => ({ id, status: 'submitted' })),
    savedPrescriptionIDs: [1, 2, 7],
  });
});
