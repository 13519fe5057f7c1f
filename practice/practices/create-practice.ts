/*
 * Builds a practice out of the test fixtures and stores it, together with an address unless the
 * caller declines one. Values are layered: the fixture's come first, then the starting
 * preferences, then what the caller passes.
 */
import type { TraitableRecord } from '#/core/records/traitable';
import { TEST_PRACTICE_ADDRESS, TEST_PROVIDER_PRACTICE } from '#/devtools/fixtures/test-practices';
import { buildTestQuestionnaire, buildTestSurvey } from '#/devtools/fixtures/test-questionnaires';
import { buildTestVerbiages } from '#/devtools/fixtures/test-verbiages';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { invalid } from '../http/refusal';

export type NewPractice = Pick<Practice, 'handle' | 'name'> &
  Partial<Pick<Practice, 'preferences' | 'verbiages' | 'details'>> & {
    /** False for a practice whose owner has yet to give one. */
    hasAddress?: boolean;
  };

/** The shortest way to a visit: no card, pharmacy or health history is asked for, and every state is served. */
const STARTING_PREFERENCES = {
  estimated_duration_in_minutes: 15,
  require_credit_card: 'never',
  require_health_record: [],
  requires_chart_confirmation: false,
  eprescribe: false,
  sip_enabled: false,
  locations_served: null,
  support_phone_number: TEST_PROVIDER_PRACTICE.phone,
};

/**
 * If a name occurs twice, the later record wins.
 */
const valuesByName = (records: TraitableRecord[]) =>
  Object.fromEntries(records.map(({ name, value }) => [name, value]));

export function createPractice(
  { data }: Platform,
  { handle, name, preferences, verbiages, details, hasAddress = true }: NewPractice,
): Practice {
  // Comes before an id is taken or an address is added, so a refused handle leaves the data as it
  // was.
  if (data.practiceByHandle(handle)) throw invalid('Handle has already been taken');

  // The practice's id is needed before the practice exists, because the address points to its
  // owner and the practice in turn stores the address's id.
  const id = data.nextID();
  const address =
    hasAddress &&
    data.addresses.add({
      ...TEST_PRACTICE_ADDRESS,
      id: data.nextID(),
      addressable_id: id,
      addressable_type: 'Practice',
    });
  // These three are taken out so that the rest can be spread into the details. Preferences and
  // verbiages are stored as plain objects of their own, and the address as a separate record.
  const {
    preferences: samplePreferences,
    verbiages: _verbiages,
    address: _address,
    ...sampleDetails
  } = TEST_PROVIDER_PRACTICE;

  // The merges are shallow: a later layer replaces a value whole, even a list or an object.
  return data.practices.add({
    id,
    handle: handle.toLowerCase(),
    name,
    owner_id: null,
    address_id: address ? address.id : null,
    preferences: { ...valuesByName(samplePreferences), ...STARTING_PREFERENCES, ...preferences },
    verbiages: { ...valuesByName(buildTestVerbiages(name, '(503) 555-0110')), ...verbiages },
    details: {
      ...sampleDetails,
      kind: 'Primary Care',
      visit_survey: buildTestSurvey(name),
      misc_questions: buildTestQuestionnaire(name),
      ...details,
    },
  });
}
