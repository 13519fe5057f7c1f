import { platform } from '#/phone/device/platform';

export function logInDebugMode(message: string): void {
  if (platform.isDebugMode()) console.log(message);
}

/** Log arguments for what an event carried. That is patient data, so only a developer's build gets any. */
export function loggablePayload(payload: unknown): unknown[] {
  return platform.isDebugMode() ? [payload] : [];
}
