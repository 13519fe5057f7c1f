import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import { launchApp, type RunningApp } from '#/testing/launch-app';
import { goOffline, HOME, launchSignedIn, makePractice, pageOf, run, userIDOf } from '#/testing/session-setting';

const colorOf = (app: RunningApp) => app.theme.getThemeProperties().MAIN_COLOR;

test('its colour and logo come with it, stay over a sign-out and go with it', async () => {
  const plain = await makePractice({ details: { branding: null } });
  const branding = { primary_accent_color: 'AA3366ff', logo: 'https://practice.test/logo.png' };
  const { app } = await launchSignedIn({ details: { branding } });
  const branded = colorOf(app);
  expect(branded).toMatch(/aa3366|170, ?51, ?102/i);
  expect(app.theme.getThemeProperties().LOGO).toBe(branding.logo);

  await run(app, () => app.logout());
  expect(colorOf(app)).toBe(branded);
  await run(app, () => app.loadPractice(plain.handle));
  expect(colorOf(app)).not.toBe(branded);
  expect(app.theme.getThemeProperties().LOGO).toBeUndefined();
});

test('after a start without a network, the sign-in still names it', async () => {
  const outsider = (await makePractice()).people.ann;
  const { request } = { ...http };
  goOffline();
  const { app } = await launchApp({ practiceHandle: 'demo' });
  replaceFacility(http, { request });
  await run(app, () => app.login(outsider));
  expect(pageOf(app)).toBe('auth/NotBelongToPracticePage');
});

test('an app that is at home in none goes back to none when the practice of a link is declined', async () => {
  const { ann } = (await makePractice()).people;
  const other = await makePractice();
  const { app } = await launchApp();
  await run(app, () => app.handleIntentURI(`ombrix://launch?practice=${other.handle}`));
  await run(app, () => app.login(ann));
  expect(pageOf(app)).toBe('auth/NotBelongToPracticePage');
  await run(app, () => app.leavePractice());
  await run(app, () => app.login(ann));
  expect([pageOf(app), userIDOf(app)]).toEqual([HOME, ann.id]);
});

test('a failed load can be repeated, a successful one is not', async () => {
  const { handle, id } = await makePractice();
  const { app } = await launchApp();
  const getPractice = jest.spyOn(app.API.ombrixAPI, 'getPractice').mockRejectedValueOnce(new Error('offline'));
  for (let attempt = 0; attempt < 3; attempt++) await run(app, () => app.loadPractice(handle));
  expect(getPractice).toHaveBeenCalledTimes(2);
  expect(app.API.ombrixAPI.getDefaultHeader('OX-Practice-Id')).toBe(String(id));
});

test('a load that stays without an answer holds up nobody who needs the practice later', async () => {
  const { handle, id } = await makePractice();
  const { app } = await launchApp();
  jest.spyOn(app.API.ombrixAPI, 'getPractice').mockReturnValueOnce(new Promise(() => {}));
  void app.loadPractice(handle);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000);
  await run(app, () => app.loadPractice(handle));
  expect(app.API.ombrixAPI.getDefaultHeader('OX-Practice-Id')).toBe(String(id));
});
