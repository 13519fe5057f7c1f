/*
 * Drives the API against a scripted server and checks the requests it sends, the results it
 * returns and the errors it raises. Each test calls connect with its answers, makes the call and
 * then reads the log of sent requests or of global failures. Two tables cover calls that send one
 * request or none; the later tests follow flows of several requests, downloads and uploads. Phone
 * facilities are replaced inside the tests that need them.
 */
import { dayjs } from '#/core/dates/dayjs';
import { permissions } from '#/phone/device/permissions';
import { replaceFacility } from '#/phone/facility';
import { files } from '#/phone/files/files';
import { links } from '#/phone/links/links';
import { createAPI } from '#/testing/practice-api';
import { Refusal, type SentRequest, scriptServer } from '#/testing/scripted-server';
import type { API } from '../api';
import { getCreatedPatient } from './patient-routes';

type Call = (server: API['ombrixAPI']) => Promise<unknown>;

const OK = { success: true };
const visit = { practiceID: 1, patientID: 2, visitID: 3 };
const PRESCRIPTIONS = '/api/v2/practices/1/patients/2/visits/3/prescriptions';

/**
 * Keys of `answers` are request lines, method and path without the query, and a Refusal as the
 * value makes that request fail. `sent` and `failures` fill up while the test runs, so read them
 * only after the call has been awaited.
 */
async function connect(answers: Record<string, object>) {
  const sent = scriptServer(answers);
  const server = (await createAPI()).ombrixAPI;
  server.setAuthToken('session');
  const failures: boolean[] = [];
  // Keeps whether the failing route needed authorization. `[false]` therefore means that one
  // failure was reported, from a route that doesn't depend on the session.
  server.addGlobalErrorHandler((route) => failures.push(route.needsAuthorization), 'test');
  return { sent, server, failures };
}

