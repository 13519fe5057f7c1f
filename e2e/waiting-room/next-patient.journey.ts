import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { pressBrowserBack } from '../steps/navigation';
import { answer } from '../steps/video-visit';
import { openWaitingVisit } from '../steps/waiting-room';

test("what fails for one patient doesn't pass for the next one's", async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' } },
    visits: { first: { state: 'submitted', patient: 'ann' }, next: { state: 'submitted', patient: 'bob' } },
  });
  const { ann, bob, doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const alert = page.getByRole('alert');
  const declineAnn = async (delay: number) => {
    const info = await openWaitingVisit(page, ann.fullName);
    await practice.failNext('PUT /transition/cancel', { delay, status: 422, body: { error: 'Not now.' } });
    await info.getByText('Decline Visit').click();
    await answer(page, /cancel/i, 'Yes');
  };

  await test.step('a refusal that was read stays behind', async () => {
    await declineAnn(0);
    await expect(alert).toHaveText('Not now.');
    // As long as it takes to read.
    await page.waitForTimeout(1500);
    await pressBrowserBack(page);
    await openWaitingVisit(page, bob.fullName);
    await expect(alert).toHaveCount(0);
    await pressBrowserBack(page);
  });

  await test.step('one that comes late names the patient', async () => {
    await declineAnn(3000);
    await pressBrowserBack(page);
    await openWaitingVisit(page, bob.fullName);
    await expect(alert).toHaveText(new RegExp(`^${ann.fullName}, .*: Not now.$`));
  });
});
