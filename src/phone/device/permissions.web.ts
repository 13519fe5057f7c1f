import { createPermissions } from './permission-requests';

/** A browser asks only when a device is opened, so it is opened and closed again. */
async function canOpen(constraints: MediaStreamConstraints): Promise<boolean> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia(constraints);
    for (const track of stream.getTracks()) track.stop();
    return true;
  } catch {
    return false;
  }
}

export const permissions = createPermissions({
  camera: () => canOpen({ video: true }),
  microphone: () => canOpen({ audio: true }),
  // The browser prompts at the first request for a position.
  location: async () => (await navigator.permissions.query({ name: 'geolocation' })).state !== 'denied',
});
