/**
 * Builds channel names; the chat's presence prefix makes the hub demand authorisation and list
 * members.
 */
export const userChannel = (user: { notification_channel: string }) => user.notification_channel;

export const practiceChannel = (practice: { handle: string }) => `${practice.handle}_notification_channel`;

export const chatChannel = (visit: { obfuscated_id: string }) => `presence-visit-chat-${visit.obfuscated_id}`;
