import { useTestPlatform } from '../test-switches/test-platform';
import { toStoredText } from '../vault/vaults';

const platform = useTestPlatform();
const { call } = platform;

interface Answer {
  chat_session: { id: number; vault_id: string; chat_records: { user_id: number; document_id: string }[] };
}

test('a chat is open to the people in the visit, and each writes their own document alone', async () => {
  const { people, visits } = await platform.switches.makePractice({
    people: {
      ann: {},
      kid: { guarantor: 'ann' },
      bob: {},
      doc: { role: 'physician' },
      colleague: { role: 'physician' },
    },
    visits: { visit: { state: 'active', patient: 'kid', provider: 'doc' } },
  });
  const { ann, kid, bob, doc, colleague } = people;
  const setUp = (person: { token: string }) =>
    call<Answer>(person, `PUT /api/v2/visits/${visits.visit.id}/setup_chat_session`);
  expect([(await setUp(bob)).status, (await setUp(colleague)).status]).toEqual([403, 403]);
  const { chat_session } = (await setUp(ann)).body;
  expect((await setUp(doc)).body.chat_session).toEqual(chat_session);
  const { id, vault_id, chat_records } = chat_session;
  expect(chat_records.map(({ user_id }) => user_id)).toEqual([ann.id, doc.id]);
  expect((await call(colleague, `GET /api/v2/chat_sessions/${id}`)).status).toBe(403);

  const documents = `/vault/v1/vaults/${vault_id}/documents`;
  const ask = async (person: { vaultAccessToken: string }, route: string) => {
    const headers = { authorization: `Basic ${btoa(person.vaultAccessToken)}` };
    const body = route.startsWith('GET') ? undefined : { document: toStoredText({ messages: [] }) };
    return (await call(null, route, body, headers)).status;
  };
  const [family, provider] = chat_records.map(({ document_id }) => `${documents}/${document_id}`);
  const readers = [ann, kid, doc, colleague, bob].map((person) => ask(person, `GET ${family}`));
  expect(await Promise.all(readers)).toEqual([200, 200, 200, 403, 403]);
  expect(await Promise.all([ann, kid, doc].map((person) => ask(person, `PATCH ${family}`)))).toEqual([200, 200, 403]);
  expect(await Promise.all([ann, doc].map((person) => ask(person, `PATCH ${provider}`)))).toEqual([403, 200]);
  expect(await ask(doc, `POST ${documents}`)).toBe(403);
});
