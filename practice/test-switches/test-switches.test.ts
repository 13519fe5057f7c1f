/*
 * Checks the fault and log switches against a real platform over HTTP. One platform serves all the
 * tests, so each makes practices of its own and relies on faults and logs being kept apart by
 * practice.
 */
import { useTestPlatform } from './test-platform';

const platform = useTestPlatform();
/**
 * Can be taken out early because it reads the running platform only when called; switches is a
 * getter that needs the platform started, so it is read inside the tests.
 */
const { call } = platform;
const makePractice = () => platform.switches.makePractice({ people: { ann: {} } });

test('a fault meets only its practice and route, and only as often as asked', async () => {
  const [mine, other] = await Promise.all([makePractice(), makePractice()]);
  await mine.failNext('PATCH /current_user/*', { times: 2, status: 503 });
  const save = async ({ people }: typeof mine) =>
    (await call(people.ann, `PATCH /api/v2/current_user/${people.ann.id}`)).status;

  // Neither the other practice nor another route may use up a call, or the three saves below would
  // not give 503 twice and then 200.
  expect(await save(other)).toBe(200);
  expect((await call(mine.people.ann, 'GET /api/v3/current_user')).status).toBe(200);
  expect([await save(mine), await save(mine), await save(mine)]).toEqual([503, 503, 200]);
});

test.each(['html', 'drop', 'cut', 'empty'] as const)('a call answered with "%s" has no effect', async (answer) => {
  const practice = await makePractice();
  const { ann } = practice.people;
  await practice.failNext('PATCH /current_user/*', { answer });

  // Each answer fails in requestJSON: "html" and "empty" don't parse as JSON, "drop" and "cut"
  // break the exchange.
  await expect(
    call(ann, `PATCH /api/v2/current_user/${ann.id}`, { current_user: { first_name: 'Eve' } }),
  ).rejects.toThrow();
  // The stored name still comes from the key "ann", so the handler never ran.
  expect(await practice.storedUsers()).toMatchObject([{ first_name: 'Ann' }]);
});

test('requests and error reports are kept by practice, without secrets', async () => {
  const [mine, other] = await Promise.all([makePractice(), makePractice()]);
  const { email, password } = mine.people.ann;
  await call(null, 'POST /api/v1/users/sign_in.json', { user: { email, password } });
  await call(null, 'POST /errors/api/v3/projects/1/notices', { errors: [{ message: 'Oh' }] }, mine.headers);

  expect((await mine.requests())[0]).toMatchObject({ status: 200, body: { user: { email, password: '[hidden]' } } });
  expect(await mine.errorReports()).toEqual([{ errors: [{ message: 'Oh' }] }]);
  expect([await other.requests(), await other.errorReports()]).toEqual([[], []]);
});
