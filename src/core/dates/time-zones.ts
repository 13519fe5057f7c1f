import { filterToUnique } from '#/core/utils/lists';
import { isFilled } from '#/core/utils/records';
import { toNumber } from '#/core/utils/values';
import { device } from '#/phone/device/device';
import { type DateInput, dayjs } from './dayjs';
import { MILLISECONDS_PER_MINUTE } from './durations';
import { US_TIME_ZONES, WORLD_TIME_ZONES } from './time-zone-names';

export interface TimeZone {
  /** What a user record stores: "America/Denver". */
  name: string;
  /** What people read: "Mountain Time (MST)". */
  label: string;
  abbr: string;
  /** Minutes east of UTC at present. */
  offset: number;
}

type ZoneHolder = { timezone?: string | null; timezone_override?: string | null } | null | undefined;

const UTC: TimeZone = { name: 'UTC', label: 'UTC', abbr: 'UTC', offset: 0 };

/** Month, day, year, hour, minute, second and zone, whatever an engine puts between them. */
const CLOCK_PATTERN = /(\d+)\D+(\d+)\D+(\d+)\D+(\d+)\D(\d+)\D(\d+)\s*(.*)/;

/** Making a formatter is slow; null stands for a zone the device doesn't know. */
const formatters = new Map<string, Intl.DateTimeFormat | null>();

function createFormatter(timeZone: string): Intl.DateTimeFormat | null {
  try {
    return new Intl.DateTimeFormat('en-US', {
      timeZone,
      timeZoneName: 'short',
      hour12: false,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
      second: '2-digit',
    });
  } catch {
    return null;
  }
}

/** Uses plain `format` alone, the part of `Intl` that Hermes has on both systems. */
function readClock(zoneName: string, time: number): Pick<TimeZone, 'abbr' | 'offset'> | undefined {
  if (!formatters.has(zoneName)) formatters.set(zoneName, createFormatter(zoneName));
  if (Number.isNaN(time)) return undefined;
  const match = CLOCK_PATTERN.exec(formatters.get(zoneName)?.format(time) ?? '');
  if (!match) return undefined;

  const [month = 1, day, year = 0, hour = 0, minute, second] = match.slice(1, 7).map(Number);
  // Some engines write midnight as 24:00.
  const wallClock = Date.UTC(year, month - 1, day, hour % 24, minute, second);
  const wholeSeconds = Math.floor(time / 1000) * 1000;
  return { abbr: match[7] ?? '', offset: Math.round((wallClock - wholeSeconds) / MILLISECONDS_PER_MINUTE) };
}

function findZone(name: string | null | undefined): TimeZone | undefined {
  const clock = name ? readClock(name, Date.now()) : undefined;
  if (!name || !clock) return undefined;
  const title = US_TIME_ZONES.get(name) ?? name.slice(name.lastIndexOf('/') + 1).replace(/_/g, ' ');
  return { name, label: title === clock.abbr ? title : `${title} (${clock.abbr})`, ...clock };
}

export function getCurrentTimezone(): TimeZone {
  return findZone(device.getTimezone()) ?? UTC;
}

/** What the device's zone is called at that instant: "EST" in winter, "EDT" in summer. */
export function getLocalZoneAbbreviation(instant: DateInput): string {
  const date = dayjs(instant);
  return readClock(device.getTimezone(), date.valueOf())?.abbr || date.format('[GMT]Z');
}

/** The user's zone; the device's for a user who has none, or one that the device doesn't know. */
export function timezoneObjForUser(user: ZoneHolder): TimeZone {
  return findZone(user?.timezone) ?? findZone(user?.timezone_override) ?? getCurrentTimezone();
}

/** The zones that pickers offer. The device's zone and the given user's are always among them. */
export function getTZObjects(user?: ZoneHolder): TimeZone[] {
  const names = [
    ...US_TIME_ZONES.keys(),
    getCurrentTimezone().name,
    timezoneObjForUser(user).name,
    ...WORLD_TIME_ZONES,
  ];
  return filterToUnique(names).map(findZone).filter(isFilled);
}

/** True when the device's clock differs from the account's at present, unless the user asked not to be asked. */
export function shouldFireTZDialogForUser(user: ZoneHolder): boolean {
  return !user?.timezone_override && timezoneObjForUser(user).offset !== getCurrentTimezone().offset;
}

/** Minutes east of UTC in the zone at that instant; the device's own offset for an unknown zone. */
function getZoneOffset(zoneName: string, instant: DateInput): number {
  const date = dayjs(instant);
  return readClock(zoneName, date.valueOf())?.offset ?? date.local().utcOffset();
}

/** Writes an instant as the zone's clocks show it. The tokens `Z` and `ZZ` give the zone's offset. */
export function formatInZone(instant: DateInput, zoneName: string, format: string): string {
  const offset = getZoneOffset(zoneName, instant);
  const offsetText = (offset < 0 ? '-' : '+') + dayjs.utc(Math.abs(offset) * MILLISECONDS_PER_MINUTE).format('HH:mm');
  const zonedFormat = format.replace(/\[[^\]]*\]|ZZ?/g, (token) => {
    if (token === 'Z') return `[${offsetText}]`;
    return token === 'ZZ' ? `[${offsetText.replace(':', '')}]` : token;
  });
  // Shifted in UTC, because the library's own `utcOffset` is an hour out around the device's clock changes.
  return dayjs.utc(dayjs(instant).valueOf()).add(offset, 'minute').format(zonedFormat);
}

/** Reads "-05:00", a number of hours (between -16 and 16) or a number of minutes. */
export function offsetInMinutes(offset: number | string | undefined): number {
  const [, sign, hours, minutes] = /^([+-])(\d\d):?(\d\d)$/.exec(typeof offset === 'string' ? offset : '') ?? [];
  if (sign) return (sign === '-' ? -1 : 1) * (toNumber(hours) * 60 + toNumber(minutes));
  const amount = toNumber(offset);
  return Math.abs(amount) < 16 ? amount * 60 : amount;
}
