import type { API } from '#/api/api';
import { safeJSONParse } from '#/core/utils/json';
import { toQueryString } from '#/core/utils/url';
import { http } from '#/phone/network/http';
import type { ChannelAuthorization } from '#/phone/network/push-client';
import { Payload } from './payload';

const TIME_LIMIT_MS = 30_000;

export function getAuthorizationURL(api: API): string {
  const { API_LOCATION, API_VERSION } = api.ombrixAPI.getEndpointConfig();
  return `${API_LOCATION.replace(/\/+$/, '')}/api/v${API_VERSION}/pusher/auth`;
}

/** Address and token are read for each request, since the client outlives sessions and changes of environment. */
export async function authorizeChannel(api: API, socketID: string, channelName: string): Promise<ChannelAuthorization> {
  const headers = Object.entries(api.ombrixAPI.getDefaultHeaders()).flatMap(([name, value]) =>
    value === null || value === undefined ? [] : [[name, String(value)] as const],
  );
  const { status, text } = await http.request({
    method: 'POST',
    url: getAuthorizationURL(api),
    headers: { ...Object.fromEntries(headers), 'Content-Type': 'application/x-www-form-urlencoded' },
    body: toQueryString({ socket_id: socketID, channel_name: channelName }, ''),
    timeLimit: TIME_LIMIT_MS,
  });

  const answer = new Payload(safeJSONParse(text));
  const auth = answer.text('auth');
  if (status !== 200 || !auth) throw new Error(`Channel authorization failed with status ${status}`);
  return { auth, channel_data: answer.text('channel_data') };
}
