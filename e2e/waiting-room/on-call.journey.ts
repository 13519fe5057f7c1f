import { expect, test } from '../harness/journey';
import { openMenu } from '../steps/navigation';
import { waitingRoom } from '../steps/waiting-room';

test('the on-call switch shows what the server holds, also after a failure', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  const onCall = page.getByRole('switch', { name: 'On Call' });
  const isOnCall = async () => Boolean((await practice.storedUsers())[0]?.available_last_confirmed_at);

  await expect(waitingRoom(page)).toBeVisible();
  await openMenu(page);
  await expect(onCall).toBeChecked();
  await onCall.click();
  await expect.poll(isOnCall).toBe(false);
  await expect(onCall).not.toBeChecked();

  provokes(/status of 500/);
  await practice.failNext('POST /toggle_availability');
  await onCall.click();
  await expect(page.getByText('told to fail')).toBeVisible();
  await expect(onCall).not.toBeChecked();
  expect(await isOnCall()).toBe(false);

  await onCall.click();
  await expect.poll(isOnCall).toBe(true);
  await expect(onCall).toBeChecked();

  await practice.setPreferences({ disallow_availability_toggling: true });
  await page.reload();
  await openMenu(page);
  await expect(page.getByRole('button', { name: 'Logout' })).toBeVisible();
  await expect(onCall).toBeHidden();
});
