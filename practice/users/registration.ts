/*
 * Lets people take over or open an account. An invitation issues a token for a user who already
 * exists and sends it as a link. One route then handles both cases: with a token it sets the
 * password of the invited user, without one it creates a patient from the form. Both end with
 * tags, a recorded agreement, a new session and the sign-in answer.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { areaState, type Platform } from '../area';
import { LinkTokens } from '../data/link-tokens';
import type { User } from '../data/user';
import { DAY } from '../data/zoned-dates';
import { namedPractice, openSession } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { invalid, notFound } from '../http/refusal';
import { resourceDocument } from '../http/resource-document';
import { appLink, sendMessage } from '../outbox/outbox';
import { recordAgreement } from '../practices/membership';
import { addTags, answerSignIn } from '../session/sign-in';
import { createUser } from './create-user';
import { choosePassword, readNewPassword, readUnusedEmail } from './credentials';
import { readPersonalDetails } from './personal-details';

const INVITATION_LASTS = 7 * DAY;

const invitationsOf = areaState(() => new LinkTokens<User>(INVITATION_LASTS));

/** Sends the link with which a person whom the practice has entered chooses a password. */
export function invite(platform: Platform, user: User): void {
  const code = invitationsOf(platform).issue(user);
  const practice = platform.data.practices.require(user.primary_practice_id).handle;
  const link = appLink('launch', {
    practice,
    flow: 'enrollment',
    page: 'RegistrationPage',
    email: user.email,
    enroll: 'true',
    invitationToken: code,
  });
  sendMessage(platform, user, { kind: 'invitation', to: user.email, link, code });
}

/**
 * Looking a token up doesn't use it up, so the app can show the invited person first and send the
 * same token again with the password.
 */
function invitedUser(platform: Platform, token: string): User {
  const user = invitationsOf(platform).find(token);
  if (!user) throw invalid('Invitation token is invalid');
  return user;
}

function acceptInvitation(platform: Platform, form: Input): User {
  const user = invitedUser(platform, form.text('invitation_token'));
  // A refused password throws here, before the token is revoked, so the invitation can be tried
  // again.
  choosePassword(user, form);
  invitationsOf(platform).revoke(user);
  return user;
}

function registerPatient(platform: Platform, request: FastifyRequest, form: Input): User {
  // The practice named in the form goes first, then the one that the request itself names.
  const practice = platform.data.practices.get(form.text('invited_by_id')) ?? namedPractice(platform, request);
  if (!practice) throw notFound('Practice');
  // The details, address and password are all read before createUser is called, so a refused form
  // leaves no account behind. No owner is passed for the address, so one that any account holds is
  // refused.
  return createUser(platform, {
    ...readPersonalDetails(form),
    email: readUnusedEmail(platform, form),
    password: readNewPassword(form),
    primary_practice_id: practice.id,
  });
}

export function addRegistrationRoutes(server: FastifyInstance, platform: Platform): void {
  server.put('/users/invitation.json', (request, reply) => {
    const form = inputOf(request).record('user');
    if (!form.flag('ombrix_tos') || !form.flag('practice_tos')) throw invalid('The terms of service must be accepted');

    // A token that is given but not found is refused; it never falls back to a new registration.
    const user = form.text('invitation_token')
      ? acceptInvitation(platform, form)
      : registerPatient(platform, request, form);
    addTags(user, form);
    recordAgreement(user, 'practice_tos', user.primary_practice_id);
    return answerSignIn(reply, user, openSession(platform, user));
  });

  // Whoever knows only the address learns no name.
  server.post('/api/v2/users/email_enroll', (request) => {
    const user = platform.data.accountByEmail(inputOf(request).text('email'));
    if (!user) throw notFound('User');
    // A null password marks an account that nobody has claimed yet.
    if (user.password !== null) throw invalid('user-not-new');
    return { data: { id: user.id, email: user.email, role: user.role } };
  });

  server.get('/api/v3/current_user/user_from_invite', (request) => {
    const { id, email, role, first_name, last_name, primary_practice_id } = invitedUser(
      platform,
      inputOf(request).text('token'),
    );
    // Whoever holds the token isn't signed in yet, so the answer has these six fields instead of
    // the whole record.
    const attributes = { id, email, role, first_name, last_name, primary_practice_id };
    return resourceDocument({ type: 'current_user', attributes });
  });
}
