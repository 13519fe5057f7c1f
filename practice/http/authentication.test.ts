/*
 * Calls the test platform's routes as different people and checks who is let in and what the lists
 * show them. Two practices are made once and shared by all cases, so whatever one request changes
 * is still there for the next. The second practice only supplies a physician who has nothing to do
 * with the first one's patients.
 */
import type { TestPractice } from '../test-switches/client';
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

let home: TestPractice<'ann' | 'kid' | 'bob' | 'doc', 'general', 'visit'>;
let other: TestPractice<'doc'>;

beforeAll(async () => {
  home = await platform.switches.makePractice({
    people: { ann: {}, kid: { guarantor: 'ann' }, bob: {}, doc: { role: 'physician' } },
    visits: { visit: { state: 'completed', patient: 'kid' } },
  });
  other = await platform.switches.makePractice({ people: { doc: { role: 'physician' } } });
});

// The second column names the admitted askers in the order in which `askers` lists them, because
// the joined names are compared as one string.
test.each([
  ['GET /api/v2/visits/VISIT', 'guarantor provider'],
  ['GET /api/v2/patients/KID/visit_history', 'guarantor provider'],
  ['POST /api/v2/visits/VISIT/create_terms_agreement', 'guarantor'],
  ['POST /api/v2/visits/VISIT/rate', 'guarantor'],
  ['GET /api/v3/current_user/ANN/dependents/KID', 'guarantor'],
  ['PATCH /api/v2/current_user/ANN', 'guarantor'],
  ['POST /api/v2/current_user/KID/session_keepalive', 'guarantor'],
  ['DELETE /api/v2/current_user/ANN/avatar', 'guarantor'],
  ['POST /api/v2/visit_price_calculations?patient_id=KID&visit_type_id=TYPE', 'guarantor provider'],
  ['PUT /api/v2/preferences/User:ANN:locale', 'guarantor'],
  ['PUT /api/v2/preferences/Practice:PRACTICE:tags', 'provider'],
  ['PUT /api/v3/patients/search?practice_id=PRACTICE', 'provider'],
  ['POST /api/v2/current_user/DOC/toggle_availability', 'provider'],
  ['GET /api/v3/practices/PRACTICE/providers/DOC/schedule_blocks', 'provider'],
])('%s is open to: %s', async (template, expected) => {
  const { ann, kid, bob, doc } = home.people;
  const records: Record<string, { id: number }> = {
    VISIT: home.visits.visit,
    PRACTICE: home,
    TYPE: home.visitTypes.general,
    ANN: ann,
    KID: kid,
    DOC: doc,
  };
  // Only the names in capitals are replaced, so with a `kid` of id 12,
  // "patients/KID/visit_history" becomes "patients/12/visit_history".
  const route = template.replace(/VISIT|PRACTICE|TYPE|ANN|KID|DOC/g, (name) => String(records[name]?.id));
  const askers = { guarantor: ann, provider: doc, otherPatient: bob, otherStaff: other.people.doc, nobody: null };

  const admitted: string[] = [];
  for (const [name, person] of Object.entries(askers)) {
    const { status } = await platform.call(person, route);
    if (status === 200) admitted.push(name);
    // The app signs out whoever gets a 401.
    else expect(status === 401).toBe(person === null);
  }
  expect(admitted.join(' ')).toBe(expected);
});

test("lists hold only the asker's visits, and staff get no keys of a patient", async () => {
  const list = async (person: { token: string }) =>
    (await platform.call(person, 'GET /api/v2/visits?status=recent')).body;
  expect((await list(home.people.bob)).visits).toEqual([]);
  expect((await list(other.people.doc)).visits).toEqual([]);

  const seenByProvider = await list(home.people.doc);
  // The dependent is listed with the guarantor's email address. The array must match in length
  // too, so a second person in it would fail the test.
  expect(seenByProvider.users).toMatchObject([{ id: home.people.kid.id, email: home.people.ann.email }]);
  // Searching the serialized answer finds such names at any depth.
  expect(JSON.stringify(seenByProvider)).not.toMatch(/token|_key|password/);
});
