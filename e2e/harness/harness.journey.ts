/*
 * Tests the harness itself: trouble must be noticed while a journey runs, and a wide window must
 * still give the app a phone's size.
 */
import { expect, test } from './journey';

test('a console error, an unhandled rejection and a request to another origin are each noticed', async ({
  platform,
  openPhone,
  trouble,
}) => {
  const page = await openPhone(await platform.makePractice());
  // Answered within the browser, so no real request goes out, yet the request event still fires.
  await page.route('https://elsewhere.example/', (route) => route.fulfill({ status: 204 }));

  await page.evaluate(async () => {
    console.error('on purpose');
    void Promise.reject(new Error('on purpose'));
    await fetch('https://elsewhere.example/', { mode: 'no-cors' });
  });

  for (const kind of [/^console error: on purpose/, /^(uncaught|error report): .*on purpose/, /another origin/]) {
    await expect.poll(() => trouble.seen).toContainEqual(expect.stringMatching(kind));
  }
  // The fixture compares only after the journey's body has ended, so naming the patterns this late
  // still keeps this journey from failing.
  trouble.provoked.push(/on purpose|elsewhere\.example/);
});

test('a desktop browser shows the app in a phone-sized frame', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice(), { viewport: { width: 1440, height: 1000 } });
  const app = page.frameLocator('iframe.phone').locator('#root > *').first();

  await expect(app).toBeVisible();
  expect(await app.evaluate(() => [innerWidth, innerHeight])).toEqual([390, 844]);
});
