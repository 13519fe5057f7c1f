import { readFileSync } from 'node:fs';
import { join } from 'node:path';

/** Fails, naming them, when settings that `.env.example` doesn't comment out are missing. */
export function assertReadyToShip(env: Record<string, string | undefined>): void {
  const example = readFileSync(join(__dirname, '../../.env.example'), 'utf8');
  const missing = (example.match(/^\w+(?==)/gm) ?? []).filter((name) => !env[name]);
  if (missing.length > 0) throw new Error(`A build for shipping needs these settings: ${missing.join(', ')}`);
}
