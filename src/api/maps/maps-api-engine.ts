/*
 * Supplies the maps service's address, keys and error texts to the shared engine, and finds the
 * device's position. The position comes from the phone, not from a request, and is remembered for
 * a while.
 */
import { get } from '#/core/utils/records';
import { locate } from '#/phone/location/locate';
import type { Position } from '#/phone/location/location';
import { type AnyCall, APIEngine } from '../engine';
import { JSON_HEADERS, type RequestHeaders } from '../headers';
import { toSecureLocation } from '../route-url';

/**
 * In milliseconds, as is the limit below: a fix serves for two minutes.
 */
export const POSITION_LIFETIME = 120_000;
const POSITION_TIME_LIMIT = 5000;

/** Places, addresses and the device's position. */
export class MapsAPIEngine extends APIEngine {
  protected readonly invalidResponseText = 'Google API Error: Server returned an invalid response';
  private lastFix?: { position: Position; time: number };

  override getDefaultHeaders(): RequestHeaders {
    return { ...JSON_HEADERS, ...super.getDefaultHeaders() };
  }

  /** One of the configured keys, drawn anew for each request to spread the quota. */
  pickKey(): string {
    // `flat` lets the setting be one key or a list. An empty list yields an empty string.
    const keys = [this.getConfigValue<string | string[]>('services.googleMaps.apiKey', '')].flat();
    return keys[Math.floor(Math.random() * keys.length)] ?? '';
  }

  async getDevicePosition(): Promise<Position> {
    if (this.lastFix && Date.now() - this.lastFix.time < POSITION_LIFETIME) return this.lastFix.position;

    // If this rejects, `lastFix` stays as it was and the next call tries again.
    const position = await locate(POSITION_TIME_LIMIT);
    this.lastFix = { position, time: Date.now() };
    return position;
  }

  protected getBaseURL(): string {
    const host = this.getConfigValue('services.googleMaps.host', '');
    return toSecureLocation(host, 'HTTPS protocol required for production builds (Google API): ');
  }

  /**
   * Covers refusals sent with a success status; `pickErrors` reads the same field for failure
   * statuses, which are thrown before this check.
   */
  protected override checkBody(body: unknown, route: AnyCall): void {
    const refusal = get(body, 'error_message');
    if (refusal) route.throwError(route.response, refusal);
  }

  protected override pickErrors(body: unknown): unknown {
    return get(body, 'error_message');
  }
}
