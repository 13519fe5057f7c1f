import type { Platform } from '../area';
import type { User } from '../data/user';
import { Input } from '../http/input';
import { HOME } from '../places/places-seed';

/** Whether the practice lists states and the user seems to be in another: by their word, address or network. */
export function isLocationBlocked({ data }: Platform, user: User): boolean {
  const practice = data.practices.require(user.target_practice_id ?? user.primary_practice_id);
  const served = new Input(practice.details.locations_served);
  const states = served.list('state');
  const state = user.preferences.location_override ?? data.addresses.get(user.address_id)?.state ?? HOME.state;
  return states.length > 0 && !served.flag('asterisk') && !states.includes(state);
}
