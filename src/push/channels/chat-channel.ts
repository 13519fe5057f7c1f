import type { ChatRecord } from '#/core/records/chat';
import type { ID } from '#/core/records/id';
import { get } from '#/core/utils/records';
import type { Payload } from '../payload';
import { ChannelBase } from './channel-base';

const countMessages = (record: ChatRecord | undefined) => record?.document?.messages?.length ?? 0;

/** A visit's chat. Its events only say that somebody wrote; the messages themselves are in the vault. */
export class ChatChannel extends ChannelBase {
  start(): void {
    this.createEventBinding('client-typingNotice', (event) => this.clientTypingNotice(event));
    this.createEventBinding('client-messageReceived', (event, isRepeated) =>
      this.clientMessageReceived(event, isRepeated),
    );
    this.onSubscribed(() => this.catchUp());
  }

  private get chatSession() {
    return this.store.selectors.getCurrentVisitChatSession(this.state);
  }

  private clientTypingNotice(event: Payload): void {
    const userID = event.id('userID');
    if (userID !== undefined) void this.setTypingNotice(userID, event.flag('isTyping') ?? false);
  }

  private async clientMessageReceived(event: Payload, isRepeated: boolean): Promise<void> {
    const userID = event.id('userID');
    if (userID === undefined) return;
    if (!isRepeated) this.addUnreadMessages(1);
    if (await this.loadMessages(userID)) await this.setTypingNotice(userID, false);
  }

  private async catchUp(): Promise<void> {
    // That the typing has ended may have been told while the connection was down.
    const { userID } = this.chatSession.typingNotice;
    if (userID) void this.setTypingNotice(userID, false);

    const ownID = this.store.selectors.getCurrentUserID(this.state);
    const others = this.chatSession.chatRecords.filter(({ user_id }) => user_id !== ownID);
    await Promise.all(
      others.map(async ({ user_id }) => {
        const loaded = await this.loadMessages(user_id);
        if (loaded?.added) this.addUnreadMessages(loaded.added);
      }),
    );
  }

  /** Loads one participant's messages. Gives nothing when they have no document, or the chat was left meanwhile. */
  private async loadMessages(userID: ID): Promise<{ added: number } | undefined> {
    const { chatRecords, vaultID } = this.chatSession;
    const documentID = chatRecords.find(({ user_id }) => user_id === userID)?.document_id;
    if (!documentID || !vaultID) return undefined;

    const vaultAccessToken = this.store.selectors.getCurrentUser(this.state)?.vault_access_token;
    const { document } = await this.app.getAPI().zemloxAPI.getDocument({ vaultAccessToken, vaultID, documentID });

    const records = this.chatSession.chatRecords;
    const former = records.find(({ document_id }) => document_id === documentID);
    if (!former) return undefined;
    const record: ChatRecord = { ...former, document: { ...document, messages: get(document, 'messages', []) } };
    const added = countMessages(record) - countMessages(former);
    // A chat only grows, so this answer was overtaken by a later one or is unreadable.
    if (added < 0) return { added: 0 };

    const updated = records.map((candidate) => (candidate === former ? record : candidate));
    void this.store.dispatch(this.store.actions.updateSessionVisitChatSessionChatRecords(updated));
    return { added };
  }

  private addUnreadMessages(count: number): void {
    const total = this.chatSession.unreadMessages + count;
    void this.store.dispatch(this.store.actions.updateSessionVisitChatSessionUnreadMessages(total));
  }

  private setTypingNotice(userID: ID, isTyping: boolean) {
    const chatSession = { typingNotice: { userID, isTyping } };
    return this.store.multiDispatchUpdate({ data: { session: { visit: { chatSession } } } });
  }
}