// Each row holds the request line, the call and the parts of the request to compare. The line is
// also the test's name and the key of the scripted answer. In the rescheduling row 03:30 UTC on 8
// January, seen at an offset of -480 minutes, is 19:30 on the 7th, so the date must come from the
// shifted time. In the customer row 19.99 becomes 1999 and '1.1' becomes 110, while the text
// 'free' and the seat count pass unchanged.
test.each<[string, Call, Partial<SentRequest>]>([
  [
    'GET /api/v2/practices/search/..%2F..%2Fusers%3Fx%3D1%23',
    (s) => s.getPractice({ practiceHandle: '../../users?x=1#' }),
    {},
  ],
  [
    'GET /api/v2/practices/broad_search_among_accessible_practices',
    (s) => s.searchPractices({ term: 'a&b=c' }),
    { query: { term: 'a&b=c' } },
  ],
  [
    'PUT /api/v2/preferences/User:7:locale',
    (s) => s.updatePreference({ ownerType: 'User', ownerID: 7, name: 'locale', value: 'ru_RU' }),
    { body: { preference: { id: 'User:7:locale', value: 'ru_RU' } } },
  ],
  [
    'DELETE /api/v2/practices/1/members/2/schedule_blocks/3',
    (s) =>
      s.deleteScheduledBlock({ practiceID: 1, providerID: 2, blockID: 3, onlySingleBlock: true, date: '2030-01-07&x' }),
    { query: { only_this_occurrence: 'true', date_to_remove: '2030-01-07&x' } },
  ],
  [
    'POST /api/v2/customers',
    (s) =>
      s.onboardCustomer({
        customer: { setupPrice: 19.99, seatPrice: '1.1', addOnPrice: 0, listPrice: 'free', seats: 3 },
      }),
    { body: { customer: { setup_price: 1999, seat_price: 110, add_on_price: 0, list_price: 'free', seats: 3 } } },
  ],
  [
    'GET /api/v2/visits',
    (s) => s.getVisits({ page: -1, providerID: 7 }),
    { query: { offset: '-1', limit: '9999', status: 'waiting', provider: '7' } },
  ],
  [
    'GET /api/v2/visits',
    (s) => s.getVisits({ page: -1, filters: { status: 'completed', limit: 3 } }),
    { query: { offset: '-1', limit: '3', status: 'completed' } },
  ],
  [
    'GET /api/v2/scheduling/visits',
    (s) => s.getScheduledVisits({ page: -1 }),
    { query: { offset: '0', limit: '9999' } },
  ],
  [
    'PUT /api/v2/visits/3/connect',
    (s) => s.logVisitEvent({ visitID: 3, type: 'connect', data: { a: 1 } }),
    { body: undefined },
  ],
  [
    'POST /api/v2/visits/3/logs',
    (s) => s.logVisitEvent({ visitID: 3, type: 'error', data: { a: 1 } }),
    { body: { a: 1 } },
  ],
  ['POST /api/v2/visits/3/charge', (s) => s.chargeVisit({ visitID: 3 }), { body: { visit: { base_price: 0 } } }],
  [
    'POST /api/v2/visits/3/update_unscheduled_visit_scheduled_at',
    (s) =>
      s.updateVisitScheduledAt({
        visitID: 3,
        time: dayjs('2030-01-08T03:30:00Z').utcOffset(-480),
        estimatedDuration: 15,
      }),
    { body: { id: 3, time: '19:30 -08:00', date: '2030-01-07', estimated_duration_in_minutes: 15 } },
  ],
  [
    'POST /api/v2/visits.json',
    (s) => s.createQuickVisit({ provider: { id: 7, primary_practice_id: 1 }, patient: { email: 'new@example.test' } }),
    {
      body: expect.objectContaining({
        practice_id: 1,
        attendees: { existing: [], new: [{ email: 'new@example.test' }] },
      }),
    },
  ],
  [
    'POST /api/v2/current_user/1/dependents/2/favorite_pharmacy',
    (s) =>
      s.setFavoritePharmacy({
        userID: 1,
        dependentID: 2,
        pharmacy: { zip: '97209', dosespot_pharmacy_id: 5, skip: false },
      }),
    {
      body: {
        favorite_pharmacy: { zip: '97209', zip_code: '97209', dosespot_pharmacy_id: 5, pharmacy_id: 5, skip: false },
      },
    },
  ],
  [
    `POST ${PRESCRIPTIONS}`,
    (s) =>
      s.createPrescription({
        ...visit,
        prescription: {
          medicationName: 'Amoxicillin',
          dispense: 20,
          dispenseUnitID: 26,
          refills: 0,
          substitutionAllowed: true,
          quantity: 9,
        },
      }),
    {
      body: {
        prescriptions: [
          {
            medication: {
              display_name: 'Amoxicillin',
              dispense: 20,
              dispense_unit_id: '26',
              refills: 0,
              no_substitutions: 'false',
              not_controlled: true,
              instructions: '',
              pharmacy_notes: '',
              lexi_drug_syn_id: null,
              lexi_gen_product_id: null,
              lexi_synonym_type_id: null,
            },
          },
        ],
      },
    },
  ],
])('sends %s', async (line, call, { query, ...expected }) => {
  // One answer serves all rows: createQuickVisit unwraps `visit` from it and updatePreference
  // unwraps `preference`.
  const { sent, server } = await connect({ [line]: { visit: { id: 3 }, preference: { name: 'locale' } } });
  await call(server);

  // Comparing the whole array also proves that no second request went out.
  expect(sent).toEqual([expect.objectContaining({ line, ...expected })]);
  // The query is compared in full, so an unexpected parameter fails the row. Rows that name no
  // query leave it unchecked.
  if (query) expect(sent[0]?.query).toEqual(query);
});

// These calls must be refused on the client. No answers are scripted, and the empty log shows that
// the error didn't come from a server's reply.
test.each<[string, Call]>([
  ['an id that climbs', (s) => s.getVisit({ visitID: '..' })],
  ['an absent id', (s) => s.cancelVisit({ visitID: null })],
  ['a sign-in without a password', (s) => s.loginUser({ email: 'a@example.test' })],
  ['a change of password without token or user', (s) => s.updateUserPassword({ password: 'a', confirmPassword: 'a' })],
  ['an error event without data', (s) => s.logVisitEvent({ visitID: 3, type: 'error' })],
  ['a trigger over plain http', (s) => s.sendTriggerData({ method: 'POST', url: 'http://clinic.test/hook' })],
])('sends nothing for %s', async (_name, call) => {
  const { sent, server } = await connect({});
  await expect(call(server)).rejects.toMatchObject({ name: 'APIError' });
  expect(sent).toEqual([]);
});

