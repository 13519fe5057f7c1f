import { TEST_PROVIDER_PRACTICE } from '#/devtools/fixtures/test-practices';
import { DEMO_HANDLE } from '../accounts';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { createPractice } from './create-practice';
import { logoURL } from './logo';

const NEIGHBOUR_HANDLE = 'riverbend';

const specialty = (label: string, priority: number) => ({ label, priority, display: true });

/** A second practice, with terms of its own, that the demo's patients can find and join. */
function seedNeighbour(platform: Platform): void {
  const name = 'Riverbend Skin Clinic';
  const { address_id } = createPractice(platform, {
    handle: NEIGHBOUR_HANDLE,
    name,
    preferences: { tags: [specialty('Dermatology', 2)] },
    verbiages: { custom_tos: `I accept the terms of ${name}, which may see my health history and pictures.` },
    details: { kind: 'Dermatology', custom_terms: true },
  });
  Object.assign(platform.data.addresses.require(address_id), { line1: '75 Ferry Street', city: 'Salem', zip: '97301' });
}

export function seedPractices(platform: Platform): void {
  const { name, branding } = TEST_PROVIDER_PRACTICE;
  const logo = logoURL(platform);
  createPractice(platform, {
    handle: DEMO_HANDLE,
    name,
    preferences: { tags: [specialty('Primary Care', 1)], accessible_practices: [NEIGHBOUR_HANDLE] },
    details: { logo, branding: { ...branding, logo } },
  });
  seedNeighbour(platform);
}

const seededPractice =
  (handle: string) =>
  ({ data }: Platform): Practice =>
    data.practices.require(data.practiceByHandle(handle)?.id);

export const demoPractice = seededPractice(DEMO_HANDLE);
export const neighbourPractice = seededPractice(NEIGHBOUR_HANDLE);
