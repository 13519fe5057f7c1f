import type { ID } from './id';

export type ChannelType = 'general' | 'user' | 'chat' | 'practice';

/** A push channel that the session listens to. */
export interface ChannelConnector {
  channel: string;
  channelType: ChannelType;
}

/** The credentials of a sign-in in progress. They stay in memory: never recorded, logged or reported. */
export interface AuthData {
  email?: string | null;
  password?: string | null;
  secure_authentication_token?: string | null;
}

/** The record that the server matched to a person, with the places where it can send a code. */
export interface CodeDeliveryData {
  auth?: { sms?: string | null; voice?: string | null; email?: string | null };
  /** The matched record's id at the practice. */
  patientid?: ID;
}

export interface MediaDevice {
  deviceId: string;
  label?: string;
  kind?: string;
}
