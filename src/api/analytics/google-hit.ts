/*
 * Builds the query parameters of one Google hit from a queued event, the configuration it was
 * queued with and the device facts.
 */
import type { Config } from '#/core/config/config-manager';
import { get } from '#/core/utils/records';
import { type DeviceFacts, getAppIdentity, getLocationInfo, type QueueEntry } from './analytics-record';

/** The parameters of a Measurement Protocol (version 1) hit. The referrer is that of `currentConfig`. */
export function buildGoogleHit(entry: QueueEntry, currentConfig: Config, device: DeviceFacts) {
  const { eventData: event, config } = entry;
  const app = getAppIdentity(config);
  // An event without a target or an action is sent as `UNKNOWN`, not dropped. A missing screen
  // size counts as 0, so a width of 390 alone gives `390x0`.
  return {
    v: 1,
    tid: config.services?.googleAnalytics.trackingID,
    t: 'event',
    ec: event.actionTarget ?? 'UNKNOWN',
    ea: event.action ?? 'UNKNOWN',
    el: entry.name,
    ev: 1,
    an: app.name,
    av: app.version,
    aid: app.packageID,
    ds: get(config, 'device.platform'),
    vp: [get(config, 'screen.width', 0), get(config, 'screen.height', 0)].join('x'),
    uid: get(config, 'currentUser.obfuscated_id'),
    cid: device.obfuscatedID,
    ua: device.userAgent,
    dr: getLocationInfo(currentConfig).referrer?.href,
    z: entry.timestamp,
    cd1: get(config, 'currentPractice.handle', ''),
    cd11: event.value,
  };
}
