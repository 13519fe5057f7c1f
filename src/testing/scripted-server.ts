import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';

export interface SentRequest {
  /** Method and path: "PUT /api/v2/users/7". */
  line: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  /** Parsed when it is JSON. */
  body: unknown;
}

export class Refusal {
  constructor(
    readonly status: number,
    readonly body: object = {},
  ) {}
}

/**
 * Stands in for a server where a test needs answers that the practice platform doesn't give. Takes the JSON answer or
 * the `Refusal` for each request line, refuses any other request, and gives the list that the requests go into.
 */
export function scriptServer(answers: Record<string, object>): SentRequest[] {
  const sent: SentRequest[] = [];
  replaceFacility(platform, { isDebugMode: () => false });
  replaceFacility(http, {
    async request({ method, url, headers, body }) {
      const [address = '', query] = url.split('?');
      const line = `${method} ${address.replace('https://practice.test', '')}`;
      const isJSON = typeof body === 'string' && /^[[{]/.test(body);
      const pairs = query?.split('&').map((pair) => pair.split('=').map(decodeURIComponent)) ?? [];
      sent.push({ line, query: Object.fromEntries(pairs), headers, body: isJSON ? JSON.parse(body) : body });

      const answer = answers[line] ?? new Refusal(500, { error: `No answer for ${line}` });
      const { status, body: content } = answer instanceof Refusal ? answer : { status: 200, body: answer };
      return { status, headers: { 'content-type': 'application/json' }, text: JSON.stringify(content) };
    },
  });
  return sent;
}
