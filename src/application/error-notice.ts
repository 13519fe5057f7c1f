import { get, isRecord } from '#/core/utils/records';
import { selectors } from '#/store/all-selectors';
import type { StoreState } from '#/store/data-store';
import { withoutSecrets } from '#/store/recorded-actions';

const HIDDEN = '[hidden]';
const SECRET_NAME = /token|password/i;
/** A secret that names itself, in a link, a header or JSON text. */
const NAMED_SECRET = /((?:token|password|access_key|signature)\w*["']?(?:=|%3D|: ?)["']?)[^\s&"',}]+/gi;

const EMAIL = /[\w.+-]+(?:@|%40)[\w-]+(?:\.[\w-]+)+/gi;

/** The tokens, passwords and names of push channels that the app holds just now. */
export function listSecrets(state: StoreState, sessionToken: string | undefined): string[] {
  const { session } = state.data;
  const holders = [{ sessionToken }, session, session.currentUserAuthData, state.ui.intentParams];
  const named = [...holders, ...selectors.getAllUsers(state)]
    .flatMap((holder) => Object.entries(holder ?? {}))
    .flatMap(([name, value]) => (SECRET_NAME.test(name) && typeof value === 'string' && value ? [value] : []));
  return [...named, ...selectors.getNotificationChannelNames(state)];
}

function hideSecrets(text: string, secrets: string[]): string {
  const rest = secrets.reduce((text, secret) => text.replaceAll(secret, HIDDEN), text);
  return rest.replace(NAMED_SECRET, `$1${HIDDEN}`).replace(EMAIL, HIDDEN);
}

/** Name, message and stack of whatever was thrown, and nothing else of it. */
export function toReportableError(thrown: unknown, secrets: string[]): Error {
  const readText = (key: string) => {
    const value = get(thrown, key);
    return typeof value === 'string' ? hideSecrets(value, secrets) : undefined;
  };
  const error = new Error(readText('message') ?? hideSecrets(String(thrown), secrets));
  return Object.assign(error, { name: readText('name') ?? error.name, stack: readText('stack') ?? error.stack });
}

export function toReportableSession(state: StoreState): object {
  // It holds where a person can be reached with a code.
  const { unlock, ...others } = state.data.session;
  const session = withoutSecrets(others);
  return isRecord(session) ? session : {};
}
