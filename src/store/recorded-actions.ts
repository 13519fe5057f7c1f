import { isPromise } from '#/core/utils/promises';
import { isRecord } from '#/core/utils/records';
import type { Action } from './toolkit/template-types';

export const MAX_RECORDED_ACTIONS = 1000;

/** Matches the names of actions and of fields whose values must not be recorded. */
const SECRET =
  /password|token|secret|access_key|authdata|notification_?channel|paymentinfo|policy_number|identification_number/i;

/** A copy without secrets, and without what can't be saved as text: loads under way and circles. */
export function withoutSecrets(value: unknown, ancestors: object[] = []): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (isPromise(value) || ancestors.includes(value)) return undefined;
  if (Array.isArray(value)) {
    const path = [...ancestors, value];
    return value.map((item) => withoutSecrets(item, path));
  }
  if (!isRecord(value)) return value;

  const copy: Record<string, unknown> = {};
  ancestors.push(value);
  for (const key of Object.keys(value)) {
    if (!SECRET.test(key)) copy[key] = withoutSecrets(value[key], ancestors);
  }
  ancestors.pop();
  return copy;
}

/** Appends an action to the list, which is saved with the developer session and so must hold no credentials. */
export function recordAction(recorded: Action[], action: Action): void {
  if (SECRET.test(action.type)) return;
  recorded.push({ ...action, payload: withoutSecrets(action.payload, []) });
  while (recorded.length > MAX_RECORDED_ACTIONS) recorded.shift();
}
