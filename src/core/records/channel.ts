import type { ID } from './id';

/** A way of sending a user notices. Push channels are `ChannelConnector`s instead. */
export interface ChannelRecord {
  id: ID;
  user_id?: ID;
  /** Such as "sms", "voice" or "email". */
  kind?: string;
  /** False for a channel that the user added. */
  default?: boolean;
  is_active?: boolean;
  /** The phone number or address that receives the notices. */
  target?: string | null;
}
