import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { isProvider, type User } from '../data/user';
import { Input } from '../http/input';
import { recordAgreement } from '../practices/membership';
import { addDailySchedule } from '../providers/schedule';
import { saveUserAddress } from './addresses';
import { createUser } from './create-user';
import { createDependent } from './dependents';

const HOME_ADDRESS = new Input({ line1: '28 Alder Street', city: 'Portland', state: 'OR', zip: '97209' });

/** The browser runs on this computer, so the app finds no other zone to ask about. */
const LOCAL_TIME_ZONE = Intl.DateTimeFormat().resolvedOptions().timeZone;

function completeProfile(): Partial<User> {
  return {
    gender: 'female',
    dob: '1988-07-23',
    phone_cell: '5035550142',
    timezone: LOCAL_TIME_ZONE,
    profile_valid_at: new Date().toISOString(),
  };
}

function settleIn(platform: Platform, user: User): User {
  saveUserAddress(platform, user, HOME_ADDRESS);
  recordAgreement(user, 'practice_tos', user.primary_practice_id);
  return user;
}

/** A person who has been through enrollment. A provider is on call and can be booked; the first one owns the practice. */
export function enrollPerson(platform: Platform, practice: Practice, fields: Partial<User> & { email: string }): User {
  const user = createUser(platform, {
    ...completeProfile(),
    password: platform.password,
    primary_practice_id: practice.id,
    available_last_confirmed_at: fields.role === 'physician' ? new Date().toISOString() : null,
    ...fields,
  });
  if (isProvider(user)) {
    practice.owner_id ??= user.id;
    addDailySchedule(platform, user);
  }
  return settleIn(platform, user);
}

export function enrollDependent(platform: Platform, guarantor: User, fields: Partial<User>): User {
  const details = { ...completeProfile(), dob: '2016-03-09', last_name: guarantor.last_name, ...fields };
  return settleIn(platform, createDependent(platform, guarantor, details));
}
