import { TOKEN_HEADER_NAME } from '../main/ombrix-api-engine';
import { type Method, route } from '../route';
import { configuredURL } from '../route-url';
import type { Texts } from './arguments';

/** The request as a practice's trigger defines it; its `Content-Type` header decides how the data are encoded. */
interface TriggerRequest extends Texts<'method' | 'url'> {
  data?: unknown;
}

const METHODS: Method[] = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'];

function methodOf({ method }: TriggerRequest): Method {
  const known = METHODS.find((name) => name === method?.toUpperCase());
  if (!known) throw new Error(`Unsupported request method: ${method}`);
  return known;
}

export const triggerRoutes = {
  // The receiver is not our server: it must not learn the session token, and its 401 says nothing of the session.
  sendTriggerData: route<TriggerRequest, unknown>({
    required: ['url', 'method'],
    method: methodOf,
    url: ({ url }) => configuredURL(url ?? ''),
    headers: { [TOKEN_HEADER_NAME]: undefined },
    needsAuthorization: false,
    data: ({ data }) => data,
  }),
};
