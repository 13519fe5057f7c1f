import type { Page } from '@playwright/test';
import type { VisitState } from '../../practice/data/visit';
import type { TestSwitches } from '../../practice/test-switches/client';
import type { PersonPlan, VisitTypePlan } from '../../practice/test-switches/plans';
import { expect, type OpenPhone } from '../harness/journey';
import { heldDevices, watchDevices } from './devices';

export const PEOPLE = {
  ann: { first_name: 'Ann', last_name: 'Archer' },
  doc: { role: 'physician', first_name: 'Dana', last_name: 'Reyes' },
  colleague: { role: 'physician', first_name: 'Omar', last_name: 'Haddad' },
} satisfies Record<string, PersonPlan>;

/** The same, and Ann's two children. */
export const FAMILY = {
  ...PEOPLE,
  lea: { guarantor: 'ann', first_name: 'Lea', last_name: 'Archer' },
  tom: { guarantor: 'ann', first_name: 'Tom', last_name: 'Archer' },
} satisfies Record<string, PersonPlan>;

/** A practice in which Ann has a visit with Dana Reyes in that state. */
export async function stageVisit(platform: TestSwitches, state: VisitState, general: VisitTypePlan = {}) {
  const practice = await platform.makePractice({
    people: PEOPLE,
    visitTypes: { general },
    visits: { visit: { state, patient: 'ann', provider: 'doc' } },
  });
  const { visit } = practice.visits;
  return {
    practice,
    visit,
    storedVisit: async () => (await practice.storedVisits())[0],
    inRoom: () =>
      platform.call<{ userID: number; hasAudio: boolean; hasVideo: boolean }[]>('GET', `/video/${visit.id}`),

    /** Opens a person's phone, which has joined the call if there is one, and waits until it listens for changes. */
    async open(openPhone: OpenPhone, person: keyof typeof PEOPLE, prepare = watchDevices()): Promise<Page> {
      const as = practice.people[person];
      const page = await openPhone(practice, { as, inCall: visit, prepare });
      await expect.poll(() => platform.countSubscribers(as.channel)).toBe(1);
      return page;
    },
  };
}

export async function expectDevicesReleased(...phones: Page[]): Promise<void> {
  for (const phone of phones) {
    await expect.poll(() => heldDevices(phone)).toEqual([]);
    await expect(phone.getByTestId('subscriberAudio')).toHaveCount(0);
  }
}
