import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

test("only a visit's own provider signs its chart, once the visit has begun", async () => {
  const { people, visits } = await platform.switches.makePractice({
    people: { ann: {}, doc: { role: 'physician' }, other: { role: 'physician' } },
    visits: { held: { state: 'active' }, booked: { state: 'scheduled' } },
  });
  const sign = (person: { token: string }, visit: { id: number }) =>
    platform.call(person, `POST /api/v2/visits/${visit.id}/sign`);

  expect((await sign(people.ann, visits.held)).status).toBe(403);
  expect((await sign(people.other, visits.held)).status).toBe(403);
  expect((await sign(people.doc, visits.booked)).status).toBe(422);
  const { body } = await sign(people.doc, visits.held);
  expect(body).toMatchObject({ id: visits.held.id, signed_at: expect.any(String) });
  expect((await sign(people.doc, visits.held)).body.signed_at).toBe(body.signed_at);
});
