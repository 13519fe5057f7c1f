import { expect, test } from '../harness/journey';
import { upcomingVisit } from '../steps/appointments';

test('a patient who is in the app when the appointment falls due is asked to start it', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { booked: { state: 'scheduled' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann, prepare: (phone) => phone.clock.install() });
  await expect(upcomingVisit(page, 'Edit')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);

  await platform.moveVisit(practice.visits.booked, 'impending');
  await expect(upcomingVisit(page, 'Start')).toBeVisible();
  await page.clock.fastForward(20_000);
  await page.getByRole('alertdialog', { name: 'Visit is starting' }).getByRole('button', { name: 'Start' }).click();
  await expect.poll(() => practice.storedVisits()).toMatchObject([{ state: 'submitted' }]);
});
