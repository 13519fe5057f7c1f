import type { ChatSession } from '#/api/routes/video-chat-routes';
import type { PushChannelSender } from '#/component/application-services';
import { mixinFactory } from '#/component/component-factory';
import { isDependentUser } from '#/core/domain/roles';
import type { ChatMessage, ChatRecord } from '#/core/records/chat';
import type { ID } from '#/core/records/id';
import { get } from '#/core/utils/records';
import type { StoreDataPayload } from '#/store/data-store';
import { watchSession } from '#/store/reload';

type SessionAnswer = StoreDataPayload & { chat_session?: ChatSession };

const messagesOf = (record: ChatRecord | undefined): ChatMessage[] => get(record, 'document.messages', []) ?? [];

/** A chat only grows, so of two states of a document the longer is the newer. */
function keepNewerMessages(loaded: ChatRecord[], stored: readonly ChatRecord[]): ChatRecord[] {
  return loaded.map((record) => {
    const known = stored.find(({ document_id }) => document_id === record.document_id);
    return known && messagesOf(known).length > messagesOf(record).length ? known : record;
  });
}

/** The data path of a visit's chat: each participant writes one document in the vault, and reads those of all. */
export const ChatActions = mixinFactory(
  'ChatActions',
  ({ Parent }) =>
    class ChatActions extends Parent {
      private lastSend: Promise<unknown> = Promise.resolve();
      /** Went back to the sender, though the vault may have saved them before its answer was lost. */
      private readonly unconfirmed: ChatMessage[] = [];

      private get chatSession() {
        return this.getStore(({ state, selectors }) => selectors.getCurrentVisitChatSession(state));
      }

      getCurrentVisitChannel(): PushChannelSender | undefined {
        const visit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
        return this.getApp().getPushChannel(`presence-visit-chat-${visit?.obfuscated_id}`);
      }

      /** Under whose name this user writes: a dependent's words are the guarantor's. */
      getSenderID(): ID | null | undefined {
        return this.getStore(({ state, selectors }) => {
          const user = selectors.getCurrentUser(state);
          return isDependentUser(user) ? selectors.getMasterUserID(state) : user?.id;
        });
      }

      private getVaultAccess() {
        const user = this.getStore(({ state, selectors }) => selectors.getCurrentUser(state));
        return { vaultAccessToken: user?.vault_access_token, vaultID: this.chatSession.vaultID ?? '' };
      }

      async createChatSessionAction(): Promise<void> {
        const visit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
        const session = await this.setupChatSession(await this.ombrixAPI('createChatSession', { visitID: visit?.id }));
        const { dispatch, actions } = this.getStore();
        if (visit && session) await dispatch(actions.updateVisits({ id: visit.id, chat_session_id: session.id }));
      }

      async getChatSessionAction(chatSessionID: ID): Promise<void> {
        await this.setupChatSession(await this.ombrixAPI('getChatSession', { chatSessionID }));
      }

      /** Loads everybody's messages, and stores them unless the person or the visit has changed meanwhile. */
      async setupChatSession({ chat_session, ...collections }: SessionAnswer): Promise<ChatSession | undefined> {
        if (!chat_session) return undefined;
        const getStore = () => this.getStore();
        const getVisitID = () => getStore().selectors.getCurrentVisitID(getStore().getState());
        const isSameSession = watchSession({ getStore });
        const visitID = getVisitID();
        const { unreadMessages } = this.chatSession;
        const { vault_id, chat_records = [], user_ids } = chat_session;
        const access = { ...this.getVaultAccess(), vaultID: vault_id };
        const loaded = await Promise.all(
          chat_records.map(async (record): Promise<ChatRecord> => {
            if (!record.document_id || !vault_id) return record;
            const { document } = await this.getAPI().zemloxAPI.getDocument({
              ...access,
              documentID: record.document_id,
            });
            return { ...record, document: { messages: get(document, 'messages', []) } };
          }),
        );
        if (!isSameSession() || getVisitID() !== visitID) return undefined;

        const userID = getStore().selectors.getCurrentUserID(getStore().getState());
        const chatRecords = keepNewerMessages(loaded, this.chatSession.chatRecords);
        const chatSession = { chatRecords, vaultID: vault_id, user_ids, typingNotice: { userID, isTyping: false } };
        await getStore().multiDispatchUpdate({ data: { ...collections, session: { visit: { chatSession } } } });
        // What was announced during the load may be missing in it, and nobody announces it again.
        const isOvertaken = this.chatSession.unreadMessages > unreadMessages;
        return isOvertaken ? this.setupChatSession({ chat_session }) : chat_session;
      }

      /** Adds the message to the document as the vault has it, since another device may have written there too. */
      async sendMessageAction(message: ChatMessage): Promise<void> {
        const senderID = this.getSenderID();
        const isSameSession = watchSession({ getStore: () => this.getStore() });
        const own = this.chatSession.chatRecords.find(({ user_id }) => user_id === senderID);
        if (!own?.document_id) throw new Error(this.langTerm('chat_has_no_place_for_you'));

        const address = { ...this.getVaultAccess(), documentID: own.document_id };
        const { zemloxAPI } = this.getAPI();
        const stored = await zemloxAPI.getDocument(address);
        const isConfirmed = ({ datetime, message: text }: ChatMessage) =>
          !this.unconfirmed.some((former) => former.datetime === datetime && former.message === text);
        const written = messagesOf({ ...own, document: stored.document as ChatRecord['document'] });
        const messages = [...written.filter(isConfirmed), message];
        this.unconfirmed.push(message);
        await zemloxAPI.updateDocument({ ...address, document: { messages } });
        this.unconfirmed.length = 0;
        if (!isSameSession()) return;
        this.getCurrentVisitChannel()?.trigger('client-messageReceived', { userID: senderID });

        const chatRecords = this.chatSession.chatRecords.map((record) =>
          record.document_id === own.document_id ? { ...record, document: { messages } } : record,
        );
        await this.getStore().multiDispatchUpdate({ data: { session: { visit: { chatSession: { chatRecords } } } } });
      }

      /** One message at a time, so that none overwrites another and the first alone creates the session. */
      deliver(message: ChatMessage): Promise<void> {
        const turn = this.lastSend.then(async () => {
          const visit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
          if (!visit?.chat_session_id) await this.runDataAction('createChatSession');
          else if (!this.chatSession.vaultID) await this.runNamedAction('getChatSession', visit.chat_session_id);
          await this.runDataAction('sendMessage', message);
        });
        this.lastSend = turn.catch(() => {});
        return turn;
      }
    },
);
