/*
 * Checks how staff enter patients and who may correct the entries afterwards. The tests make
 * practices of their own, send requests as one of the people through `platform.call`, and compare
 * status and body. Where a later request needs an id that the test didn't keep from an answer, it
 * is looked up in `storedUsers()`. Some answers are also searched as JSON text for the names of
 * tokens, since acting for a patient must not hand over that patient's session.
 */
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

const patient = { first_name: 'Rosa', last_name: 'Quinn', dob: '1990-02-01', email: 'rosa@quinn.example.test' };

test('staff register a patient once, and stay signed in as themselves', async () => {
  const practice = await platform.switches.makePractice({
    people: { doc: { role: 'physician' }, imani: { role: 'advocate' }, ann: {} },
  });
  const { doc, imani, ann } = practice.people;
  const register = (person: typeof doc, route = 'new_patient', body: object = patient) =>
    platform.call(person, `POST /api/v2/practices/${practice.id}/${route}`, body);

  // `ann` has no staff role, so her complete form is refused with 403; the physician's form with
  // an empty birthday gets as far as the field checks and fails with 422.
  expect(await register(ann)).toMatchObject({ status: 403 });
  expect(await register(doc, 'new_patient', { ...patient, dob: '' })).toMatchObject({ status: 422 });

  const created = await register(doc);
  expect(created).toMatchObject({ status: 200, body: { user: { patient_lite: { full_name: 'Rosa Quinn' } } } });
  expect(JSON.stringify(created)).not.toMatch(/access_token|authentication_token|secret_key|set-cookie/i);
  // Another address doesn't make another person: name and birthday match the first entry, so it is
  // refused although the sender, the route and the nesting under `patient` differ.
  const again = await register(imani, 'patients', { patient: { ...patient, email: 'other@quinn.example.test' } });
  expect(again).toMatchObject({ status: 422, body: { errors: [expect.stringMatching(/duplicate/i)] } });

  // The birthday stored as 1990-02-01 must also be found in the form M/D/YYYY.
  const byBirthday = await platform.call(doc, 'PUT /api/v3/patients/search', { search: '2/1/1990' });
  expect(JSON.stringify(byBirthday.body)).toContain('Rosa Quinn');
});

test("a child with a parent's address becomes the parent's dependent", async () => {
  const practice = await platform.switches.makePractice({ people: { doc: { role: 'physician' }, ann: {} } });
  const { doc, ann } = practice.people;
  // Counted from the current year, so the child is five or six on whatever day the test runs and
  // stays a minor.
  const child = { ...patient, dob: `${new Date().getFullYear() - 6}-01-02`, email: ann.email };
  const answer = await platform.call(doc, `POST /api/v2/practices/${practice.id}/new_patient`, child);
  expect(answer.body).toMatchObject({ user: { patient_lite: { is_dependent: true, creator_user_id: ann.id } } });

  const stored = (await practice.storedUsers()).find(({ creator_user_id }) => creator_user_id === ann.id);
  const route = `PATCH /api/v2/current_user/${ann.id}/dependents/${stored?.id}`;
  const corrected = await platform.call(doc, route, { dependent: { ...child, first_name: 'Rose' } });
  expect(corrected).toMatchObject({ status: 200, body: { dependent: { full_name: 'Rose Quinn' } } });
  expect(JSON.stringify(corrected)).not.toMatch(/access_token|secret_key/i);
});

test('staff correct whom they have entered, until the patient takes the account over', async () => {
  const practice = await platform.switches.makePractice({
    people: {
      doc: { role: 'physician' },
      analyst: { role: 'analyzer' },
      seller: { role: 'sales' },
      ann: {},
      newcomer: { stage: 'registered' },
    },
  });
  const elsewhere = await platform.switches.makePractice({ people: { rival: { role: 'physician' } } });
  const { doc, analyst, seller, ann, newcomer } = practice.people;
  const entered = { ...patient, email: 'quin@quinn.example.test' };
  await platform.call(doc, `POST /api/v2/practices/${practice.id}/new_patient`, entered);
  const rosa = (await practice.storedUsers()).find(({ first_name }) => first_name === 'Rosa');
  // Sends the full entry with the changes laid over it, to Rosa unless another id is given.
  const correct = (person: typeof doc, changes: object, id = rosa?.id) =>
    platform.call(person, `PATCH /api/v2/current_user/${id}`, { current_user: { ...entered, ...changes } });

  for (const outsider of [ann, analyst, seller, elsewhere.people.rival])
    expect(await correct(outsider, { email: 'mine@thief.example.test' })).toMatchObject({ status: 403 });
  // With another address somebody else could have a new password sent.
  expect(await correct(doc, { email: 'mine@thief.example.test' }, newcomer.id)).toMatchObject({ status: 403 });
  // This sender may correct Rosa, but the address belongs to `ann`: hence 422 and not 403.
  expect(await correct(doc, { email: ann.email })).toMatchObject({ status: 422 });
  const corrected = await correct(doc, { last_name: 'Quint', email: 'quint@quinn.example.test' });
  expect(corrected).toMatchObject({ status: 200, body: { current_user: { full_name: 'Rosa Quint' } } });
  expect(JSON.stringify(corrected)).not.toMatch(/access_token|secret_key/i);
});
