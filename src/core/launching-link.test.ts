/*
 * Walks one link through noting, repeated starts and forgetting, with the phone's link source
 * replaced by a fixed answer.
 */
import { replaceFacility } from '#/phone/facility';
import { incomingLinks } from '#/phone/links/incoming-links';
import { forgetFollowedLink, noteFollowedLink, readLaunchingLink } from './launching-link';

const opened = (link: string) => replaceFacility(incomingLinks, { getInitialLink: async () => link });

test.each(['ombrix://debug?environment=staging', 'ombrix://auth'])(
  'no restart follows the last link again, and the next start follows %s',
  async (next) => {
    opened('ombrix://debug?environment=staging');
    await noteFollowedLink();
    // An update restarts the app once more.
    for (const _restart of ['switch', 'update']) expect(await readLaunchingLink()).toBeNull();
    // Without this, the first case would still get null, because its next link equals the stored
    // one.
    await forgetFollowedLink();
    opened(next);
    expect(await readLaunchingLink()).toBe(next);
  },
);
