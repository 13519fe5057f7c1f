/*
 * Builds the views of an account that the API answers with, from narrow to wide. The provider's
 * and the patient's view share a common core, and the view for the account itself spreads them
 * together and adds settings, vault access and the current visit. The views are merged by object
 * spread, so a later key replaces an earlier one of the same name, and the order of the spreads
 * matters. The resource functions at the end wrap the views with a type and related records.
 */
import type { Platform } from '../area';
import { biographyOf } from '../biographies/biographies-area';
import { presentCards } from '../cards/saved-cards';
import { fullName, isProvider, type User } from '../data/user';
import { isOpenQuickVisit, TAKEN_STATES } from '../data/visit';
import { Input } from '../http/input';
import type { Resource } from '../http/resource-document';
import { notificationChannelsOf } from '../notification-channels/notification-channels';
import { accessiblePractices } from '../practices/membership';
import { presentTraitables } from '../practices/traitables';
import { schedulabilityOf } from '../providers/schedule';
import { userChannel } from '../push/channels';
import { isPatientSide } from '../visits/access';
import { addressResource } from './addresses';
import { avatarURLs } from './avatars';
import { isLocationBlocked } from './location';

function identity(platform: Platform, user: User) {
  const { large, medium, thumb, tiny } = avatarURLs(platform, user);
  // The trim removes the space that an empty prefix would leave in front of the full name.
  return {
    id: user.id,
    role: user.role,
    email: user.email,
    prefix: user.prefix,
    first_name: user.first_name,
    middle_name: user.middle_name,
    last_name: user.last_name,
    suffix: user.suffix,
    full_name: fullName(user),
    full_name_with_prefix: `${user.prefix} ${fullName(user)}`.trim(),
    gender: user.gender,
    primary_practice_id: user.primary_practice_id,
    practice_ids: user.practice_ids,
    has_avatar: user.avatar_id !== null,
    large_url: large,
    medium_url: medium,
    thumb_url: thumb,
    tiny_url: tiny,
  };
}

/** What the people of a practice may know of its provider. */
export function presentProvider(platform: Platform, provider: User) {
  // The visits that still wait for this provider. Their estimated durations add up to
  // estimated_wait: two visits of 15 and 20 minutes give 35, and an empty queue gives 0.
  const queue = platform.data.visits.filter(
    (visit) => visit.preferred_physician_id === provider.id && visit.state === 'submitted',
  );
  // An unpublished biography is held back as null here; presentOwnUser puts it in again for the
  // provider. is_available depends on the confirmation time alone, whatever the schedulability
  // says.
  return {
    ...identity(platform, provider),
    specialty: provider.specialty,
    profile: biographyOf(provider)?.published ? biographyOf(provider) : null,
    // Others book by it.
    preferences: presentTraitables('User', provider.id, provider.preferences).filter(
      ({ name }) => name === 'estimated_duration_in_minutes',
    ),
    integration_schedulability: provider.extras.integration_schedulability,
    available_last_confirmed_at: provider.available_last_confirmed_at,
    is_available: provider.available_last_confirmed_at !== null,
    schedulability: schedulabilityOf(platform, provider),
    estimated_wait: queue.reduce((minutes, visit) => minutes + visit.estimated_duration_in_minutes, 0),
  };
}

/** What staff may know of a patient: no token, key or channel. */
export function presentPatient(platform: Platform, user: User) {
  const guarantor = platform.data.users.get(user.creator_user_id);
  // The extras and cards come first, so that the named fields below win over equal keys in them.
  // The birthday is set to noon UTC, which falls on the same calendar day in zones from UTC-12 to
  // UTC+11: 2016-03-09 becomes 2016-03-09T12:00:00+00:00. A null birthday stays null.
  return {
    ...user.extras,
    ...presentCards(platform, user),
    ...identity(platform, user),
    dob: user.dob && `${user.dob}T12:00:00+00:00`,
    phone_cell: user.phone_cell,
    phone_home: user.phone_home,
    phone_work: user.phone_work,
    timezone: user.timezone,
    is_dependent: user.creator_user_id !== null,
    creator_user_id: user.creator_user_id,
    creator: guarantor && { full_name: fullName(guarantor), email: guarantor.email },
    relationship: user.relationship,
    address_id: user.address_id,
    created_at: user.created_at,
    profile_valid: user.profile_valid_at !== null,
    vault_vault_id: user.vault_vault_id,
    vault_health_doc_id: user.vault_health_doc_id,
  };
}

/**
 * Ranks the states for a patient's current visit: the last of the taken states first, submitted at
 * the very end. The spread makes a copy, because reverse works in place and would turn the shared
 * list around.
 */
