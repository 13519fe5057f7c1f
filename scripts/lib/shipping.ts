import { readFileSync } from 'node:fs';
import { join } from 'node:path';

type Settings = Record<string, string | undefined>;

/** Fails, naming them, when some of these settings are missing. */
export function assertSet(names: string[], env: Settings): void {
  const missing = names.filter((name) => !env[name]);
  if (missing.length > 0) throw new Error(`A build for shipping needs these settings: ${missing.join(', ')}`);
}

/** Needs every setting that `.env.example` doesn't comment out. */
export function assertReadyToShip(env: Settings): void {
  const example = readFileSync(join(__dirname, '../../.env.example'), 'utf8');
  assertSet(example.match(/^\w+(?==)/gm) ?? [], env);
}
