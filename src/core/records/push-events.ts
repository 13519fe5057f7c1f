/** The events of the practice's channels. A practice platform pushes them, and `push/channels/` listens for each. */
type PracticeEvent =
  | 'visitStateChanged'
  | 'visitPhysicianChanged'
  | 'visitAttachmentAdded'
  | 'visitAttachmentRemoved'
  | 'providerAvailabilityChanged';

/** Those of a person's own channel. */
type UserEvent =
  | 'reportRunUpdate'
  | 'avatarUploadComplete'
  | 'userSignOut'
  | 'chatSessionUserAdded'
  | 'permittedJoin'
  | 'deniedJoin'
  | 'backToWaiting'
  | 'quickVisitComplete'
  | 'attendeeWaiting'
  | 'visitAttendeeAttemptingJoin'
  | 'visitAttendeeAllowed'
  | 'visitAttendeeRemoved';

/** Those that the people of a chat send each other. */
type ChatEvent = 'client-typingNotice' | 'client-messageReceived';

export type PushEvent = PracticeEvent | UserEvent | ChatEvent;
