/*
 * Fills a fresh platform with two practices: the demo practice, which uses most features, and a
 * neighbour that it lists as accessible. Both go through createPractice, so what is set here
 * overrides the defaults there. The getters at the end find the two again by handle for other code
 * that needs them after seeding.
 */
import { TEST_PROVIDER_PRACTICE } from '#/devtools/fixtures/test-practices';
import { DEMO_HANDLE } from '../accounts';
import type { Platform } from '../area';
import { DEMO_CHART_QUESTIONS, DEMO_TRIGGERS } from '../charts/demo-chart';
import type { Practice } from '../data/practice';
import { RECOMMENDED_PHARMACY } from '../pharmacies/directory';
import { createPractice } from './create-practice';
import { logoURL } from './logo';

/**
 * The demo practice's preferences, the neighbour itself and its getter must all use the same
 * handle, or patients wouldn't find it.
 */
const NEIGHBOUR_HANDLE = 'riverbend';

/** What the demo practice's patients tell before their first visit. */
const HEALTH_HISTORY = ['allergies', 'medications', 'conditions', 'procedures', 'family_history', 'questions'];

const specialty = (label: string, priority: number) => ({ label, priority, display: true });

/** A second practice, with terms of its own, that the demo's patients can find and join. */
function seedNeighbour(platform: Platform): void {
  const name = 'Riverbend Skin Clinic';
  const { address_id } = createPractice(platform, {
    handle: NEIGHBOUR_HANDLE,
    name,
    preferences: {
      tags: [specialty('Dermatology', 2)],
      accept_supported_insurance: true,
      require_validated_insurance: true,
    },
    verbiages: { custom_tos: `I accept the terms of ${name}, which may see my health history and pictures.` },
    details: { kind: 'Dermatology', custom_terms: true },
  });
  // createPractice copies the same fixture address for every practice. This gives the neighbour a
  // place of its own, and fields not named here keep the fixture's values.
  Object.assign(platform.data.addresses.require(address_id), { line1: '75 Ferry Street', city: 'Salem', zip: '97301' });
}

export function seedPractices(platform: Platform): void {
  const { name, branding } = TEST_PROVIDER_PRACTICE;
  // Needs the origin, which the platform sets before it seeds its areas. Without an image file it
  // is null in both places below.
  const logo = logoURL(platform);
  // Health history, credit card and e-prescribing are set here because the starting preferences
  // turn them off.
  createPractice(platform, {
    handle: DEMO_HANDLE,
    name,
    preferences: {
      tags: [specialty('Primary Care', 1)],
      accessible_practices: [NEIGHBOUR_HANDLE],
      multiparty_visits_enabled: true,
      quickvisits_enabled: true,
      require_health_record: HEALTH_HISTORY,
      require_credit_card: 'as-required',
      eprescribe: true,
      default_pharmacy: RECOMMENDED_PHARMACY.id,
      triggers: DEMO_TRIGGERS,
      accept_supported_insurance: true,
      accept_manual_insurance: true,
      validate_insurance: true,
    },
    details: {
      logo,
      branding: { ...branding, logo },
      payment_account_processor: 'stripe',
      chart_questions: DEMO_CHART_QUESTIONS,
      allow_scheduling_provider_search: true,
      allow_availability_provider_search: true,
    },
  });
  seedNeighbour(platform);
}

/**
 * Looks the practice up at each call instead of keeping it, because every platform has data of its
 * own. Call the result only after seedPractices has run on that platform.
 */
const seededPractice =
  (handle: string) =>
  ({ data }: Platform): Practice =>
    data.practices.require(data.practiceByHandle(handle)?.id);

export const demoPractice = seededPractice(DEMO_HANDLE);
export const neighbourPractice = seededPractice(NEIGHBOUR_HANDLE);
