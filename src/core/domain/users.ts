import type { AddressRecord } from '#/core/records/address';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { noe } from '#/core/utils/records';
import { formatPhoneNumber } from './contact-details';

type MaybeUser = Partial<UserRecord> | null | undefined;
type MaybeAddress = AddressRecord | null | undefined;

/** Who answers for the user: a dependent's guarantor, else the user. */
export function getGuarantorID(user: MaybeUser): ID | undefined {
  return user?.is_dependent ? (user.creator_user_id ?? undefined) : user?.id;
}

export function getDependentID(user: MaybeUser): ID | undefined {
  return user?.is_dependent ? user.id : undefined;
}

/** People may change their own data and their dependents'. */
export function canUserModifyData(user: MaybeUser, currentUser: MaybeUser): boolean {
  if (user?.id === currentUser?.id) return true;
  return currentUser?.id != null && getGuarantorID(user) === currentUser.id;
}

/** The full name with its title, such as "Dr.", where there is one. */
export function getTitledName(user: MaybeUser): string {
  return user?.full_name_with_prefix || user?.full_name || '';
}

export function isAddressValid(address: MaybeAddress): boolean {
  return !noe(address?.line1, address?.city, address?.state, address?.zip);
}

/** The mobile number, else the home number, else the work number. */
export function getUserPhoneNumber(user: MaybeUser, format = true): string {
  const phone = user?.phone_cell || user?.phone_home || user?.phone_work || '';
  return format ? formatPhoneNumber(phone) : phone;
}

export function isUserProfileComplete(user: MaybeUser, address: MaybeAddress): boolean {
  const details = [user?.first_name, user?.last_name, user?.dob, user?.gender, getUserPhoneNumber(user, false)];
  return !noe(...details) && isAddressValid(address);
}

/** A user without an e-mail address is a placeholder whose record hasn't come yet. */
export function filterEmptyUser<User extends Partial<UserRecord>>(user: User | null | undefined): User | undefined {
  return user?.email ? user : undefined;
}
