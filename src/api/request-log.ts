/** Only these are logged: configuration and triggers add headers of their own, which may hold keys. */
const HARMLESS_HEADER = /^(accept|cache-control|content-type|ox-client-version|platform|(ox-)?practice-id)$/i;

const quote = (text: string) => `'${text.replaceAll("'", `'"'"'`)}'`;

/** Logs a request, and returns the function that logs its answer. The URL must already be free of secrets. */
export function logRequest(method: string, url: string, allHeaders: Record<string, string>) {
  const startedAt = Date.now();
  const headers = Object.entries(allHeaders).filter(([name]) => HARMLESS_HEADER.test(name));
  const options = headers.map(([name, value]) => `-H ${quote(`${name}: ${value}`)}`);
  const curl = ['curl', '-v', `-X${method}`, ...options, quote(url), '--compressed'].join(' ');
  console.log(`API REQUEST: ${url}`, { method, url, headers: Object.fromEntries(headers), curl });

  return ({ status, statusText }: { status: number; statusText?: string }) =>
    console.log(`API RESPONSE: (${Date.now() - startedAt}ms) ${url}`, { status, statusText });
}
