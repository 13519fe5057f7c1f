import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

test('patients read a biography only while it is published', async () => {
  const { people } = await platform.switches.makePractice({ people: { ann: {}, doc: { role: 'physician' } } });
  const { ann, doc } = people;
  const save = (publish: boolean, who = doc) =>
    platform.call(who, `POST /api/v2/current_user/${who.id}/create_or_update_profile`, {
      user: { body: '<p>Hello</p>' },
      publish,
    });
  const read = async (who: { token: string }) => {
    const answer = await platform.call(who, 'PUT /api/v3/providers/search', { search: '' });
    return /<p>Hello/.test(JSON.stringify(answer.body));
  };
  expect((await save(true, ann)).status).toBe(403);
  await save(false);
  expect(await read(ann)).toBe(false);
  await save(true);
  expect(await read(ann)).toBe(true);
  await platform.call(doc, `POST /api/v2/current_user/${doc.id}/unpublish_profile`);
  expect(await read(ann)).toBe(false);
  const own = await platform.call(doc, 'GET /api/v2/current_user');
  expect(own.body).toMatchObject({ current_user: { profile: { body: '<p>Hello</p>', published: false } } });
});
