import { request } from 'node:http';

export interface JSONAnswer<Body> {
  status: number;
  headers: Record<string, string | string[] | undefined>;
  body: Body;
}

/** One JSON exchange over Node's own client: the app's test environment replaces `fetch`. */
export function requestJSON<Body>(
  method: string,
  url: string,
  body?: object,
  headers: Record<string, string> = {},
): Promise<JSONAnswer<Body>> {
  return new Promise((resolve, reject) => {
    const text = body && JSON.stringify(body);
    // Node sends the body of a DELETE only when told its length.
    const length = text ? { 'content-length': Buffer.byteLength(text) } : {};
    const options = { method, agent: false, headers: { 'content-type': 'application/json', ...length, ...headers } };
    const sent = request(url, options, (answer) => {
      const chunks: Buffer[] = [];
      answer.on('data', (chunk: Buffer) => chunks.push(chunk));
      answer.on('error', reject);
      answer.on('end', () => {
        try {
          resolve({
            status: answer.statusCode ?? 0,
            headers: answer.headers,
            body: JSON.parse(Buffer.concat(chunks).toString()),
          });
        } catch {
          reject(new Error(`${method} ${url} answered ${answer.statusCode} without JSON.`));
        }
      });
    });
    sent.on('error', reject);
    sent.end(text);
  });
}
