import { settings } from '#/core/config/settings';
import { randomSource } from '#/phone/device/random';

const PASSWORD_LENGTH = 10;
/** From here on, a byte would make the lower digits likelier. */
const UNEVEN_BYTES = 250;

/** Ten digits that nobody is shown: the patient chooses a password of their own. */
export function makeInitialPassword(): string {
  let digits = '';
  while (digits.length < PASSWORD_LENGTH) {
    for (const byte of randomSource.getBytes(2 * PASSWORD_LENGTH)) if (byte < UNEVEN_BYTES) digits += byte % 10;
  }
  return digits.slice(0, PASSWORD_LENGTH);
}

/** Stands in for the address of a patient who has none. */
export function makePlaceholderEmail(): string {
  return `noemail-${Math.trunc(Date.now() / 1000)}@${settings.noEmailDomain}`;
}
