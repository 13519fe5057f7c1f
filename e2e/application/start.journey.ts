import { expect, test } from '../harness/journey';

test('a sign-in link leaves no token in the address, and its session outlasts a reload', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const { ann } = practice.people;
  const listeners = () => platform.countSubscribers(ann.channel);

  const page = await openPhone(practice, { link: `ombrix://auth?secureAuthenticationToken=${ann.token}` });
  await expect.poll(listeners).toBe(1);
  expect(page.url()).toBe(`${platform.origin}/`);

  await page.goto('about:blank');
  await expect.poll(listeners).toBe(0);
  await page.goto('/');
  await expect.poll(listeners).toBe(1);
});

test('an uncaught error is reported without token, address or console lines', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await expect(page.getByTestId('ombrixApp')).toBeVisible();

  provokes(/on purpose/);
  await page.evaluate((token) => {
    history.replaceState(history.state, '', '/?private-address');
    console.log('private line');
    void Promise.reject(new Error(`on purpose: ${token}`));
  }, ann.token);

  await expect.poll(() => practice.errorReports()).toHaveLength(1);
  const report = JSON.stringify(await practice.errorReports());
  expect(report).toContain('on purpose: [hidden]');
  expect(report).not.toMatch(/private.(line|address)/);
});
