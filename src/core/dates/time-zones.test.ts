/*
 * Checks zone descriptions, the pickers' list, the question about a differing zone and the writing
 * of instants, with the clock and the device's zone held fixed.
 */
import { device } from '#/phone/device/device';
import { replaceFacility } from '#/phone/facility';
import { US_TIME_ZONES, WORLD_TIME_ZONES } from './time-zone-names';
import {
  formatInZone,
  getCurrentTimezone,
  getTZObjects,
  shouldFireTZDialogForUser,
  timezoneObjForUser,
} from './time-zones';

beforeEach(() => {
  // This is just past midnight in Boise, which is six hours behind UTC in July; some engines write
  // that hour as 24.
  jest.useFakeTimers({ now: new Date('2025-07-01T06:00:00.900Z') });
  replaceFacility(device, { getTimezone: () => 'America/Boise' });
});
afterEach(() => jest.useRealTimers());

test('a zone is described as it stands now, also at its midnight', () => {
  expect(getCurrentTimezone()).toEqual({ name: 'America/Boise', label: 'Boise (MDT)', abbr: 'MDT', offset: -360 });
  expect(timezoneObjForUser({ timezone: 'America/Phoenix' })).toMatchObject({
    label: 'Arizona Time (MST)',
    offset: -420,
  });
});

test.each([null, {}, { timezone: 'Mars/Olympus' }])("%j gets the device's zone", (user) => {
  expect(timezoneObjForUser(user).name).toBe('America/Boise');
});

test("pickers offer every listed zone, the device's and the user's", () => {
  const names = getTZObjects({ timezone: 'Europe/Oslo' }).map(({ name }) => name);
  // Unknown zones are dropped from the list, so this also shows that the engine knows each listed
  // name.
  expect(names).toEqual([...US_TIME_ZONES.keys(), 'America/Boise', 'Europe/Oslo', ...WORLD_TIME_ZONES]);
});

test.each([
  [{ timezone: 'America/New_York' }, true],
  [{ timezone: 'America/Denver' }, false],
  [{ timezone: 'America/New_York', timezone_override: 'America/New_York' }, false],
  [{}, false],
])('%j is asked about the zone: %p', (user, expected) => {
  // Offsets are compared, not names: in July Denver and Boise both stand at -360, New York at
  // -240.
  expect(shouldFireTZDialogForUser(user)).toBe(expected);
});

test.each([
  ['2025-03-09T06:59:00Z', 'America/New_York', '2025-03-09T01:59:00-05:00'],
  ['2025-03-09T07:00:00Z', 'America/New_York', '2025-03-09T03:00:00-04:00'],
  ['2025-01-01T20:00:00Z', 'Asia/Kathmandu', '2025-01-02T01:45:00+05:45'],
  ['2025-01-01T20:00:00Z', 'UTC', '2025-01-01T20:00:00+00:00'],
  ['no date', 'UTC', 'Invalid Date'],
])('%s in %s is %s', (instant, zone, expected) => {
  // The first two instants are a minute apart, yet New York's clocks go from 01:59 to 03:00 as
  // summer time begins. Kathmandu's 5:45 carries 20:00 into the next day.
  expect(formatInZone(instant, zone, 'YYYY-MM-DDTHH:mm:ssZ')).toBe(expected);
});
