/*
 * Fetches the video session of a visit, starts its SIP call, reports visit events and sets up or
 * reads chat sessions. A chat session is created from a visit's ID but read back by its own, so a
 * caller needs the `id` from the first answer for the second.
 */
import type { ChatRecord } from '#/core/records/chat';
import type { ID } from '#/core/records/id';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs } from './arguments';

export interface VideoSessionInfo {
  session: string;
  token: string;
  /** The visit uses the legacy video project, and so its key. */
  legacy_video?: boolean;
}

export interface ChatSession {
  id: ID;
  vault_id: string;
  chat_records?: ChatRecord[];
  user_ids: ID[];
}

export const videoChatRoutes = {
  getVisitTokBoxInfo: route<IDs<'visitID'>, VideoSessionInfo>({
    required: ['visitID'],
    url: ({ visitID }) => path`/visits/${visitID}/get_tokbox`,
  }),

  startSIPCall: route<IDs<'visitID'>>({
    required: ['visitID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/sip_start`,
  }),

  logVisitEvent: route<IDs<'visitID'> & { type: string; data?: object }>({
    // The event type steers the whole request. For visit 7, 'connect' is a PUT to
    // /visits/7/connect without data, 'error' a POST to /visits/7/logs that must have data, and
    // another type, say 'leave', a POST to /visits/7/leave with optional data.
    required: ({ type }) => (type === 'error' ? ['visitID', 'data'] : ['visitID', 'type']),
    method: ({ type }) => (type === 'connect' ? 'PUT' : 'POST'),
    url: ({ visitID, type }) => path`/visits/${visitID}/${type === 'error' ? 'logs' : type}`,
    data: ({ type, data }) => (type === 'connect' ? undefined : data),
  }),

  createChatSession: route<IDs<'visitID'>, { chat_session?: ChatSession }>({
    required: ['visitID'],
    method: 'PUT',
    url: ({ visitID }) => path`/visits/${visitID}/setup_chat_session`,
  }),

  getChatSession: route<IDs<'chatSessionID'>, { chat_session?: ChatSession }>({
    required: ['chatSessionID'],
    url: ({ chatSessionID }) => path`/chat_sessions/${chatSessionID}`,
  }),
};
