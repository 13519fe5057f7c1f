import { View } from 'react-native';
import { dayjs } from '#/core/dates/dayjs';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TextChat } from '#/features/chat/text-chat/text-chat';
import type { InstanceOf } from '#/framework/component/types';

const [PATIENT, PROVIDER] = [
  { id: 'chat-patient', role: 'patient', full_name: 'Ann Archer', email: 'ann@example.test' },
  { id: 'chat-provider', role: 'physician', full_name: 'Dr. Dana Reyes', email: 'dana@example.test' },
];
const VISIT = { id: 'sample', state: 'active', patient_id: PATIENT?.id, preferred_physician_id: PROVIDER?.id };

/** Some lines that were written in a running visit, the patient's as one's own. */
function loadSampleChat(chat: InstanceOf<typeof TextChat> | null): void {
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
  void chat.getStore().multiDispatchUpdate({ data: { users: [PATIENT, PROVIDER], visits: [VISIT], session } });
}

export const renderTextChatDemo: DemoRenderer = () => (
  <View style={{ height: 480 }}>
    <TextChat ref={loadSampleChat} />
  </View>
);
