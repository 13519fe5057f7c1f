import type { Platform } from '../area';
import { DAY, dateIn, instantIn } from '../data/zoned-dates';
import { demoPractice } from '../practices/seed';
import { seededUser } from '../users/seed';
import { stageVisit } from './create-visit';

const PAST_VISITS = 25;
const DAYS_BETWEEN_VISITS = 13;
const REASONS = ['Sore throat', 'Rash on the arm', 'Cough that lingers', 'Earache', 'Question about a medication'];

export function seedVisits(platform: Platform): void {
  const { data } = platform;
  const practice = demoPractice(platform);
  const provider = seededUser(platform, 'provider@example.test');
  const guarantor = seededUser(platform, 'family@example.test');
  const family = [guarantor, ...data.dependentsOf(guarantor)];
  const visitTypeIDs = data.visitTypes.filter(({ practice_id }) => practice_id === practice.id).map(({ id }) => id);
  const midMorningIn = (days: number) =>
    instantIn(provider.timezone, dateIn(provider.timezone, Date.now() + days * DAY), '10:30:00');

  for (let age = PAST_VISITS; age > 0; age--) {
    stageVisit(
      platform,
      { practice, provider, patient: family[age % family.length] ?? guarantor },
      {
        state: 'completed',
        at: midMorningIn(-age * DAYS_BETWEEN_VISITS),
        reason: REASONS[age % REASONS.length],
        visit_type_id: visitTypeIDs[age % 2] ?? null,
      },
    );
  }

  stageVisit(
    platform,
    { practice, provider, patient: guarantor },
    {
      state: 'scheduled',
      scheduled_at: new Date(midMorningIn(2)).toISOString(),
      reason: 'Check on the new medication',
      visit_type_id: visitTypeIDs.at(-1) ?? null,
    },
  );
}
