import type { TestSwitches } from '../../practice/test-switches/client';
import type { PersonPlan } from '../../practice/test-switches/plans';

export const OWN_TERMS = 'I accept the house rules of Lakeside Skin Clinic.';

const listedUnder = (label: string, priority: number) => ({ tags: [{ label, priority, display: true }] });

/** Ann's practice, with terms of its own, and three that she may join; she lives in Oregon, which one doesn't serve. */
export async function makePracticesNearby(platform: TestSwitches, ann: PersonPlan = {}) {
  const [skin, heart, faraway] = await Promise.all([
    platform.makePractice({
      name: 'Lakeside Skin Clinic',
      preferences: listedUnder('Dermatology', 2),
      verbiages: { custom_tos: OWN_TERMS },
      details: { custom_terms: true, logo: `${platform.origin}/practice-logo.png` },
    }),
    platform.makePractice({ name: "O'Hara Heart & Lung", preferences: listedUnder('Cardiology', 3) }),
    platform.makePractice({
      name: 'Lakeside Desert Clinic',
      preferences: listedUnder('Dermatology', 2),
      details: { locations_served: { state: ['NV'] } },
    }),
  ]);
  const home = await platform.makePractice({
    preferences: { ...listedUnder('Primary Care', 1), accessible_practices: [skin.id, heart.id, faraway.id] },
    verbiages: { custom_tos: 'I accept the house rules of Maple Street Clinic.' },
    details: { custom_terms: true },
    people: { ann, doc: { role: 'physician' } },
    visitTypes: { general: {}, followUp: { name: 'Follow-up' } },
  });
  return { home, skin, heart };
}
