export const userChannel = (user: { obfuscated_id: string }) => `notifications_${user.obfuscated_id}`;

export const practiceChannel = (practice: { handle: string }) => `${practice.handle}_notification_channel`;

export const chatChannel = (visit: { obfuscated_id: string }) => `presence-visit-chat-${visit.obfuscated_id}`;