// The receiver is a foreign host, so what identifies the session or the practice must stay behind
// even though this API instance carries all of it.
test("a trigger's receiver learns nothing of the session or the practice, and its 401 ends no session", async () => {
  const { sent, server, failures } = await connect({ 'POST https://clinic.test/hook': new Refusal(401) });
  // The default header, the configured addition and the token from connect are three separate
  // sources of headers, and each could leak by its own path.
  server.setDefaultHeader('Practice-Id', 7);
  server
    .getAPI()
    .getConfigManager()
    .replaceAdditions({ ombrix: { headers: { 'X-Proxy-Key': 'proxy' } } });
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
  // Two entries under one name check that a repeated field is kept twice and isn't overwritten by
  // the last value.
  const data = ['a', 'b c'].map((value) => ({ name: 'allergy', value }));

  await expect(
    server.sendTriggerData({ method: 'post', url: 'https://clinic.test/hook', headers, data }),
  ).rejects.toThrow();
  expect(sent[0]?.body).toBe('allergy=a&allergy=b%20c');
  // The full list of names is compared, so any header added to such requests will fail here.
  expect(Object.keys(sent[0]?.headers ?? {}).sort()).toEqual(['Accept', 'Cache-Control', 'Content-Type']);
  // The failure is still reported, but for a route without authorization, so a handler can tell it
  // from an expired session.
  expect(failures).toEqual([false]);
});

// The sign-out request is itself answered with 401. The token must be gone although the promise
// rejects, and the reported route must not look like one whose session has ended, or the handler
// could sign out again.
test("a refused sign-out drops the token and doesn't start another sign-out", async () => {
  const { server, failures } = await connect({ 'GET /users/sign_out.json': new Refusal(401) });
  await expect(server.logout()).rejects.toThrow();
  expect(server.getAuthToken()).toBeUndefined();
  expect(failures).toEqual([false]);
});

// connect has already set the token `session`, which stands for the earlier user. The sign-in
// succeeds without giving a new token, so the request for the current user must not fall back on
// the old one.
test('a sign-in answer without a token never reads the user of the session before', async () => {
  const { sent, server } = await connect({
    'POST /api/v1/users/sign_in.json': OK,
    'GET /api/v3/current_user': new Refusal(401),
  });
  await expect(server.loginUser({ email: 'a@example.test', password: 'secret' })).rejects.toThrow();
  // toHaveProperty throws on undefined, so this line also fails if the second request was never
  // sent.
  expect(sent[1]?.headers).not.toHaveProperty('Secure-Authentication-Token');
});

// Covers three shapes of refusal. A list is joined with commas and each entry capitalised; a map
// gives the field name with only its first message, so 'is odd' is dropped; a plain message is
// passed on as it is.
test.each([
  [{ errors: ['email is taken', 'password is short'] }, 'Email is taken, Password is short'],
  [{ errors: { email: ['is taken', 'is odd'], dob: ['is missing'] } }, 'Email is taken, Dob is missing'],
  [{ message: 'closed' }, 'closed'],
])('a refused sign-up tells why: %j', async (body, message) => {
  const { server } = await connect({ 'PUT /users/invitation.json': new Refusal(422, body) });
  await expect(server.createUser({ user: { email: 'a@example.test' } })).rejects.toMatchObject({ message });
});

// Creation takes two requests, the patient and then the address, so these tests check what the
// caller learns when either is refused.
describe('a patient whom an advocate creates', () => {
  const CREATE = 'POST /api/v2/practices/1/patients';
  const ADDRESS = 'POST /api/v2/users/5/addresses';
  const person = { practice_id: 1, first_name: 'A', last_name: 'B', email: 'a@example.test', password: 'secret' };
  // The address is kept apart from `person` because the first request must carry exactly `person`,
  // without it.
  const patient = { ...person, address: { line1: '1 Elm St' } };

  test('gets the address in a second request', async () => {
    const { sent, server } = await connect({ [CREATE]: { patient: { id: 5 } }, [ADDRESS]: { address: { id: 9 } } });
    const result = await server.advocateCreatePatient({ patient });

    // The id of the new address is also written into the user as `address_id`.
    expect(result).toMatchObject({ currentUser: { id: 5, address_id: 9 }, addresses: [{ id: 9 }] });
    // The order is fixed, as the address URL needs the id 5 from the first answer.
    expect(sent.map(({ body }) => body)).toEqual([{ patient: person }, { address: patient.address }]);
  });

  // A duplicate is a normal result here, not a rejection. The first row shows that letter case and
  // the double space don't matter; a bare 'Duplicate' isn't called probable.
  test.each([
    ['PROBABLE  DUPLICATE found', true],
    ['Duplicate', false],
  ])('may be known already: %s', async (error, probable) => {
    const { server } = await connect({ [CREATE]: new Refusal(422, { errors: [error] }) });
    expect(await server.advocateCreatePatient({ patient })).toEqual({ duplicate: true, probable });
  });

  // The word 'Duplicate' counts only in the refusal of the patient. Here the patient exists by the
  // time the address is refused, so reporting a duplicate would hide a record that was really
  // created.
  test('is no duplicate because the address is one', async () => {
    const { server } = await connect({
      [CREATE]: { patient: { id: 5 } },
      [ADDRESS]: new Refusal(422, { errors: ['Duplicate address'] }),
    });
    // Turns the rejection into a value, so that several checks can be made on the same error.
    const error = await server.advocateCreatePatient({ patient }).catch((failure: Error) => failure);
    expect(error).toMatchObject({ message: 'Duplicate address' });
    // The caller can still get at patient 5 through the error.
    expect(getCreatedPatient(error)).toEqual({ id: 5 });
    // Object.keys lists enumerable properties only, so the patient's data doesn't travel along
    // when the error's keys are listed or spread.
    expect(Object.keys(error)).not.toContain('createdPatient');
  });
});

