import { randomCode } from './tokens';
import type { User } from './user';

const TRIES_PER_CODE = 5;

/** Codes to type in. Only a user's latest works, once, and not after too many wrong guesses. */
export class OneTimeCodes {
  private readonly sent = new Map<User, { code: string; triesLeft: number }>();

  issue(user: User): string {
    const code = randomCode();
    this.sent.set(user, { code, triesLeft: TRIES_PER_CODE });
    return code;
  }

  redeem(user: User, code: string): boolean {
    const sent = this.sent.get(user);
    if (!sent) return false;
    sent.triesLeft -= 1;
    if (sent.code === code || sent.triesLeft === 0) this.sent.delete(user);
    return sent.code === code;
  }
}
