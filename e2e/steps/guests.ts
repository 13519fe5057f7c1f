import type { Locator, Page } from '@playwright/test';
import type { PracticeSwitches } from '../../practice/test-switches/client';
import { expect } from '../harness/journey';
import { shownPage } from './sign-in';
import { answer, hearsSomebody, pressControl } from './video-visit';

/** Whoever joins has first to load the visit and to open the camera. */
const JOINING_MS = 60_000;

export function sideBar(page: Page): Locator {
  return page.getByTestId('sideBar');
}

export async function openSideBar(page: Page): Promise<Locator> {
  await pressControl(page, 'Attendees');
  await expect(sideBar(page).getByRole('heading', { name: 'Attendees' })).toBeVisible();
  return sideBar(page);
}

function closeButton(page: Page): Locator {
  return sideBar(page).getByRole('button', { name: 'Close' });
}

export async function closeSideBar(page: Page): Promise<void> {
  await closeButton(page).click();
  await expect(sideBar(page)).toBeHidden();
}

/** The row of somebody in the call, by the name that it shows. */
export function attendeeRow(page: Page, name: string): Locator {
  return sideBar(page).getByRole('group', { name });
}

/** From the open side bar. A target of digits gets a text message. */
export async function invite(page: Page, target: string): Promise<void> {
  const bar = sideBar(page);
  if (!(await bar.getByRole('tablist').isVisible())) await bar.getByRole('button', { name: 'Add attendee' }).click();
  const byEmail = target.includes('@');
  const field = bar.getByLabel(byEmail ? 'Email' : 'Phone');
  // A press on the tab that is shown changes to the other form too.
  if (!(await field.isVisible())) await bar.getByRole('tab', { name: byEmail ? 'Invite' : 'Call' }).click();
  if (!byEmail) await bar.getByRole('checkbox', { name: 'Send text link' }).check();
  await field.fill(target);
  const endOfClose = await closeButton(page).evaluate((button) => button.getBoundingClientRect().right);
  await bar.getByRole('button', { name: 'Send invite' }).click();
  // People go on at once, so it stands beside the way out. Seen and measured in one step, since it soon closes.
  const message = page.getByText('The invitation has been sent').filter({ visible: true });
  expect(await message.evaluate((text) => text.getBoundingClientRect().left)).toBeGreaterThan(endOfClose);
}

/** The link of the latest invitation into a visit. */
export async function readInvitation(practice: PracticeSwitches): Promise<string> {
  const invitations = (await practice.outbox()).filter(({ kind }) => kind === 'visit_invitation');
  return invitations.at(-1)?.link ?? '';
}

export async function giveName(guest: Page, firstName: string, lastName: string): Promise<void> {
  const form = shownPage(guest, 'AttendeeJoinPage');
  await form.getByLabel('First Name').fill(firstName);
  await form.getByLabel('Last Name').fill(lastName);
  await form.getByRole('button', { name: 'Join' }).click();
}

/** Counts the frames as they come, and starts a picture that the browser has paused for being out of sight. */
async function expectFrames(picture: Locator): Promise<void> {
  const countFrames = () =>
    picture.evaluate((video: HTMLVideoElement) => {
      if (video.paused) video.play().catch(() => {});
      return video.getVideoPlaybackQuality().totalVideoFrames;
    });
  const before = await countFrames();
  await expect.poll(countFrames).toBeGreaterThan(before);
}

/** Everybody gets the moving pictures of all the others, and their sound. */
export async function expectConference(...phones: Page[]): Promise<void> {
  await Promise.all(
    phones.map(async (phone) => {
      // From the beginning after each failure: somebody who reloads leaves a still picture for a moment.
      await expect(async () => {
        const pictures = await phone.getByTestId('subscriberVideo').all();
        expect(pictures).toHaveLength(phones.length - 1);
        for (const picture of pictures) await expectFrames(picture);
      }).toPass({ timeout: JOINING_MS });
      await expect(phone.getByTestId('subscriberAudio')).toHaveCount(phones.length - 1);
      await expect.poll(() => hearsSomebody(phone), { timeout: 30_000 }).toBe(true);
    }),
  );
}

export async function answerRequest(provider: Page, name: string, button: 'Allow' | 'Deny'): Promise<void> {
  await answer(provider, `${name} would like access to the visit.`, button);
}
