import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST, loseAnswer } from '../steps/faults';
import { openMenu } from '../steps/navigation';
import { waitingRoom } from '../steps/waiting-room';

test('the on-call switch shows what the server holds, on each device and also after a failure', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  const tablet = await openPhone(practice, { as: practice.people.doc });
  const switchOn = (device: Page) => device.getByRole('switch', { name: 'On Call' });
  const onCall = switchOn(page);
  const isOnCall = async () => Boolean((await practice.storedUsers())[0]?.available_last_confirmed_at);

  await expect(waitingRoom(page)).toBeVisible();
  await openMenu(page);
  await openMenu(tablet);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(2);
  await expect(onCall).toBeChecked();
  await expect(switchOn(tablet)).toBeChecked();
  await onCall.click();
  await expect.poll(isOnCall).toBe(false);
  await expect(onCall).not.toBeChecked();
  await expect(switchOn(tablet)).not.toBeChecked();

  provokes(/status of 500/);
  await practice.failNext('POST /toggle_availability');
  await onCall.click();
  await expect(page.getByText('told to fail')).toBeVisible();
  await expect(onCall).not.toBeChecked();
  expect(await isOnCall()).toBe(false);

  await onCall.click();
  await expect.poll(isOnCall).toBe(true);
  await expect(onCall).toBeChecked();

  provokes(FAILED_REQUEST);
  await page.route('**/toggle_availability', loseAnswer, { times: 1 });
  await onCall.click();
  await expect.poll(isOnCall).toBe(false);
  await expect(onCall).toBeEnabled();
  await expect(onCall).not.toBeChecked();
  await expect(page.getByTestId('toast')).toBeHidden();

  await practice.setPreferences({ disallow_availability_toggling: true });
  await page.reload();
  await openMenu(page);
  await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible();
  await expect(onCall).toBeHidden();
});
