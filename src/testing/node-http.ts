import { randomUUID } from 'node:crypto';
import { mkdtempSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { request as send } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import type { Files } from '#/phone/files/file-types';
import type { FormPart, HTTP, HTTPRequest } from '#/phone/network/http-types';
import { TEST_DOMAIN } from '#/phone/network/local-origin';

/** Reads a `file://` address or a base64 data URI. */
export async function readLocalFile(uri: string): Promise<Buffer> {
  if (uri.startsWith('data:')) return Buffer.from(uri.slice(uri.indexOf(',') + 1), 'base64');
  return readFile(uri.replace('file://', ''));
}

async function encodeForm(parts: FormPart[], boundary: string): Promise<Buffer> {
  const chunks: (string | Buffer)[] = [];
  for (const { name, value } of parts) {
    chunks.push(`--${boundary}\r\nContent-Disposition: form-data; name="${name}"`);
    if (typeof value === 'string') chunks.push(`\r\n\r\n${value}\r\n`);
    else
      chunks.push(
        `; filename="${value.name}"\r\nContent-Type: ${value.type}\r\n\r\n`,
        await readLocalFile(value.uri),
        '\r\n',
      );
  }
  return Buffer.concat([...chunks, `--${boundary}--\r\n`].map((chunk) => Buffer.from(chunk)));
}

/** The phone's HTTP client and downloads on Node's sockets, with a cookie jar. Reaches only the given origin. */
export function createNodeHTTP(origin: string): { http: HTTP; files: Pick<Files, 'downloadToCache'> } {
  const cookies = new Map<string, string>();
  let cacheFolder: string | undefined;

  async function exchange({ method, url, headers, body, timeLimit, withoutCookies }: HTTPRequest) {
    if (!TEST_DOMAIN.test(url)) throw new Error('Tests reach only addresses under .test');
    const boundary = randomUUID();
    const content = Array.isArray(body) ? await encodeForm(body, boundary) : Buffer.from(body ?? '');
    const allHeaders = {
      ...headers,
      ...(Array.isArray(body) && { 'Content-Type': `multipart/form-data; boundary=${boundary}` }),
      ...(cookies.size > 0 && !withoutCookies && { Cookie: [...cookies.values()].join('; ') }),
      'Content-Length': content.length,
    };

    return new Promise<{ status: number; headers: Record<string, string>; bytes: Buffer }>((resolve, reject) => {
      const options = { method, headers: allHeaders, timeout: timeLimit, agent: false };
      const request = send(url.replace(TEST_DOMAIN, origin), options, (response) => {
        for (const cookie of (!withoutCookies && response.headers['set-cookie']) || []) {
          const [pair = ''] = cookie.split(';');
          cookies.set(pair.slice(0, pair.indexOf('=')), pair);
        }
        const entries = Object.entries(response.headers).map(([name, value]) => [name, [value].flat().join('; ')]);
        const facts = { status: response.statusCode ?? 0, headers: Object.fromEntries(entries) };
        buffer(response).then((bytes) => resolve({ ...facts, bytes }), reject);
      });
      request.on('timeout', () => request.destroy(new Error('Network request timed out')));
      request.on('error', reject).end(content);
    });
  }

  return {
    http: {
      async request(request) {
        const { bytes, ...facts } = await exchange(request);
        return { ...facts, text: bytes.toString() };
      },
      clearAllCookies: async () => cookies.clear(),
    },
    files: {
      async downloadToCache(request) {
        const { bytes, ...facts } = await exchange({ ...request, method: 'GET' });
        if (facts.status > 299) return { ...facts, text: bytes.toString() };
        cacheFolder ??= mkdtempSync(join(tmpdir(), 'ombrix-cache-'));
        const path = join(cacheFolder, request.fileName);
        await writeFile(path, bytes);
        return { ...facts, text: '', path };
      },
    },
  };
}
