/*
 * Collects the routes that the areas register, then calls them as different people and reports
 * each one whose status is not the expected one. A route added to an area is thus tested without
 * being named here, unless `OPEN_TO_ALL` matches it. `beforeAll` has to fill `routes` and `ids`
 * first, since the tests pick their routes from the one and `findExceptions` fills in the paths
 * from the other.
 */
import type { Platform } from '../area';
import { AREAS } from '../areas';
import { Data } from '../data/data';
import { PushHub } from '../push/hub';
import type { TestPractice } from '../test-switches/client';
import { useTestPlatform } from '../test-switches/test-platform';
import { createServer } from './server';

const platform = useTestPlatform();

/** What somebody needs before signing in. */
const OPEN_TO_ALL =
  /\/(sign_in\.json|email_enroll|user_from_invite|join|get_quick_initial|join_quick_visit)$|\/password_reset\/|\/practices\/search\//;
const NAMES_A_PRIVATE_RECORD = /:(visitID|userID|vaultID|addressID)/;

let routes: string[];
const NAMES_A_HEALTH_RECORD = /:vaultID|:visitID\/summary$/;
/** What only the people of a visit may do, whoever else sees it. */
const TAKES_PART = /:visitID\/(get_tokbox|setup_chat_session|create_terms_agreement)$/;

let home: TestPractice<
  'ann' | 'bob' | 'kid' | 'doc' | 'colleague' | 'scheduler' | 'advocate' | 'analyst' | 'seller',
  'general',
  'visit'
>;
let other: TestPractice<'doc'>;
let ids: Record<string, string | number | null | undefined>;

async function listGuardedRoutes(): Promise<string[]> {
  const found: string[] = [];
  const server = await createServer();
  // Fastify runs this hook as a route is registered, so it has to be added before the areas add
  // theirs.
  server.addHook('onRoute', ({ method, url }) => void found.push(`${String(method)} ${url}`));
  // The handlers are never called on this server, so an empty platform is enough to register them.
  const idle: Platform = { data: new Data(), push: new PushHub(), areas: [], password: '', print() {}, origin: '' };
  for (const area of AREAS) area.routes?.(server, idle);
  await server.close();
  return found.filter((route) => /^(?!HEAD)\w+ \/(api|vault)\//.test(route) && !OPEN_TO_ALL.test(route));
}

beforeAll(async () => {
  routes = await listGuardedRoutes();
  home = await platform.switches.makePractice({
    people: {
      ann: {},
      kid: { guarantor: 'ann' },
      bob: {},
      doc: { role: 'physician' },
      colleague: { role: 'physician' },
      scheduler: { role: 'scheduler' },
      advocate: { role: 'advocate' },
      analyst: { role: 'analyzer' },
      seller: { role: 'sales' },
    },
    visits: { visit: { state: 'active', patient: 'ann', provider: 'doc' } },
  });
  other = await platform.switches.makePractice({ people: { doc: { role: 'physician' } } });

  const { ann, kid, doc } = home.people;
  ids = {
    visitID: home.visits.visit.id,
    userID: ann.id,
    guarantorID: ann.id,
    dependentID: kid.id,
    providerID: doc.id,
    practiceID: home.id,
    addressID: (await home.storedUsers()).find(({ id }) => id === ann.id)?.address_id,
    vaultID: ann.vaultID,
    documentID: ann.healthDocumentID,
  };
});

/** The routes that answer with another status than the expected one. */
async function findExceptions(asked: string[], expected: number, person?: { token: string; vaultAccessToken: string }) {
  // Lists may mix routes of the vault with those of the API, so a person brings the vault's token
  // along on every call.
  const headers: Record<string, string> = person ? { authorization: `Basic ${btoa(person.vaultAccessToken)}` } : {};
  const exceptions: string[] = [];
  for (const route of asked) {
    // A parameter that `ids` lacks, such as `:attendeeID`, becomes 1. No body is sent either, so a
    // route that checks its input before the asker may turn up as an exception.
    const filled = route.replace(/:(\w+)/g, (_piece, name: string) => String(ids[name] ?? 1));
    const { status } = await platform.call(person ?? null, filled, undefined, headers);
    if (status !== expected) exceptions.push(`${route}: ${status}`);
  }
  return exceptions;
}

test('every route wants a session', async () => {
  // With an empty list `findExceptions` would find nothing and the test would pass, so one known
  // route must be in it.
  expect(routes).toContain('GET /api/v3/current_user');
  expect(await findExceptions(routes, 401)).toEqual([]);
});

test("no route opens a patient's record to another patient or to another practice's staff", async () => {
  const asked = routes.filter((route) => NAMES_A_PRIVATE_RECORD.test(route));
  // `bob` is a patient of the same practice, while the other physician is staff, but elsewhere.
  expect(await findExceptions(asked, 403, home.people.bob)).toEqual([]);
  expect(await findExceptions(asked, 403, other.people.doc)).toEqual([]);
});

test('of the staff, analysts and salespeople read no health record', async () => {
  const asked = routes.filter((route) => NAMES_A_HEALTH_RECORD.test(route));
  expect(await findExceptions(asked, 403, home.people.analyst)).toEqual([]);
  expect(await findExceptions(asked, 403, home.people.seller)).toEqual([]);
  // Here every route has to be an exception, which means that none answers 403. Which status it
  // gives instead is left open.
  for (const person of [home.people.scheduler, home.people.advocate, home.people.doc])
    expect(await findExceptions(asked, 403, person)).toHaveLength(asked.length);
});

test('staff who are not in a visit neither watch it, nor join its chat, nor agree for the patient', async () => {
  const asked = routes.filter((route) => TAKES_PART.test(route));
  // Guards the pattern: if one of the three paths were renamed, the loop below would silently test
  // fewer routes.
  expect(asked).toHaveLength(3);
  for (const person of [home.people.colleague, home.people.scheduler, home.people.advocate, home.people.analyst])
    expect(await findExceptions(asked, 403, person)).toEqual([]);
});
