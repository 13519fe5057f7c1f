/*
 * Turns a queued usage event into the flat record that our own sink receives, and finds the first
 * required field a record lacks. An entry carries the configuration of its own moment; the record
 * joins it with the device facts and with a location worked out from the configuration at sending.
 * The helpers for app identity and location also serve the Google hit, so a change to them reaches
 * both sinks.
 */
import type { Config } from '#/core/config/config-manager';
import { settings } from '#/core/config/settings';
import { get } from '#/core/utils/records';
import { parseURIParts, toImpersonalLink, toQueryString } from '#/core/utils/url';
import { toNumber } from '#/core/utils/values';
import type { AnalyticsEvent } from './analytics-event';

export interface QueueEntry {
  name: string;
  eventData: AnalyticsEvent;
  timestamp: number;
  /** As it stood at the time of the event. */
  config: Config;
}

/**
 * All optional, since the engine gives an empty object until it knows the device ID. A record
 * without them is still sent, as no required key is filled from them.
 */
export interface DeviceFacts {
  obfuscatedID?: string;
  systemName?: string;
  systemVersion?: string;
  userAgent?: string;
  model?: string;
}

/**
 * The order decides which key a warning names, as only the first missing one is reported. Fields
 * that may rightly be undefined, such as `referrer_initial` without a launching link, must stay
 * out, or their records would be dropped.
 */
const REQUIRED_KEYS = [
  'event',
  'environment',
  'device_mobile',
  'practice_handle',
  'practice_id',
  'app_name',
  'app_package_id',
  'app_version',
  'build_time',
  'build_built_by',
  'build_deployment_config',
  'build_deployment_platform',
  'build_deployment_target',
  'build_deployment_target_version',
  'build_version',
  'timestamp',
] as const;

/**
 * A missing version becomes null, not undefined, so that the record still passes the check for
 * required keys.
 */
export function getAppIdentity(config: Config) {
  return {
    name: get(config, 'app.name', 'ombrix'),
    packageID: get(config, 'app.packageID', settings.packageID),
    version: get(config, 'app.version') ?? null,
  };
}

export function getLocationInfo(config: Config) {
  const endpoint = get(config, 'ombrix.apiEndpoint', '');
  const { origin, hostname, params } = parseURIParts(endpoint.includes('://') ? endpoint : `https://${endpoint}`);
  // Empty parts are left out: `visit` and `After` give `visit/After`, and a page alone gets no
  // leading slash.
  const route = [get(config, 'navigation.flow', ''), get(config, 'navigation.page', '')].filter(Boolean).join('/');
  const link = get(config, 'app.intentURI', '');
  return {
    location: { href: `${origin}/r/${route}${toQueryString(params)}`, hostname },
    referrer: link ? { href: toImpersonalLink(link), hostname: parseURIParts(link).hostname } : undefined,
  };
}

/** The location is that of `currentConfig`, the time of sending; all else tells of the time of the event. */
export function buildAnalyticsRecord(entry: QueueEntry, currentConfig: Config, device: DeviceFacts) {
  const { eventData: event, config } = entry;
  // The launching link is read from the configuration at sending too. The page the event itself
  // names goes into `navigation_page`.
  const { location, referrer } = getLocationInfo(currentConfig);
  const app = getAppIdentity(config);
  // Null keeps the key present, where undefined would make `findMissingKey` report a required one.
  // `??` lets 0 and false through.
  const valueOrNull = (path: string) => get(config, path) ?? null;
  const extraData = (index: number) => String(event.extraData?.[index] ?? '');

  // Without a launching link, `referrer_referrer` and `referrer_domain` fall back to the page's
  // own address, while the two `initial` fields stay undefined. The screen ratio is sent in
  // thousandths, 2.625 as 2625. An event value of 0 is kept as the text `0`; a missing one becomes
  // null.
  return {
    event: entry.name,
    environment: config.environment,
    current_url: location.href,
    referrer_referrer: (referrer ?? location).href,
    referrer_domain: (referrer ?? location).hostname,
    referrer_initial: referrer?.href,
    referrer_initial_domain: referrer?.hostname,
    device_name: device.systemName,
    device_mobile: get(config, 'device.platform') !== 'browser',
    device_obfuscated_id: device.obfuscatedID,
    device_os: get(config, 'device.platform'),
    device_model: device.model,
    device_version: device.systemVersion,
    screen_width: toNumber(get(config, 'screen.width'), 0),
    screen_height: toNumber(get(config, 'screen.height'), 0),
    screen_ratio: Math.round(1000 * toNumber(get(config, 'screen.ratio'), 1)),
    practice_handle: valueOrNull('currentPractice.handle'),
    practice_id: valueOrNull('currentPractice.id'),
    user_age: Math.floor(toNumber(get(config, 'currentUser.age'), 0)),
    user_gender: valueOrNull('currentUser.gender'),
    user_obfuscated_id: valueOrNull('currentUser.obfuscated_id'),
    user_master_obfuscated_id: valueOrNull('currentUser.obfuscated_id'),
    user_role: get(config, 'currentUser.role'),
    details_area: event.area ?? null,
    details_action: event.action ?? null,
    details_actionTarget: event.actionTarget ?? null,
    details_targetType: event.targetType ?? null,
    details_targetName: event.targetName ?? null,
    details_value: String(event.value ?? '') || null,
    app_name: app.name,
    app_package_id: app.packageID,
    app_version: app.version,
    build_time: config.build.buildTime,
    build_built_by: config.build.builtBy,
    build_deployment_config: config.build.deploymentConfig,
    build_deployment_platform: config.build.deploymentPlatform,
    build_deployment_target: config.build.deploymentTarget,
    build_deployment_target_version: config.build.deploymentTargetVersion,
    build_version: config.build.version,
    build_tag: config.build.tag,
    build_hash: config.build.hash,
    navigation_flow: event.flow ?? null,
    navigation_page: event.page ?? null,
    timestamp: String(entry.timestamp),
    session: valueOrNull('session'),
    extra_data1: extraData(0),
    extra_data2: extraData(1),
    extra_data3: extraData(2),
    extra_data4: extraData(3),
  };
}

export type AnalyticsRecord = ReturnType<typeof buildAnalyticsRecord>;

/** Null counts as present: events before a practice is chosen are wanted too. */
export function findMissingKey(record: AnalyticsRecord): string | undefined {
  return REQUIRED_KEYS.find((key) => record[key] === undefined);
}
