/*
 * Drives three pauses with fake timers and a replaced `subscribe`, whose `leave` reports the app
 * as inactive, while `ended` records whose work ran.
 */
import { replaceFacility } from '#/phone/facility';
import { appState } from './app-state';
import { pauseBriefly } from './brief-pause';

test('a pause ends with its time, or as the app leaves the front, and one that was cancelled never', () => {
  jest.useFakeTimers();
  let leave = () => {};
  replaceFacility(appState, {
    subscribe(listener) {
      leave = () => listener(false);
      return () => {};
    },
  });
  const ended: string[] = [];
  const begin = (name: string, milliseconds: number) => pauseBriefly(() => ended.push(name), milliseconds);

  begin('short', 100);
  begin('cancelled', 5000)();
  begin('long', 5000);
  jest.advanceTimersByTime(200);
  expect(ended).toEqual(['short']);
  leave();
  expect(ended).toEqual(['short', 'long']);
  // Were a timer still set, this would pass its 5000 ms and add 'cancelled' or a second 'long'.
  jest.advanceTimersByTime(10_000);
  expect(ended).toEqual(['short', 'long']);
  jest.useRealTimers();
});
