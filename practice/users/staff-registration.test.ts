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

  expect(await register(ann)).toMatchObject({ status: 403 });
  expect(await register(doc, 'new_patient', { ...patient, dob: '' })).toMatchObject({ status: 422 });

  const created = await register(doc);
  expect(created).toMatchObject({ status: 200, body: { user: { patient_lite: { full_name: 'Rosa Quinn' } } } });
  expect(JSON.stringify(created)).not.toMatch(/access_token|authentication_token|secret_key|set-cookie/i);
  const again = await register(imani, 'patients', { patient: { ...patient, email: 'other@quinn.example.test' } });
  expect(again).toMatchObject({ status: 422, body: { errors: [expect.stringMatching(/duplicate/i)] } });

  const byBirthday = await platform.call(doc, 'PUT /api/v3/patients/search', { search: '2/1/1990' });
  expect(JSON.stringify(byBirthday.body)).toContain('Rosa Quinn');
});

test("a child with a parent's address becomes the parent's dependent", async () => {
  const practice = await platform.switches.makePractice({ people: { doc: { role: 'physician' }, ann: {} } });
  const { doc, ann } = practice.people;
  const child = { ...patient, dob: `${new Date().getFullYear() - 6}-01-02`, email: ann.email };
  const answer = await platform.call(doc, `POST /api/v2/practices/${practice.id}/new_patient`, child);
  expect(answer.body).toMatchObject({ user: { patient_lite: { is_dependent: true, creator_user_id: ann.id } } });
});
