/*
 * Offers two ways back into an account without signing in. A password reset sends a link whose
 * token stands for the user until a new password is chosen. Unlocking applies to accounts that
 * have reached the limit of failed sign-ins: it trades a one-time code for a fresh count and
 * leaves the password as it is. Tokens and codes are kept in separate stores that belong to the
 * platform.
 */
import type { FastifyInstance } from 'fastify';
import { areaState, type Platform } from '../area';
import { LinkTokens } from '../data/link-tokens';
import { OneTimeCodes } from '../data/one-time-codes';
import type { User } from '../data/user';
import { MINUTE } from '../data/zoned-dates';
import { inputOf } from '../http/input';
import { invalid } from '../http/refusal';
import { appLink, sendMessage } from '../outbox/outbox';
import { choosePassword, endSessions, isLocked } from './credentials';

const RESET_LINK_LASTS = 2 * 60 * MINUTE;

const resetTokensOf = areaState(() => new LinkTokens<User>(RESET_LINK_LASTS));
const unlockCodesOf = areaState(() => new OneTimeCodes());

export function addPasswordResetRoutes(server: FastifyInstance, platform: Platform): void {
  const { data } = platform;
  const resetTokens = resetTokensOf(platform);

  // The answer doesn't tell whether the address has an account.
  server.post('/users/password.json', (request) => {
    const user = data.accountByEmail(inputOf(request).record('user').requiredText('email'));
    if (user) {
      const code = resetTokens.issue(user);
      const practice = data.practices.require(user.primary_practice_id).handle;
      const link = appLink('reset_password', { practice, reset_password_token: code });
      sendMessage(platform, user, { kind: 'password_reset', to: user.email, link, code });
    }
    return { success: true };
  });

  server.patch('/users/password.json', (request) => {
    const form = inputOf(request).record('user');
    const user = resetTokens.find(form.text('reset_password_token'));
    if (!user) throw invalid('Reset password token is invalid');

    // Throws on a short or unconfirmed password before anything has changed, so the link still
    // works for another try. The token is revoked only after that. No session is spared, as the
    // request comes from someone who isn't signed in.
    choosePassword(user, form);
    user.failed_sign_ins = 0;
    resetTokens.revoke(user);
    endSessions(platform, user);
    return { success: true };
  });
}

export function addUnlockRoutes(server: FastifyInstance, platform: Platform): void {
  const unlockCodes = unlockCodesOf(platform);

  // Gives undefined for an unknown address and for an account that isn't locked, so the routes
  // below answer both alike.
  function lockedAccount(email: string): User | undefined {
    const user = platform.data.accountByEmail(email);
    return user && isLocked(user) ? user : undefined;
  }

  server.get('/api/v2/password_reset/get_recovery_phone_number', (request) => {
    const phone = lockedAccount(inputOf(request).text('email'))?.phone_cell;
    if (!phone) return { success: false, reason: 'No recovery phone number was found.' };
    // The app shows only the last four digits, so a stranger gets no more than these.
    const masked = phone.slice(-4).padStart(10, '0');
    // A number ending in 0142 is shown as 0000000142 for both text and voice.
    return { success: true, data: [{ auth: { sms: masked, voice: masked } }] };
  });

  server.post('/api/v2/password_reset/authenticate', (request) => {
    const input = inputOf(request);
    const user = lockedAccount(input.text('email'));
    // Any type but email means the cell phone, so texts and calls share one number. An account
    // without one is refused below.
    const to = input.requiredText('type') === 'email' ? user?.email : user?.phone_cell;
    if (!user || !to) throw invalid('No code can be sent for this account.');

    const code = unlockCodes.issue(user);
    sendMessage(platform, user, { kind: 'unlock_code', to, code });
    return { success: true };
  });

  server.post('/api/v2/password_reset/token/authenticate', (request) => {
    const input = inputOf(request);
    const user = lockedAccount(input.text('email'));
    if (!user || !unlockCodes.redeem(user, input.text('token'))) throw invalid('The code is invalid.');

    // Puts the count below the limit that isLocked checks, so lockedAccount no longer finds the
    // user.
    user.failed_sign_ins = 0;
    return { success: true };
  });
}
