import { getCurrentTimezone } from '#/core/dates/time-zones';
import type { UserRecord } from '#/core/records/user';
import { get, isFilled } from '#/core/utils/records';
import { platform } from '#/phone/device/platform';
import { getBody } from '../api-error';
import type { APIRoute } from '../api-route';
import { TOKEN_HEADER_NAME } from '../main/ombrix-api-engine';
import { type NoArguments, route } from '../route';
import { path, rootPath } from '../route-url';
import type { UsersResult } from '../translators/resource-mutators';
import type { IDs, Maybe, Texts } from './arguments';
import { getUser } from './user-routes';

interface SignInArguments extends Partial<Texts<'email' | 'password' | 'secure_authentication_token'>> {
  /** The terms that someone from outside the practice has accepted in order to join it. */
  consent?: Maybe<object>;
  tags?: Maybe<string | string[]>;
}

export interface SignInAnswer {
  current_user?: Maybe<UserRecord>;
  secure_authentication_token?: Maybe<string>;
}

/** Either `current_user` carries the session token, or `meta.belongs_to_practice` is false and there is no user. */
export interface SignInResult extends UsersResult {
  meta: UsersResult['meta'] & { belongs_to_practice?: boolean };
}

/** Reads the user whom a sign-in or sign-up answer names. Keeping the token is left to the caller. */
export async function loadSignedInUser<Args>(
  answer: SignInAnswer,
  call: APIRoute<Args>,
): Promise<SignInResult | undefined> {
  const token = answer.current_user?.secure_authentication_token || answer.secure_authentication_token;
  // Set even without a token: the engine's own may belong to whoever was signed in before.
  const result = await call.call(getUser, { headers: { [TOKEN_HEADER_NAME]: token } });
  const user = result.current_user;
  if (!user) return undefined;
  if (platform.isDebugMode()) console.log('Login successful!');
  return {
    ...result,
    current_user: { ...user, secure_authentication_token: user.secure_authentication_token || token },
  };
}

export const sessionRoutes = {
  logout: route({
    prepare: (_args, { engine }) => engine.setAuthToken(undefined),
    url: () => rootPath`/users/sign_out.json`,
    // A 401 here would start the sign-out again, without end.
    needsAuthorization: false,
  }),

  loginUser: route<SignInArguments, SignInAnswer, SignInResult>({
    required: (args) => (args.secure_authentication_token ? [] : ['email', 'password']),
    method: 'POST',
    version: 1,
    url: '/users/sign_in.json',
    needsAuthorization: false,
    data: ({ secure_authentication_token, email, password, tags, consent }) => ({
      user: secure_authentication_token
        ? { secure_authentication_token, tags }
        : { timezone: getCurrentTimezone().name, email, password, tags },
      lite: 'true',
      members_lite: true,
      ...(isFilled(consent) && { consent }),
    }),
    mutator: loadSignedInUser,
    beforeError: (error) =>
      get(getBody(error), 'errors.0') === 'not_belong_to_practice'
        ? { data: { users: [] }, meta: { belongs_to_practice: false } }
        : undefined,
  }),

  keepAlive: route<IDs<'userID'>, { vault_access_token?: Maybe<string> }>({
    required: ['userID'],
    method: 'POST',
    url: ({ userID }) => path`/current_user/${userID}/session_keepalive`,
  }),

  validateSession: route<NoArguments, { timeout?: number }, boolean>({
    url: '/current_user/session_valid',
    before: (_args, { engine }) => (Date.now() < engine.sessionValidUntil ? true : undefined),
    mutator: ({ timeout }, { engine }) => {
      if (timeout) engine.sessionValidUntil = Date.now() + 1000 * timeout;
      return true;
    },
    beforeError: () => false,
  }),
};
