import { View } from 'react-native';
import type { ComponentBase } from '#/component/component-base';
import { dayjs } from '#/core/dates/dayjs';
import { renderControls } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { ChatPanel } from '#/wide-screen/chat/chat-panel/chat-panel';
import { TextChat } from '#/wide-screen/chat/text-chat/text-chat';

const [PATIENT, PROVIDER] = [
  { id: 'chat-patient', role: 'patient', full_name: 'Ann Archer', email: 'ann@example.test' },
  { id: 'chat-provider', role: 'physician', full_name: 'Dr. Dana Reyes', email: 'dana@example.test' },
];
const VISIT = { id: 'sample', state: 'active', patient_id: PATIENT?.id, preferred_physician_id: PROVIDER?.id };

/** Some lines that were written in the visit, the patient's as one's own. */
function loadChat(chat: ComponentBase | null, visit: object): void {
  if (!chat || !PATIENT || !PROVIDER) return;
  const say = (message: string, minutesAgo: number) => ({
    datetime: dayjs().subtract(minutesAgo, 'minute').format(),
    message,
  });
  const chatRecords = [
    { user_id: PATIENT.id, document: { messages: [say('Hello!', 9), say('Can you see me?', 8)] } },
    { user_id: PROVIDER.id, document: { messages: [say('Yes, very well. How is the arm today?', 5)] } },
  ];
  const chatSession = { chatRecords, user_ids: [PATIENT.id, PROVIDER.id] };
  const session = { currentUserID: PATIENT.id, visit: { visitID: VISIT.id, chatSession } };
  void chat.getStore().multiDispatchUpdate({ data: { users: [PATIENT, PROVIDER], visits: [visit], session } });
}

const loadRunningChat = (chat: ComponentBase | null) => loadChat(chat, VISIT);
const loadFinishedChat = (chat: ComponentBase | null) =>
  loadChat(chat, { ...VISIT, state: 'completed', chat_session_id: 'sample' });

const CHAT_FRAME = { height: 480 };

export const renderChatPanelDemo: DemoRenderer = (page, { viewOnly = false }) => (
  <>
    {renderControls(page, [[`Turn View Only ${viewOnly ? 'Off' : 'On'}`, { viewOnly: !viewOnly }]])}
    <View key={String(viewOnly)} style={CHAT_FRAME}>
      <ChatPanel ref={viewOnly ? loadFinishedChat : loadRunningChat} title="Chat" />
    </View>
  </>
);

export const renderTextChatDemo: DemoRenderer = () => (
  <View style={CHAT_FRAME}>
    <TextChat ref={loadRunningChat} />
  </View>
);
