import { type Area, areaState, type Platform } from '../area';
import type { User } from '../data/user';
import { inputOf } from '../http/input';

export interface OutboxMessage {
  kind: 'password_reset' | 'unlock_code' | 'match_code' | 'invitation' | 'visit_invitation' | 'quick_visit';
  /** An e-mail address or a telephone number. */
  to: string;
  /** In the app's own scheme. */
  link?: string;
  /** The code to type, or what the link is good for. */
  code: string;
}

const URL_SCHEME = process.env.EXPO_PUBLIC_URL_SCHEME || 'ombrix';

const messagesOf = areaState((): { handle: string; message: OutboxMessage }[] => []);

export function appLink(command: string, parameters: Record<string, string>): string {
  const pairs = Object.entries(parameters).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${URL_SCHEME}://${command}?${pairs.join('&')}`;
}

/** Stands for sending an e-mail or a text message, in the name of the user's practice. */
export function sendMessage(
  platform: Platform,
  { primary_practice_id }: Pick<User, 'primary_practice_id'>,
  message: OutboxMessage,
): void {
  const { handle } = platform.data.practices.require(primary_practice_id);
  messagesOf(platform).push({ handle, message });

  const content = message.link ? `${platform.origin}/?link=${encodeURIComponent(message.link)}` : message.code;
  platform.print(`To ${message.to}, ${message.kind.replace('_', ' ')}: ${content}`);
}

export const outboxArea: Area = {
  switches(server, platform) {
    server.get('/practices/:handle/outbox', (request) => {
      const handle = inputOf(request).text('handle');
      return messagesOf(platform)
        .filter((entry) => entry.handle === handle)
        .map((entry) => entry.message);
    });
  },
};
