/*
 * Follows a physician with a practice of her own who is invited into a running call: she signs in,
 * waits until the provider lets her in, joins both people on the call and then leaves.
 */
import { expect, test } from '../harness/journey';
import { answerRequest, expectConference } from '../steps/guests';
import { shownPage, signIn } from '../steps/sign-in';
import { pressControl } from '../steps/video-visit';
import { holdCall, JOIN_REFUSED } from './call-setting';

test('elsewhere', async ({ platform, openPhone, provokes }) => {
  test.slow();
  provokes(JOIN_REFUSED);
  const { patient, provider, inviteGuest } = await holdCall(platform, openPhone);
  const { eve } = (await platform.makePractice({ people: { eve: { role: 'physician', first_name: 'Eve', last_name: 'Moss' } } })).people;
  const guest = await inviteGuest(eve.email);
  await expect(shownPage(guest, 'LoginPage')).toBeVisible();
  await signIn(guest, eve);
  await guest.waitForTimeout(4000);
  await guest.screenshot({ path: '/tmp/else1.png' });
  await expect(shownPage(guest, 'AttendeeWaitingPage')).toBeVisible();
  await answerRequest(provider, 'Eve Moss', 'Allow');
  await expectConference(patient, provider, guest);
  // `force` skips Playwright's check that nothing covers the element, and the position counts from
  // its top left corner, so the click lands near the edge and not in the middle.
  await guest.getByTestId('callControls').click({ force: true, position: { x: 5, y: 5 } });
  await guest.screenshot({ path: '/tmp/else2.png' });
  await pressControl(guest, 'End Call');
  await guest.waitForTimeout(3000);
  await guest.screenshot({ path: '/tmp/else3.png' });
  await expect(guest.getByText('Your meeting has ended')).toBeVisible();
});
