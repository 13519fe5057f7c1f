import { createRef, type ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { getTitledName } from '#/core/domain/users';
import { isVisitActive } from '#/core/domain/visit-states';
import type { ChatMessage } from '#/core/records/chat';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { capitalize } from '#/core/utils/text';
import type { ShownChatMessage } from '#/store/models/chat';
import type { AttendeeWithUser } from '#/store/models/visit-attendees';
import { TextField } from '#/ui/fields/text/text-field';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { List } from '#/ui/toolkit/lists/list/list';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { ChatActions } from '../chat-actions';
import { isChatAvailable } from './chat-availability';
import { textChatStyles } from './text-chat-styles';

const TYPING_MS = 5000;
/** Lets the new row be drawn. */
const SCROLL_DELAY_MS = 10;

type Side = 'left' | 'right';
type TypingNotice = { userID: ID | null; isTyping: boolean };
type ChatListItem = ShownChatMessage | { userID: ID; isTyping: true };

export interface TextChatProps extends ComponentProps {
  /** Only the transcript, without the input. */
  viewOnly: boolean;
}

/** What the people of a visit write to each other. */
export const TextChat = componentFactory(
  'TextChat',
  ({ Parent }) =>
    class TextChat extends Parent {
      declare readonly props: TextChatProps;
      static defaultProps = { viewOnly: false } satisfies Partial<TextChatProps>;
      override styleSheet = textChatStyles;
      private readonly list = createRef<ScrollView>();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          ...this.getState<{ textValue: string; isTyping: boolean; interlocutorIsTyping: false | TypingNotice }>({
            textValue: '',
            isTyping: false,
            interlocutorIsTyping: false,
          }),
          currentUser: selectors.getCurrentUser(state),
          visit,
          participants: selectors.getAllowedVisitAttendeesWithUsers(state, visit),
          messages: selectors.getChatMessages(state),
          typingNotice: selectors.getCurrentVisitChatSession(state).typingNotice,
          chatSessionID: visit?.chat_session_id,
          patient: selectors.getCurrentVisitPatient(state),
          chatUsers: selectors.getChatUsers(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        const { dispatch, actions } = this.getStore();
        void dispatch(actions.resetSessionVisitChatSessionUnreadMessages());
      }

      override componentUnmounting(): void {
        // The timer that would take the notice back ends with this view.
        if (this.getState('isTyping')) this.announceTyping(false);
        super.componentUnmounting();
      }

      onStateUpdated_chatSessionID(id: ID | null | undefined, previous: ID | null | undefined): void {
        if (id && id !== previous) this.runHandler(() => this.runNamedAction('getChatSession', id));
      }

      /** Whoever joins the visit gets a document of their own. */
      onStateUpdated_participants(participants: AttendeeWithUser[], previous: AttendeeWithUser[] | undefined): void {
        const id = this.getState('chatSessionID');
        if (id && previous && participants.length > previous.length)
          this.runHandler(() => this.runNamedAction('getChatSession', id));
      }

      onStateUpdated_messages(): void {
        this.delay(() => this.list.current?.scrollToEnd(), SCROLL_DELAY_MS, 'scroll');
      }

      onStateUpdated_typingNotice({ userID, isTyping }: TypingNotice): void {
        this.setState({ interlocutorIsTyping: { userID, isTyping } });
      }

      private announceTyping(isTyping: boolean): void {
        const userID = this.getState('currentUser')?.id;
        if (userID) this.getCurrentVisitChannel()?.trigger('client-typingNotice', { userID, isTyping });
      }

      sendTypingNotice(isTyping: boolean): void {
        this.setState({ isTyping });
        this.announceTyping(isTyping);
      }

      onChangeText(text: string | null): void {
        this.setState({ textValue: text ?? '' });
        if (!this.getState('isTyping')) this.sendTypingNotice(true);
        this.delay(() => this.sendTypingNotice(false), TYPING_MS);
      }

      /** The input is free at once. A text that could not be sent comes back to it. */
      async onSend(): Promise<void> {
        const text = this.getState('textValue');
        if (!text) return;
        const message: ChatMessage = { datetime: dayjs().format('YYYY-MM-DDTHH:mm:ssZ'), message: text };
        this.setState({ textValue: '' });
        try {
          await this.deliver(message);
        } catch (error) {
          this.setState(({ textValue }) => ({ textValue: [text, textValue].filter(Boolean).join(' ') }));
          throw error;
        }
      }

      onSubmit(): false {
        this.runHandler(this.onSend);
        return false;
      }

      buildStyleFor(name: 'row' | 'bubble' | 'text' | 'tail', side: Side) {
        return this.style(name, `${name}${capitalize(side)}`);
      }

      /** A guarantor writes for the dependent whose visit it is. */
      private getShownUser(userID: ID): UserRecord | undefined {
        const { patient, chatUsers } = this.getState();
        return patient && patient.creator_user_id === userID ? patient : chatUsers.find((user) => user?.id === userID);
      }

      private writeTime(datetime: ChatMessage['datetime']): string {
        const isToday = dayjs(datetime).isSame(dayjs(), 'day');
        return isToday
          ? `${this.langTerm('today')} ${this.writeDate(datetime, 'chatTime')}`
          : this.writeDate(datetime, 'chatDay');
      }

      private renderBubble(text: string, side: Side, hasTail: boolean): ReactNode {
        return (
          <View style={this.buildStyleFor('bubble', side)}>
            <AdvancedText style={this.buildStyleFor('text', side)}>{text}</AdvancedText>
            {hasTail && <View style={this.buildStyleFor('tail', side)} />}
          </View>
        );
      }

      renderMessage({ item }: { item: ChatListItem }): ReactNode {
        const user = this.getShownUser(item.userID);
        const side = user && user.id === this.getState('currentUser')?.id ? 'right' : 'left';
        const name = getTitledName(user);
        if ('isTyping' in item)
          return (
            <View style={this.buildStyleFor('row', side)}>
              {this.renderBubble(this.langTerm('user_is_typing', { name }), side, false)}
            </View>
          );

        const { hasName, hasAvatar, message, datetime } = item;
        const avatar = hasAvatar && <UserAvatar user={user} size="tiny" />;
        return (
          <View style={this.buildStyleFor('row', side)}>
            {hasName && <AdvancedText style={this.style('name')}>{name.toUpperCase()}</AdvancedText>}
            <View style={this.style('line', !hasAvatar && 'lineWithoutAvatar')}>
              {side === 'left' && avatar}
              {this.renderBubble(message, side, hasAvatar)}
              {side === 'right' && avatar}
            </View>
            {hasAvatar && <AdvancedText style={this.style('time')}>{this.writeTime(datetime)}</AdvancedText>}
          </View>
        );
      }

      renderDisabled(text: string): ReactNode {
        return (
          <View style={this.style('disabled')}>
            <Icon icon="users-chat-with-bubble" style={this.style('disabledIcon')} />
            <AdvancedText style={this.style('disabledText')}>{text}</AdvancedText>
          </View>
        );
      }

      private renderInputBar(): ReactNode {
        const isSending = this.isWaiting('data');
        return (
          <View style={this.style('inputBar')}>
            <TextField
              field="text"
              caption={this.langTerm('say_something')}
              testID="chatInputField"
              autoCorrect={false}
              value={this.getState('textValue')}
              wrapperStyle={this.style('input')}
              onChange={this.onChangeText}
              onSubmitEditing={this.onSubmit}
            />
            <Button
              type="link"
              caption={this.langTerm('send').toUpperCase()}
              testID="sendChatMessage"
              style={this.style('sendButton')}
              disabled={isSending}
              waiting={isSending}
              onPress={this.onSend}
            />
          </View>
        );
      }

      override render(): ReactNode {
        const { visit, participants, messages, interlocutorIsTyping, chatSessionID } = this.getState();
        const { viewOnly } = this.props;
        if (viewOnly && !chatSessionID) return this.renderDisabled(this.langTerm('chat_was_not_utilized'));
        if (!viewOnly && !isChatAvailable(visit, participants))
          return this.renderDisabled(this.langTerm('chat_is_unavailable_on_mobile'));
        if (!viewOnly && !isVisitActive(visit))
          return this.renderDisabled(this.langTerm('chat_will_become_available_once_the_visit_begins'));

        const { userID = null, isTyping = false } = interlocutorIsTyping || {};
        const rows: ChatListItem[] = isTyping && userID ? [...messages, { userID, isTyping: true }] : messages;
        return (
          <View style={this.style('container', this.props.style)}>
            <ScrollView
              ref={this.list}
              style={this.style('list')}
              contentContainerStyle={this.style('listContent')}
              keyboardShouldPersistTaps="handled"
              keyboardDismissMode="on-drag"
            >
              {this.isWaiting('getChatSession') && messages.length === 0 ? (
                <LoadingSpinner size="large" style={this.style('spinner')} />
              ) : (
                <List simpleView data={rows} renderItem={this.renderMessage} />
              )}
            </ScrollView>
            {!viewOnly && this.renderInputBar()}
          </View>
        );
      }
    },
  { mixins: [ChatActions] },
);