const CURRENT_STATES = [...TAKEN_STATES].reverse().concat('submitted');

/** The visit that the app returns to at sign-in. */
function currentVisitID(platform: Platform, user: User): number | null {
  const { visits } = platform.data;
  if (isProvider(user)) {
    // For a provider, the first visit in a taken state wins. Failing that, it is the last open
    // quick visit in the list, and null if there is none.
    const own = visits.filter((visit) => visit.preferred_physician_id === user.id);
    const taken = own.find((visit) => TAKEN_STATES.includes(visit.state));
    // The provider of a quick visit is in it from the start, and waits for the guest there.
    return (taken ?? own.findLast((visit) => isOpenQuickVisit(visit)))?.id ?? null;
  }
  const open = visits.filter((visit) => !isOpenQuickVisit(visit) && isPatientSide(platform, user, visit));
  // Of a family's visits, the one that runs.
  const current = CURRENT_STATES.flatMap((state) => open.filter((visit) => visit.state === state));
  // The matches follow the order of CURRENT_STATES, so a taken visit of one family member comes
  // before a submitted one of another. Null when nothing is open.
  return current[0]?.id ?? null;
}

/** The steps that the user's practice asks for. */
function requirements({ data }: Platform, user: User) {
  const preferences = new Input(
    data.practices.require(user.target_practice_id ?? user.primary_practice_id).preferences,
  );
  // Any one of these flags is enough to turn the insurance step on. The payment step works the
  // other way round: it is on unless the preference says never.
  const insurancePreferences = ['accept_supported_insurance', 'accept_manual_insurance', 'require_validated_insurance'];
  return {
    payment_method_enabled: preferences.text('require_credit_card') !== 'never',
    insurance_enabled: insurancePreferences.some((name) => preferences.flag(name)),
    eprescribe_enabled: preferences.flag('eprescribe'),
    health_record_enabled_items: preferences.list('require_health_record'),
  };
}

/** The whole record, for the person and the guarantor. */
export function presentOwnUser(platform: Platform, user: User) {
  const owned = platform.data.practices.filter((practice) => practice.owner_id === user.id);
  // Practices that the user could join: those within reach, less the ones already joined.
  const joinable = accessiblePractices(platform, user).filter(({ id }) => !user.practice_ids.includes(id));
  // The order matters for a provider: presentProvider narrows the preferences to the estimated
  // duration, and the full list further down replaces them. In the same way the biography
  // overrides the published-only profile.
  return {
    processor_mode: 'alt',
    ...requirements(platform, user),
    ...presentPatient(platform, user),
    ...(isProvider(user) ? { ...presentProvider(platform, user), profile: biographyOf(user) } : {}),
    obfuscated_id: user.obfuscated_id,
    roles: owned.map((practice) => ({ role: 'owner', rolable_type: 'Practice', rolable_id: practice.id })),
    practice_id: user.primary_practice_id,
    target_practice_id: user.target_practice_id,
    available_practice_ids: joinable.map(({ id }) => id),
    timezone_override: user.timezone_override,
    is_location_blocked: isLocationBlocked(platform, user),
    profile_valid_at: user.profile_valid_at,
    terms_agreements: user.terms_agreements,
    preferences: presentTraitables('User', user.id, user.preferences),
    notification_channel: userChannel(user),
    notification_channels: notificationChannelsOf(platform, user),
    current_visit_id: currentVisitID(platform, user),
    vault_provider: 'zemlox',
    vault_user_id: user.vault_user_id,
    vault_access_token: user.vault_access_token,
    vault_access_key: user.vault_access_key,
    vault_secret_key: user.vault_secret_key,
  };
}

/**
 * Calls itself for the dependents, so the answer is a tree that ends at accounts without any. Each
 * level carries the whole record, with the type telling a dependent from an account of its own.
 */
export function ownUserResource(platform: Platform, user: User): Resource {
  return {
    type: user.creator_user_id === null ? 'current_user' : 'dependent',
    attributes: presentOwnUser(platform, user),
    related: {
      address: addressResource(platform, user),
      dependents: platform.data.dependentsOf(user).map((dependent) => ownUserResource(platform, dependent)),
    },
  };
}

/** A provider or a patient, as others see them. */
export function userResource(platform: Platform, user: User): Resource {
  // A provider's resource leaves out the address, which a patient's has.
  if (isProvider(user)) return { type: 'practice_provider', attributes: presentProvider(platform, user) };
  return {
    type: 'patient',
    attributes: presentPatient(platform, user),
    related: { address: addressResource(platform, user) },
  };
}
