import type { Page } from '@playwright/test';
import type { TestSwitches } from '../../practice/test-switches/client';
import type { PersonPlan } from '../../practice/test-switches/plans';
import { expect, type OpenPhone } from '../harness/journey';
import { closeSideBar, invite, openSideBar, readInvitation } from '../steps/guests';
import { expectCall } from '../steps/video-visit';
import { watchDevices } from '../video-visit/devices';

/** A link's request is refused where the guest has yet to give a name or to sign in, or was turned away. */
export const JOIN_REFUSED = /status of 422/;

const PEOPLE = {
  ann: { first_name: 'Ann', last_name: 'Archer' },
  doc: { role: 'physician', first_name: 'Dana', last_name: 'Reyes' },
  bob: { first_name: 'Bob', last_name: 'Brook' },
  stranger: {},
} satisfies Record<string, PersonPlan>;

/** Ann and Dana Reyes in a call, in a practice that lets others join. */
export async function holdCall(platform: TestSwitches, openPhone: OpenPhone) {
  const practice = await platform.makePractice({
    preferences: { multiparty_visits_enabled: true },
    people: PEOPLE,
    visits: { visit: { state: 'active', patient: 'ann', provider: 'doc' } },
  });
  const { ann, doc } = practice.people;
  const inCall = practice.visits.visit;
  const patient = await openPhone(practice, { as: ann, inCall, prepare: watchDevices() });
  const provider = await openPhone(practice, { as: doc, inCall, prepare: watchDevices() });
  for (const phone of [patient, provider]) await expect(phone.getByTestId('publisherVideo')).toBeVisible();
  await expectCall(patient, provider);

  return {
    practice,
    visit: practice.visits.visit,
    patient,
    provider,
    /** Answers the phone of somebody who has followed their invitation. */
    async inviteGuest(target: string, as?: { token: string }): Promise<Page> {
      await openSideBar(provider);
      await invite(provider, target);
      await closeSideBar(provider);
      const guest = await openPhone(practice, { as, link: await readInvitation(practice), prepare: watchDevices() });
      // Two phones in a call leave a third little of the processor to start with.
      await expect(guest.getByTestId(/^sceneContainer\/Page/)).toBeVisible({ timeout: 60_000 });
      return guest;
    },
  };
}
