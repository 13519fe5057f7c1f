import type { Platform } from '../area';
import { DAY, dateIn, instantIn } from '../data/zoned-dates';
import { demoPractice } from '../practices/seed';
import { seededUser } from '../users/seed';
import { stageVisit } from './create-visit';

const PAST_VISITS = 25;
const DAYS_BETWEEN_VISITS = 13;
/** From today, and on the provider's clock. */
const APPOINTMENTS: [days: number, time: string][] = [
  [1, '09:00:00'],
  [1, '10:00:00'],
  [2, '14:30:00'],
  [3, '09:45:00'],
  [4, '11:15:00'],
  [5, '13:30:00'],
];
const REASONS = ['Sore throat', 'Rash on the arm', 'Cough that lingers', 'Earache', 'Question about a medication'];

/** The coming days of both providers, for whoever keeps their calendars. */
function seedAppointments(platform: Platform): void {
  const { data } = platform;
  const practice = demoPractice(platform);
  const providers = [seededUser(platform, 'provider@example.test'), seededUser(platform, 'colleague@example.test')];
  const patients = data
    .membersOf(practice)
    .filter(({ role, dob, creator_user_id }) => role === 'patient' && dob && !creator_user_id)
    .slice(-APPOINTMENTS.length);

  APPOINTMENTS.forEach(([days, time], index) => {
    const [provider, patient] = [providers[index % providers.length], patients[index]];
    if (!provider || !patient) return;
    const day = dateIn(provider.timezone, Date.now() + days * DAY);
    const offer = data.memberships.find(({ user_id }) => user_id === provider.id);
    stageVisit(
      platform,
      { practice, provider, patient },
      {
        state: 'scheduled',
        scheduled_at: new Date(instantIn(provider.timezone, day, time)).toISOString(),
        reason: REASONS[index % REASONS.length],
        visit_type_id: offer?.visit_type_id ?? null,
      },
    );
  });
}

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

  seedAppointments(platform);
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
