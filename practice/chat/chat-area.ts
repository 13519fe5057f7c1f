import { type Area, areaState, type Platform } from '../area';
import { Table } from '../data/table';
import { randomHex } from '../data/tokens';
import type { User } from '../data/user';
import type { Visit } from '../data/visit';
import { callRequest, guestsIn, isInVisit } from '../guests/guests';
import { signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { forbidden } from '../http/refusal';
import { userChannel } from '../push/channels';
import { addDocument, type Vault, vaultsOf } from '../vault/vaults';

interface ChatSession {
  id: number;
  visit_id: number;
  vault_id: string;
  /** Document ids by participant. */
  documents: Map<number, string>;
}

const sessionsOf = areaState(() => new Table<ChatSession>('Chat session'));

/** Under whose name a person writes: a dependent's words are the guarantor's. */
const writerID = (user: User) => user.creator_user_id ?? user.id;

function listParticipants({ data }: Platform, visit: Visit, guests: ReturnType<typeof guestsIn>): number[] {
  const patients = visit.kind === 'quick' ? [] : [writerID(data.users.require(visit.patient_id))];
  const admitted = guests.filter(({ status }) => status === 'allowed').map(({ user_id }) => user_id);
  return [...new Set([...patients, visit.preferred_physician_id, ...admitted])];
}

function openSession(platform: Platform, visit: Visit): ChatSession {
  const session: ChatSession = {
    id: platform.data.nextID(),
    visit_id: visit.id,
    vault_id: randomHex(24),
    documents: new Map(),
  };
  const vault: Vault = {
    owner: platform.data.users.require(visit.patient_id),
    documents: new Map(),
    blobs: new Map(),
    sharing: {
      mayRead: (user) => isInVisit(platform, user, visit),
      mayWrite: (user, documentID) => session.documents.get(writerID(user)) === documentID,
    },
  };
  vaultsOf(platform).set(session.vault_id, vault);
  visit.extras.chat_session_id = session.id;
  return sessionsOf(platform).add(session);
}

/** With a document for everybody who has joined the visit since. */
function presentSession(platform: Platform, visit: Visit, session: ChatSession) {
  const vault = vaultsOf(platform).get(session.vault_id);
  for (const id of listParticipants(platform, visit, guestsIn(platform, visit)))
    if (vault && !session.documents.has(id)) session.documents.set(id, addDocument(vault));
  const { id, vault_id, documents } = session;
  const chat_records = [...documents].map(([user_id, document_id]) => ({ user_id, document_id }));
  return { chat_session: { id, vault_id, chat_records, user_ids: [...documents.keys()] } };
}

/** The platform only knows who takes part in a chat. The messages lie in a vault, one document for each person. */
export const chatArea: Area = {
  routes(server, platform) {
    server.put('/api/v2/visits/:visitID/setup_chat_session', (request) => {
      const { user, visit } = callRequest(platform, request);
      if (!isInVisit(platform, user, visit)) throw forbidden();
      const existing = sessionsOf(platform).find(({ visit_id }) => visit_id === visit.id);
      const session = existing ?? openSession(platform, visit);
      const answer = presentSession(platform, visit, session);
      if (!existing) {
        for (const id of session.documents.keys()) {
          const channel = userChannel(platform.data.users.require(id));
          const news = { visit_id: visit.id, chat_session_id: session.id };
          if (id !== writerID(user)) platform.push.trigger(channel, 'chatSessionUserAdded', news);
        }
      }
      return answer;
    });

    server.get('/api/v2/chat_sessions/:chatSessionID', (request) => {
      const user = signedInUser(platform, request);
      const session = sessionsOf(platform).require(inputOf(request).text('chatSessionID'));
      const visit = platform.data.visits.require(session.visit_id);
      if (!isInVisit(platform, user, visit)) throw forbidden();
      return presentSession(platform, visit, session);
    });
  },
};
