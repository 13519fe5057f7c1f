import { randomBytes, randomInt } from 'node:crypto';

/** Random hexadecimal digits. The first is a letter: the app turns texts of digits alone into numbers. */
export function randomHex(length: number): string {
  return `a${randomBytes(length).toString('hex')}`.slice(0, length);
}

/** In three parts, as the vault writes them. */
export function randomVaultToken(): string {
  return [randomHex(20), randomHex(40), randomHex(40)].join('.');
}

export function randomCode(): string {
  return String(randomInt(100_000, 1_000_000));
}

export function obfuscate(id: number): string {
  return `${id}-${randomHex(40)}`;
}
