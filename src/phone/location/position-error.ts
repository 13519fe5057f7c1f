/** The codes of the W3C Geolocation API. */
export const POSITION_ERROR = { permissionDenied: 1, unavailable: 2, timeout: 3 } as const;

export function positionError(code: number, message: string): Error {
  return Object.assign(new Error(message), { code });
}
