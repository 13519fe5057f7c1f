import { replaceFacility } from '#/phone/facility';
import { incomingLinks } from '#/phone/links/incoming-links';
import { noteFollowedLink, takeLaunchingLink } from './launching-link';

const opened = (link: string) => replaceFacility(incomingLinks, { getInitialLink: async () => link });

test.each(['ombrix://debug?environment=staging', 'ombrix://auth'])(
  'a restart does not follow the last link again, and the next start follows %s',
  async (next) => {
    opened('ombrix://debug?environment=staging');
    await noteFollowedLink();
    expect(await takeLaunchingLink()).toBeNull();
    opened(next);
    expect(await takeLaunchingLink()).toBe(next);
  },
);
