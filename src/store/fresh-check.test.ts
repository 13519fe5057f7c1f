import { freshCheck } from './fresh-check';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const SECOND = 1000;
const HOUR = 3600 * SECOND;

test.each([
  ['an answer at once', [0], 0, 1],
  ['a question that is answered within seconds', [0], 9 * SECOND, 1],
  ['a question that is answered late', [0, 0], 11 * SECOND, 2],
  ['a phone that slept before the answer came', [2 * HOUR, 0], 0, 2],
  ['one that slept twice', [2 * HOUR, HOUR, 0], 0, 3],
  ['a network that is always slow', [50 * SECOND, 50 * SECOND], 0, 2],
])('%s', async (_case, answerTimes, pause, count) => {
  let checks = 0;
  const look = freshCheck(async () => {
    jest.setSystemTime(Date.now() + (answerTimes[checks] ?? 0));
    return ++checks;
  });
  await look();
  jest.setSystemTime(Date.now() + pause);
  expect(await look()).toBe(count);
  expect(checks).toBe(count);
});
