import { TEST_PROVIDER_PRACTICE } from '#/devtools/fixtures/test-practices';
import { DEMO_HANDLE } from '../accounts';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { createPractice } from './create-practice';
import { logoURL } from './logo';

export function seedPractices(platform: Platform): void {
  const { name, branding } = TEST_PROVIDER_PRACTICE;
  const logo = logoURL(platform);
  createPractice(platform, { handle: DEMO_HANDLE, name, details: { logo, branding: { ...branding, logo } } });
}

export function demoPractice({ data }: Platform): Practice {
  return data.practices.require(data.practiceByHandle(DEMO_HANDLE)?.id);
}
