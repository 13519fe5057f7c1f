import { expect, type Locator, type Page } from '@playwright/test';
import { shownPage } from './sign-in';

/** Longer than the pause between two beeps of the test microphone. */
const LISTENING_MS = 1500;
const AUDIBLE_LEVEL = 0.01;

export function videoPage(page: Page): Locator {
  return shownPage(page, 'VideoChatPage');
}

/** Alert or not, the dialog on top that holds this text. */
export function dialog(page: Page, text: string | RegExp): Locator {
  return page.getByRole('dialog').or(page.getByRole('alertdialog')).filter({ hasText: text });
}

export async function answer(page: Page, question: string | RegExp, button: string): Promise<void> {
  await dialog(page, question).getByRole('button', { name: button, exact: true }).click();
}

export async function pressControl(page: Page, name: string): Promise<void> {
  await videoPage(page).getByRole('button', { name, exact: true }).click();
}

export async function joinCall(patient: Page): Promise<void> {
  await answer(patient, 'Ready to Join', 'Join Now!');
}

export async function endCall(page: Page): Promise<void> {
  await pressControl(page, 'End Call');
  await answer(page, 'end your visit?', 'Yes');
}

/** Waits until the picture has shown two different frames. */
export async function expectMovingPicture(picture: Locator): Promise<void> {
  await expect(picture).toBeVisible();
  const frames = new Set<string>();
  const countFrames = async () => {
    const frame = await picture.evaluate((video: HTMLVideoElement) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 64, height: 48 });
      canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height);
      return video.videoWidth > 0 && canvas.toDataURL();
    });
    if (frame) frames.add(frame);
    return frames.size;
  };
  await expect.poll(countFrames, { intervals: [200], timeout: 30_000 }).toBeGreaterThan(2);
}

/** Whether any sound of somebody else comes out of the phone. */
export function hearsSomebody(page: Page): Promise<boolean> {
  return page.getByTestId('subscriberAudio').evaluateAll(
    async (speakers: HTMLAudioElement[], [duration = 0, audible = 0]) => {
      const context = new AudioContext();
      const analyser = context.createAnalyser();
      for (const { srcObject, muted, paused } of speakers) {
        if (srcObject instanceof MediaStream && !muted && !paused)
          context.createMediaStreamSource(srcObject).connect(analyser);
      }
      const samples = new Float32Array(analyser.fftSize);
      const isAudible = () => samples.some((sample) => Math.abs(sample) > audible);
      for (const end = Date.now() + duration; Date.now() < end && !isAudible(); ) {
        await new Promise((resolve) => setTimeout(resolve, 20));
        analyser.getFloatTimeDomainData(samples);
      }
      await context.close();
      return isAudible();
    },
    [LISTENING_MS, AUDIBLE_LEVEL],
  );
}

/** Each of the phones shows the other's moving picture and plays the other's sound. */
export async function expectCall(...phones: Page[]): Promise<void> {
  await Promise.all(
    phones.map(async (phone) => {
      const picture = phone.getByTestId('subscriberVideo');
      // Another device of the same person leaves the room only once it has heard of the call.
      await expect(picture).toHaveCount(1);
      await expectMovingPicture(picture);
      await expect.poll(() => hearsSomebody(phone), { timeout: 30_000 }).toBe(true);
    }),
  );
}
