import { filterEmptyUser } from '#/core/domain/users';
import type { ChatMessage, ChatRecord } from '#/core/records/chat';
import type { ID } from '#/core/records/id';
import { listOf } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { sortByTime } from '../toolkit/by-time';
import { recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { nullable, plain } from '../toolkit/nodes';
import { getCurrentUserID } from './users';

export const chatSession = {
  chatRecords: plain<ChatRecord[]>(() => []),
  vaultID: nullable<string>(),
  unreadMessages: plain(() => 0),
  user_ids: nullable<ID[]>(),
  typingNotice: { userID: nullable<ID>(), isTyping: plain(() => false) },
};

export interface ShownChatMessage extends ChatMessage {
  userID: ID;
  isMine: boolean;
  /** On the first message of a run from one sender. */
  hasName: boolean;
  /** On the last message of a run. */
  hasAvatar: boolean;
}

export const getCurrentVisitChatSession = (state: StoreState) => state.data.session.visit.chatSession;

/** The messages of all participants, oldest first. */
export const getChatMessages = createSelector(
  [(state: StoreState) => listOf(getCurrentVisitChatSession(state).chatRecords), getCurrentUserID],
  (records, currentUserID): ShownChatMessage[] => {
    const messages = records.flatMap((record) =>
      listOf(record?.document?.messages)
        .filter(Boolean)
        .map((message) => ({ ...message, userID: record.user_id })),
    );
    return sortByTime(messages, 'datetime', 'earliest').map((message, index, all) => ({
      ...message,
      isMine: message.userID === currentUserID,
      hasName: all[index - 1]?.userID !== message.userID,
      hasAvatar: all[index + 1]?.userID !== message.userID,
    }));
  },
);

/** A participant who isn't stored leaves an empty place. */
export const getChatUsers = createSelector(
  [(state: StoreState) => state.data.users, (state: StoreState) => getCurrentVisitChatSession(state).user_ids],
  (users, userIDs) => listOf(userIDs).map((id) => filterEmptyUser(recordAt(users, id))),
);
