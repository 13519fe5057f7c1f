/*
 * Fixes the clock at the first and the last minute of one day and expects the same link from both,
 * so the time of day must not count.
 */
import { createHmac } from 'node:crypto';
import { getAttachmentLink } from './attachment-link';

afterEach(() => jest.useRealTimers());

test.each([new Date(2025, 0, 10, 0, 1), new Date(2025, 0, 10, 23, 59)])(
  'a link made at %s is signed for a year',
  (now) => {
    jest.useFakeTimers({ now });
    // The accented letter shows that the key is signed as UTF-8.
    const input = { access_key: 'key', blob_id: 'b1', vault_id: 'v1', vault_secret_key: 'sécret' };
    const expiration = new Date(2026, 0, 10).toISOString();
    const query = new URLSearchParams({
      access_key: 'key',
      request: btoa('{"blob_id":"b1","vault_id":"v1"}'),
      signature: `${createHmac('sha256', 'sécret').update(expiration).digest('base64url')}=`,
      expiration,
    });
    expect(getAttachmentLink('https://vault.test', input)).toBe(`https://vault.test/download/?${query.toString()}`);
  },
);
