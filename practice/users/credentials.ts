import type { Platform } from '../area';
import { toEmail } from '../data/email';
import type { User } from '../data/user';
import type { Input } from '../http/input';
import { invalid, Refusal } from '../http/refusal';
import { renewVaultTokens } from '../vault/access';

const MIN_PASSWORD_LENGTH = 8;
const MAX_FAILED_SIGN_INS = 5;

export function isLocked(user: User): boolean {
  return user.failed_sign_ins >= MAX_FAILED_SIGN_INS;
}

export function lock(user: User): void {
  user.failed_sign_ins = MAX_FAILED_SIGN_INS;
}

export function readNewPassword(input: Input): string {
  const password = input.text('password');
  if (password.length < MIN_PASSWORD_LENGTH)
    throw invalid(`Password is too short (minimum is ${MIN_PASSWORD_LENGTH} characters)`);
  if (password !== input.text('password_confirmation')) throw invalid("Password confirmation doesn't match Password");
  return password;
}

/** The account is the person's own from then on. */
export function choosePassword(user: User, form: Input): void {
  user.password = readNewPassword(form);
  user.is_entered_by_staff = false;
}

/** For a new password: whoever knew the former one is out, and within the hour out of the family's vaults, too. */
export function endSessions(platform: Platform, user: User, except?: string): void {
  platform.data.endSessionsOf(user, except);
  renewVaultTokens(platform, user);
}

/** An address that nobody else has. */
export function readUnusedEmail({ data }: Platform, input: Input, owner?: User): string {
  const email = toEmail(input.text('email'));
  const refuse = (problem: string) => new Refusal(422, `Email ${problem}`, { errors: { email: [problem] } });
  if (!email) throw refuse('is invalid');
  const holder = data.accountByEmail(email);
  if (holder && holder !== owner) throw refuse('has already been taken');
  return email;
}
