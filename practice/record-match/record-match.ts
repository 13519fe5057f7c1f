/*
 * Lets a user prove that a record found by the practice is theirs, by giving back a code sent to a
 * contact in that record. matchRecord files the match, the first POST route sends a code for it,
 * and the second redeems the code and drops the match. Matches and codes are kept per platform and
 * looked up by the User object, and the user's pending_integration_id has to change along with the
 * match.
 */
import { type Area, areaState, type Platform } from '../area';
import { OneTimeCodes } from '../data/one-time-codes';
import type { User } from '../data/user';
import { ownUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { invalid, notFound } from '../http/refusal';
import { sendMessage } from '../outbox/outbox';

/** Where the practice's own record of a person says that a code can be sent. */
export interface RecordContacts {
  sms?: string;
  voice?: string;
  email?: string;
}

/**
 * The key is the User object itself, so a copy of the user would find no match.
 */
const matchesOf = areaState(() => new Map<User, { patientid: number; auth: RecordContacts }>());
const codesOf = areaState(() => new OneTimeCodes());

/** The practice has found a record that may be this user's, who has yet to prove it. */
export function matchRecord(platform: Platform, user: User, auth: RecordContacts): void {
  const patientid = platform.data.nextID();
  // A later match for the same user replaces the earlier one, whose patientid is answered with 404
  // from then on.
  matchesOf(platform).set(user, { patientid, auth });
  user.extras = { ...user.extras, pending_integration_id: patientid };
}

export const recordMatchArea: Area = {
  routes(server, platform) {
    const matches = matchesOf(platform);
    const codes = codesOf(platform);

    server.get('/api/v2/current_user/:userID/get_integration_match_data', (request) => {
      const match = matches.get(ownUser(platform, request, inputOf(request).text('userID')));
      if (!match) throw notFound('Matching record');
      return { success: true, data: [match] };
    });

    server.post('/api/v2/integrations/authenticate', (request) => {
      const input = inputOf(request);
      const user = ownUser(platform, request, input.text('dependent_id'));
      const match = matches.get(user);
      if (!match || match.patientid !== input.number('patientid')) throw notFound('Matching record');
      // The request names only the kind of contact, and the address comes from the record. With {
      // sms: '5035550171' }, 'sms' gives that number, while 'email' finds nothing and is refused.
      const to = new Input(match.auth).text(input.requiredText('type'));
      if (!to) throw invalid('The record has no such contact.');

      // The code is issued after all the checks, so a refused request doesn't replace a code that
      // was sent before.
      sendMessage(platform, user, { kind: 'match_code', to, code: codes.issue(user) });
      return { success: true };
    });

    server.post('/api/v2/integrations/token/authenticate', (request) => {
      const input = inputOf(request);
      const user = ownUser(platform, request, input.text('dependent_id'));
      if (!codes.redeem(user, input.text('token'))) throw invalid('The code is invalid.');

      // Reached only once the code is redeemed. The match and the pending id go together, so the
      // user is no longer shown as having a match to prove.
      matches.delete(user);
      user.extras = { ...user.extras, pending_integration_id: null };
      return { success: true };
    });
  },
};
