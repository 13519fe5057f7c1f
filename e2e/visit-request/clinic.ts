import { expect, type Page } from '@playwright/test';
import type { PracticeSwitches, TestSwitches } from '../../practice/test-switches/client';
import { PICTURE, pickFromLibrary } from '../steps/pictures';
import { REASON_QUESTION } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';

export const RASH = 'A rash, 100% <new> & “itchy”';

/** Ann and her child, two providers, and two visit types of which Doc offers only the first. */
export function makeClinic(platform: TestSwitches, preferences: Record<string, unknown> = {}) {
  return platform.makePractice({
    preferences,
    people: { ann: {}, kid: { guarantor: 'ann' }, doc: { role: 'physician' }, lee: { role: 'physician' } },
    visitTypes: {
      skin: {
        name: 'Skin Concern',
        description: 'Rashes, bites and moles.',
        settings: { billing_default_price_cents: 5900 },
        questions: [
          { name: 'note', kind: 'message', value: 'A picture helps.' },
          { name: 'itching', label: 'Does it itch?', kind: 'boolean' },
          { name: 'since', label: 'Since when?', kind: 'date', format: 'DD.MM.YYYY' },
          { name: 'treated', label: 'Last treated on', kind: 'date', required: false },
        ],
      },
      followUp: { name: 'Follow-up', providers: ['lee'], settings: { billing_default_price_cents: 2900 } },
    },
  });
}

export async function describeRash(page: Page): Promise<void> {
  const details = shownPage(page, 'VisitDetailsPage');
  await details.getByLabel(REASON_QUESTION).fill(RASH);
  await details.getByRole('radio', { name: 'Yes' }).click();
  await details.getByLabel('Since when?').fill('03/04/2021');
}

/** What the vault holds after `describeRash`. */
export const RASH_ANSWERS = {
  reason: { name: 'reason', label: REASON_QUESTION, response: RASH },
  description: [
    { name: 'itching', label: 'Does it itch?', response: { response: 'Yes' } },
    { name: 'since', label: 'Since when?', response: { response: '04.03.2021' } },
    { name: 'treated', label: 'Last treated on', response: { response: '' } },
  ],
};

export async function attachPicture(page: Page): Promise<void> {
  await shownPage(page, 'VisitDetailsPage').getByRole('button', { name: 'Add attachment' }).click();
  await pickFromLibrary(page, 'arm.png');
}

/** Waits until the practice has one visit that isn't canceled, in that state. */
export async function theOnlyVisit(practice: PracticeSwitches, state: string) {
  const living = async () => (await practice.storedVisits()).filter((visit) => visit.state !== 'canceled');
  await expect.poll(async () => (await living()).map((visit) => visit.state)).toEqual([state]);
  const [visit] = await living();
  if (!visit) throw new Error('The visit is gone');
  return visit;
}

/** Reads from a person's vault as that person. */
export function readVault(platform: TestSwitches, owner: { vaultID: string; vaultAccessToken: string }, path: string) {
  const headers = { authorization: `Basic ${Buffer.from(owner.vaultAccessToken).toString('base64')}` };
  return fetch(`${platform.origin}/vault/v1/vaults/${owner.vaultID}/${path}`, { headers });
}

export async function expectPictureInVault(
  platform: TestSwitches,
  owner: Parameters<typeof readVault>[1],
  visit: { attachments: { blob_id: string }[] },
): Promise<void> {
  expect(visit.attachments).toHaveLength(1);
  const answer = await readVault(platform, owner, `blobs/${visit.attachments[0]?.blob_id}`);
  expect(Buffer.from(await answer.arrayBuffer())).toEqual(PICTURE);
}