// Users come from two requests: user 8 is included with the attendees, user 2 is the participants'
// own data. Merging must not let the second list replace the first.
test("the attendees' own users survive beside the participants", async () => {
  const user = (id: number) => ({ type: 'user', id, attributes: { id, role: 'patient' } });
  // Refers to its user only by type and id; the user's attributes are in `included`.
  const membership = {
    type: 'visit_attendee_membership',
    id: 1,
    attributes: { id: 1 },
    relationships: { user: { data: user(8) } },
  };
  const { server } = await connect({
    'GET /api/v3/visits/3/attendees': { data: [membership], included: [user(8)] },
    'GET /api/v3/visits/3/participants': { data: [user(2)] },
  });

  const { data } = await server.getVisitAttendees({ visitID: 3 });
  expect(data).toMatchObject({ visit_attendees: [{ id: 1 }], users: [{ id: 8 }, { id: 2 }] });
});

// Confirming sends two requests. The first succeeds here, so the rejection can only come from the
// terms agreement.
test('a confirmation fails when its terms agreement does', async () => {
  const { server } = await connect({
    'POST /api/v2/visits/3/confirm_scheduled_visit': OK,
    'POST /api/v2/visits/3/create_terms_agreement': new Refusal(422, { errors: ['No terms'] }),
  });
  await expect(server.confirmScheduleVisit({ visitID: 3 })).rejects.toThrow('No terms');
});

test('a saved card leaves no number in memory', async () => {
  const { server } = await connect({ 'POST /api/v2/users/1/cards.json': { card: { id: 4 } } });
  // Held in a variable because the check below is on this very object, which the route clears in
  // place.
  const data = { userID: 1, number: '4242424242424242', cvc: '123' };
  expect(await server.saveUserCreditCard({ data })).toEqual({ id: 4 });
  // toEqual ignores undefined properties, so this holds whether the fields are deleted or set to
  // undefined.
  expect(data).toEqual({ userID: 1 });
});

// Both routes read the same endpoint and get the same answer, so the difference lies in how each
// treats missing details.
test('a payer without details is null for one route and a failure for the other', async () => {
  const { server } = await connect({ 'GET /api/v2/practices/1/coverage_plan_details': OK });
  const query = { practiceID: 1, payerName: 'Acme' };
  expect(await server.getPracticeCoveragePlanDetails(query)).toBeNull();
  await expect(server.loadCustomFieldsByCoveragePlan(query)).rejects.toThrow('invalid response');
});

// The scripted answer is a bare list with `store_name`, so this also covers the wrapping of lists
// and the translation to `name`.
test('a pharmacy search is asked once for each place and radius', async () => {
  const { sent, server } = await connect({ 'POST /api/v2/pharmacies/new_search': [{ store_name: 'Corner' }] });
  // The third search repeats the first and must be answered from the cache, which leaves two
  // requests, for 5 and 10 miles.
  for (const miles of [5, 10, 5]) {
    expect(await server.searchPharmaciesZip({ zip: '97209', miles })).toMatchObject({
      pharmacies: [{ name: 'Corner' }],
    });
  }
  expect(sent.map(({ body }) => body)).toEqual([5, 10].map((miles) => ({ zip: '97209', miles })));
});

