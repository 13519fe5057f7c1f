import { expect, test } from '../harness/journey';
import { newestToast } from '../steps/toasts';
import { answer } from '../steps/video-visit';
import { openChart, openSummary } from './clinic';

test("a signed note outlives a colleague's slower write of another note", async ({ platform, openPhone }) => {
  const { practice, phone, summary, readDocument, openColleaguesPhone } = await openSummary(platform, openPhone);
  const chart = await openChart(phone);
  const colleague = await openColleaguesPhone();
  const colleaguesChart = await openChart(colleague);

  await practice.failNext('PATCH /documents/*', { delay: 4000 });
  await colleaguesChart.getByLabel('Chief Complaint').fill('Cough at night');
  await colleague.getByTestId('back').last().click();
  await expect.poll(async () => (await practice.requests()).some(({ method }) => method === 'PATCH')).toBe(true);
  await chart.getByLabel('History').fill('Allergic to penicillin');
  await chart.getByRole('button', { name: 'Sign Notes' }).click();
  await answer(phone, 'Sign Notes', 'Yes');
  await expect(summary.getByRole('button', { name: 'Chart' })).toContainText('Completed');

  const reason = { response: 'Cough at night' };
  await expect.poll(readDocument, { timeout: 15_000 }).toMatchObject({ reason });
  await expect.poll(readDocument, { timeout: 20_000 }).toMatchObject({
    reason,
    chart: [{ label: 'History', value: 'Allergic to penicillin' }],
  });
});

test('of one note that two people write, both texts stay, and nobody signs one unread', async ({
  platform,
  openPhone,
}) => {
  const { phone, summary, readDocument, openColleaguesPhone } = await openSummary(platform, openPhone);
  const colleague = await openColleaguesPhone();
  const colleaguesChart = await openChart(colleague);
  const chart = await openChart(phone);
  const note = chart.getByLabel('History');
  await colleaguesChart.getByLabel('History').fill('Since May. Worse at night.');
  await colleague.getByTestId('back').last().click();
  await expect.poll(readDocument).toMatchObject({ chart: [{ value: 'Since May. Worse at night.' }] });

  // This phone still shows the empty note.
  await note.pressSequentially('No fever');
  await chart.getByRole('button', { name: 'Sign Notes' }).click();
  await answer(phone, 'Sign Notes', 'Yes');
  await expect(newestToast(phone)).toContainText('Please read them before you sign');
  await expect(note).toHaveValue('No fever\nSince May. Worse at night.');
  expect(await readDocument()).toMatchObject({ chart: [{ value: 'No fever\nSince May. Worse at night.' }] });

  await chart.getByRole('button', { name: 'Sign Notes' }).click();
  await answer(phone, 'Sign Notes', 'Yes');
  await expect(summary.getByRole('button', { name: 'Chart' })).toContainText('Completed');
});
