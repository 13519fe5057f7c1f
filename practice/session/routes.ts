import type { Area } from '../area';
import { withdrawRequests } from '../guests/admission';
import { findSignedInUser, ownUser, SESSION_COOKIE, sessionTokenOf, signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { withdraw } from '../quick-visits/joining';
import { renewVaultToken, renewVaultTokens } from '../vault/access';
import { signIn } from './sign-in';

/** For how long the app may take a checked session for valid. */
const VALID_FOR_SECONDS = 60;

export const sessionArea: Area = {
  routes(server, platform) {
    server.post('/api/v1/users/sign_in.json', (request, reply) => signIn(platform, request, reply));

    // The app drops its token before it asks, so as a rule the cookie names the session.
    server.get('/users/sign_out.json', (request, reply) => {
      const user = findSignedInUser(platform, request);
      if (user?.role === 'attendee') withdraw(platform, user.id);
      withdrawRequests(platform, sessionTokenOf(request));
      platform.data.sessions.delete(sessionTokenOf(request));
      platform.data.sessions.delete(request.cookies[SESSION_COOKIE] ?? '');
      if (user && ![...platform.data.sessions.values()].includes(user.id)) renewVaultTokens(platform, user);
      return reply.clearCookie(SESSION_COOKIE, { path: '/' }).send({ success: true });
    });

    server.get('/api/v2/current_user/session_valid', (request) => {
      signedInUser(platform, request);
      return { success: true, timeout: VALID_FOR_SECONDS };
    });

    server.post('/api/v2/current_user/:userID/session_keepalive', (request) => {
      const asker = signedInUser(platform, request);
      // The app gives a quick visit's guest an id of its own making.
      const user = asker.role === 'attendee' ? asker : ownUser(platform, request, inputOf(request).text('userID'));
      renewVaultToken(platform, user);
      return { success: true, vault_access_token: user.vault_access_token };
    });
  },
};