// The handle holds `../`, which would lead out of the folder if it were used in the file name
// unchanged.
test("a summary is saved inside the cache folder, whatever the visit's handle", async () => {
  const { server } = await connect({});
  // Echoes the requested name in the path, so the document's path reveals what name the route
  // chose.
  const downloadToCache = jest.fn(async ({ fileName }: { fileName: string }) => ({
    status: 200,
    headers: {},
    text: '',
    path: `/cache/${fileName}`,
  }));
  replaceFacility(files, { downloadToCache });
  // Grants what is asked, so the download isn't stopped by a missing permission.
  replaceFacility(permissions, { requestPermissions: async () => ({ all: true }) });

  const { document } = await server.downloadVisitSummaryPDF({
    visit: { id: 3, obfuscated_id: '../ab12' },
    isPatient: true,
  });
  expect(document.path).toBe('file:///cache/visit-summary-ab12.pdf');
  // `isPatient` shows up in the address as `target=patient`.
  expect(downloadToCache.mock.lastCall).toMatchObject([
    { url: 'https://practice.test/api/v2/visits/3/summary?target=patient' },
  ]);
});

// The address is handed to the phone to open, so the server's log must stay empty and the result
// is simply `true`.
test("a visit's details are opened outside, without a request", async () => {
  const { sent, server } = await connect({});
  const openURL = jest.fn(async () => {});
  replaceFacility(links, { openURL });

  expect(await server.downloadVisitDetailsPDF({ visitID: 3 })).toBe(true);
  expect(openURL).toHaveBeenCalledWith('https://practice.test/api/v2/visits/3/summary?disposition=inline');
  expect(sent).toEqual([]);
});

// Files go to the vault first and are then attached to the visit by their blob id. A file that has
// a `blob_id` already skips the upload.
describe('picked files', () => {
  const UPLOAD = 'POST /vault/v1/vaults/v/blobs';
  const ADD = 'POST /api/v2/visits/3/add_attachments';
  const vault = { vaultID: 'v', vaultAccessToken: 'key', visitID: 3 };
  const uploaded = { blob: { blob_id: 'new', blob_filename: 'stored.png' } };

  test.each([
    [
      { fileName: 'my  rash (2).PNG', path: '/dcim/1' },
      { name: 'my-rash-2.PNG', uri: 'file:///dcim/1', type: 'image/jpeg' },
    ],
    [
      { uri: 'content://media/17', type: 'image/PNG' },
      { name: '17.png', uri: 'content://media/17', type: 'image/PNG' },
    ],
    [
      { name: 'сыпь.jpg', uri: 'file:///a' },
      { name: 'file.jpg', uri: 'file:///a', type: 'image/jpeg' },
    ],
  ])('%j is uploaded as %j, beside a stored file', async (picked, value) => {
    const { sent, server } = await connect({ [UPLOAD]: uploaded, [ADD]: OK });
    await server.addVisitAttachments({ ...vault, attachments: [picked, { blob_id: 'old' }] });

    // Just one upload comes before the attaching request, and the stored file keeps its place
    // after the new one.
    expect(sent.map(({ body }) => body)).toEqual([
      [{ name: 'file', value }],
      { attachments: [{ blob: { blob_id: 'new' }, filename: 'stored.png' }, { blob_id: 'old' }] },
    ]);
  });

  // The attaching request has a scripted answer too, so its absence from the log is due to the
  // failed upload alone.
  test('a failed upload attaches nothing', async () => {
    const { sent, server } = await connect({ [UPLOAD]: new Refusal(507, { error: 'Vault is full' }), [ADD]: OK });
    await expect(server.addVisitAttachments({ ...vault, attachments: [{ uri: 'file:///a.png' }] })).rejects.toThrow(
      'Vault is full',
    );
    expect(sent.map(({ line }) => line)).toEqual([UPLOAD]);
  });

  test.each([
    [{ uri: 'file:///a.png' }, { blob_id: 'new', filename: 'stored.png' }],
    [
      { blob_id: 'old', filename: 'old.png' },
      { blob_id: 'old', filename: 'old.png' },
    ],
  ])('attaching %j names the file in the vault', async (attachments, file) => {
    // The endpoint answers with a different blob id, `other`, so the test fails if that id
    // replaces the one from the vault.
    const { sent, server } = await connect({
      [UPLOAD]: uploaded,
      'POST /api/v2/visits/3/attachment_upload': { blob_id: 'other' },
    });
    expect(await server.attachmentUpload({ ...vault, userID: 1, attachments })).toMatchObject(file);
    // Takes the last request because the first row sends an upload before it, while the second row
    // sends only this one.
    expect(sent.at(-1)?.body).toEqual({ uid: 1, id: 3, result: 'success', ...file });
  });
});
