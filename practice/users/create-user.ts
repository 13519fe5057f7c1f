/*
 * Creates a user record with a value for every field, stores it and tells the platform's areas
 * about it. Callers give an e-mail address and a practice, plus whatever should differ from the
 * defaults.
 */
import type { Platform } from '../area';
import { obfuscate, randomHex, randomVaultToken } from '../data/tokens';
import type { User } from '../data/user';

export type NewUser = Pick<User, 'email' | 'primary_practice_id'> & Partial<User>;

export function createUser(platform: Platform, fields: NewUser): User {
  const id = platform.data.nextID();
  // The given fields come after the defaults and replace them, even with an explicit undefined.
  // The e-mail comes last, so the trimmed, lower-case form is the one stored.
  const user = platform.data.users.add({
    id,
    obfuscated_id: obfuscate(id),
    role: 'patient',
    password: null,
    failed_sign_ins: 0,
    prefix: '',
    first_name: '',
    middle_name: '',
    last_name: '',
    suffix: '',
    gender: null,
    dob: null,
    phone_cell: null,
    phone_home: null,
    phone_work: null,
    specialty: null,
    timezone: null,
    timezone_override: null,
    relationship: null,
    creator_user_id: null,
    target_practice_id: null,
    practice_ids: [fields.primary_practice_id],
    address_id: null,
    profile_valid_at: null,
    is_entered_by_staff: false,
    terms_agreements: [],
    tags: [],
    preferences: {},
    avatar_id: null,
    available_last_confirmed_at: null,
    created_at: new Date().toISOString(),
    notification_channel: `private-notifications-${randomHex(40)}`,
    vault_user_id: randomHex(24),
    vault_vault_id: randomHex(24),
    vault_health_doc_id: randomHex(24),
    vault_access_token: randomVaultToken(),
    vault_access_key: `${randomHex(66)}==`,
    vault_secret_key: randomHex(32),
    extras: {},
    ...fields,
    email: fields.email.trim().toLowerCase(),
  });
  // Runs once the user is stored, so an area can already find the record; areas without the hook
  // are passed over.
  for (const area of platform.areas) area.userCreated?.(user, platform);
  return user;
}
