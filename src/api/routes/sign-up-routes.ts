/*
 * Opens accounts, adds dependents to an existing account and asks for the invite data behind an
 * email address. The exported createUser hands its arguments to one of two inner routes. The
 * account route passes its answer to loadSignedInUser, which reads the user with a second request;
 * the dependent route translates the answer it already has. Both build the person through
 * toServerPerson and word a failure through describeRefusal.
 */
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { get, isRecord, type PlainRecord } from '#/core/utils/records';
import { capitalize } from '#/core/utils/text';
import { type APIError, getBody } from '../api-error';
import { TOKEN_HEADER_NAME } from '../main/ombrix-api-engine';
import { type Route, route } from '../route';
import { path, rootPath } from '../route-url';
import { defaultKeyNameTranslator } from '../translators/key-names';
import { translateGetUserResponse, type UserAnswer, type UserPayload } from '../translators/users';
import { type IDs, type Maybe, type Texts, toServerBirthday } from './arguments';
import { loadSignedInUser, type SignInAnswer, type SignInResult } from './session-routes';

export interface NewAccount {
  user: object;
  /** Keeps an earlier session's token from travelling with the sign-up. */
  clearToken?: boolean;
}

export interface NewDependent extends IDs<'userID'>, Partial<Texts<'email'>> {
  dependent: object;
  address?: Maybe<object>;
  /** Gives the birthday where the dependent has none. */
  user?: object;
  clearToken?: boolean;
}

export interface DependentResult extends UserPayload {
  dependent_id?: ID;
  email?: Maybe<string>;
  secure_authentication_token?: Maybe<string>;
}

/**
 * The default for `dob` applies only when the argument is undefined, so a birthday passed in
 * replaces the person's own. Key names are translated last, after the birthday has been converted.
 */
function toServerPerson(person: object, dob = get(person, 'dob')): PlainRecord {
  return defaultKeyNameTranslator({ ...person, dob: toServerBirthday(dob) });
}

/**
 * Takes the first of the four fields that is neither null nor undefined, so an empty `errors` list
 * still hides a filled `message`. A refusal that is neither list, record nor string, such as a
 * numeric status, gives undefined.
 */
function describeRefusal(error: APIError): string | undefined {
  const body = getBody(error);
  const refusal = get(body, 'errors') ?? get(body, 'error') ?? get(body, 'message') ?? get(body, 'status');
  if (Array.isArray(refusal)) return refusal.map((text) => capitalize(String(text))).join(', ');
  if (isRecord(refusal)) {
    // A field may hold one text or a list, of which the first is used: { email: ['is taken', 'is
    // too long'] } becomes "Email is taken".
    return Object.entries(refusal)
      .map(([field, texts]) => `${capitalize(field)} ${String([texts].flat()[0])}`)
      .join(', ');
  }
  return typeof refusal === 'string' ? refusal : undefined;
}

/** Whoever is signed in on the device stays so until the new account's session takes the place of theirs. */
const withoutToken = ({ clearToken }: { clearToken?: boolean }) => (clearToken ? { [TOKEN_HEADER_NAME]: null } : {});

const createAccount = route<NewAccount, SignInAnswer, SignInResult>({
  required: ['user'],
  headers: withoutToken,
  method: 'PUT',
  url: () => rootPath`/users/invitation.json`,
  data: ({ user }) => ({ members_lite: true, user: toServerPerson(user), lite: true }),
  mutator: loadSignedInUser,
  errorMessage: describeRefusal,
});

const createDependent = route<NewDependent, UserAnswer & SignInAnswer, DependentResult>({
  required: ['userID'],
  headers: withoutToken,
  method: 'POST',
  url: ({ userID }) => path`/current_user/${userID}/dependents.json`,
  // An empty birthday counts as missing here, so the one from `user` is sent in its place.
  data: ({ dependent, address, user }) => ({
    members_lite: true,
    address: defaultKeyNameTranslator(address),
    dependent: toServerPerson(dependent, get(dependent, 'dob') || get(user, 'dob')),
  }),
  // The email is the one submitted, not one read from the answer, and `dependent_id` stays
  // undefined when the answer names no dependent.
  mutator: (answer, { args }) => {
    const payload = translateGetUserResponse(answer);
    return {
      ...payload,
      dependent_id: answer.dependent?.id,
      email: args.email,
      secure_authentication_token:
        payload.currentUser?.secure_authentication_token || answer.secure_authentication_token,
    };
  },
  errorMessage: describeRefusal,
});

/** Takes `user` to open an account and sign in, or `dependent` to add someone to the account of `userID`. */
const createUser: Route<NewAccount | NewDependent, SignInResult & Partial<DependentResult>> = {
  // The presence of the key decides, not its value: even { dependent: undefined } takes the
  // dependent path.
  async run(engine, name, args) {
    if (!('dependent' in args)) return createAccount.run(engine, name, args);
    const result = await createDependent.run(engine, name, args);
    // In both forms `data` is what goes into the store, so that a caller needn't tell the results apart.
    return { ...result, data: result, meta: {} };
  },
};

export const signUpRoutes = {
  createUser,

  getUserInviteData: route<Texts<'email'>, { data?: Maybe<UserRecord & { invitation_token?: Maybe<string> }> }>({
    required: ['email'],
    method: 'POST',
    url: '/users/email_enroll',
    data: ({ email }) => ({ email }),
  }),
};
