import type { UserRecord } from '../records/user';

/** Whether a provider is on call stands in two fields: lists of providers read the first, the provider's own switch the other. */
type Availability = Pick<UserRecord, 'is_available' | 'available_last_confirmed_at'>;

export const toAvailability = (isOnCall: boolean): Availability => ({
  is_available: isOnCall,
  available_last_confirmed_at: isOnCall ? new Date().toISOString() : null,
});

export const isKnownToBe = (user: Availability, isOnCall: boolean): boolean =>
  user.is_available === isOnCall && Boolean(user.available_last_confirmed_at) === isOnCall;
