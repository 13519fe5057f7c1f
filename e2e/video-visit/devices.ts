import type { Page } from '@playwright/test';

interface DeviceWatch {
  tracks: MediaStreamTrack[];
  links: RTCPeerConnection[];
  wakeLocks: number;
  trouble?: DeviceTrouble;
}

/** The person has refused access, or another program holds the camera. */
type DeviceTrouble = 'refused' | 'busy camera';

declare global {
  interface Window {
    deviceWatch: DeviceWatch;
  }
}

/** For `prepare`: notes every camera, microphone, link to a peer and wake lock that the app takes. */
export function watchDevices(initialTrouble?: DeviceTrouble) {
  return (page: Page) =>
    page.addInitScript((trouble) => {
      const watch: DeviceWatch = { tracks: [], links: [], wakeLocks: 0, trouble };
      window.deviceWatch = watch;

      const getUserMedia = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
      navigator.mediaDevices.getUserMedia = async (constraints) => {
        if (watch.trouble === 'refused') throw new DOMException('Permission denied', 'NotAllowedError');
        if (watch.trouble && constraints?.video)
          throw new DOMException('Could not start video source', 'NotReadableError');
        const media = await getUserMedia(constraints);
        watch.tracks.push(...media.getTracks());
        return media;
      };

      window.RTCPeerConnection = class extends RTCPeerConnection {
        constructor() {
          super();
          watch.links.push(this);
        }
      };

      // A browser without a screen grants no real one.
      const request = async () => {
        watch.wakeLocks++;
        return { release: async () => watch.wakeLocks-- };
      };
      Object.defineProperty(navigator, 'wakeLock', { value: { request } });
    }, initialTrouble);
}

/** Without a trouble, everything works from now on. */
export async function setDeviceTrouble(page: Page, trouble?: DeviceTrouble): Promise<void> {
  await page.evaluate((value) => {
    window.deviceWatch.trouble = value;
  }, trouble);
}

/** How many pictures of others have reached the device, shown or not. */
export function framesReceived(page: Page): Promise<number> {
  return page.evaluate(async () => {
    let frames = 0;
    for (const link of window.deviceWatch.links) {
      (await link.getStats()).forEach((entry) => {
        if (entry.type === 'inbound-rtp') frames += entry.framesReceived ?? 0;
      });
    }
    return frames;
  });
}

/** What the app holds now: "audio", "video" and "wake lock". */
export function heldDevices(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const { tracks, wakeLocks } = window.deviceWatch;
    const kinds = tracks.filter(({ readyState }) => readyState === 'live').map(({ kind }) => kind);
    return [...kinds.sort(), ...Array.from({ length: wakeLocks }, () => 'wake lock')];
  });
}
