import { listOf } from '#/core/utils/lists';
import { get } from '#/core/utils/records';

/** What may be logged of an error. Its text may name a patient, and its route holds the call's arguments and headers. */
export function getLoggableFacts(error: unknown) {
  const cause = get(error, 'originalError') ?? error;
  return {
    type: get(cause, 'name'),
    status: get(cause, 'response.status'),
    codes: listOf(get(cause, 'error_codes')),
    route: get(cause, 'route.name'),
  };
}
