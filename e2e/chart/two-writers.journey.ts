import { expect, test } from '../harness/journey';
import { comeToFront } from '../steps/navigation';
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
  await expect(note).toHaveValue('Since May. Worse at night.\nNo fever');
  expect(await readDocument()).toMatchObject({ chart: [{ value: 'Since May. Worse at night.\nNo fever' }] });

  await chart.getByRole('button', { name: 'Sign Notes' }).click();
  await answer(phone, 'Sign Notes', 'Yes');
  await expect(summary.getByRole('button', { name: 'Chart' })).toContainText('Completed');
});

test("a colleague's line comes up without taking the caret along", async ({ platform, openPhone }) => {
  const { phone, readDocument, openColleaguesPhone } = await openSummary(platform, openPhone);
  const note = (await openChart(phone)).getByLabel('History');
  await note.pressSequentially('Amoxicillin 500 mg');
  await expect.poll(readDocument).toMatchObject({ chart: [{ value: 'Amoxicillin 500 mg' }] });

  const colleague = await openColleaguesPhone();
  const colleaguesChart = await openChart(colleague);
  await colleaguesChart.getByLabel('History').fill('Rest. Amoxicillin 500 mg\nSick note until Sunday.');
  await colleaguesChart.getByRole('button', { name: 'Save' }).click();
  await expect(newestToast(colleague)).toContainText('Notes saved successfully');
  await expect(colleaguesChart.getByRole('button', { name: 'Sign Notes' })).toBeHidden();

  await comeToFront(phone);
  await expect(note).toHaveValue('Rest. Amoxicillin 500 mg\nSick note until Sunday.');
  await phone.keyboard.type(' three times a day.');
  const value = 'Rest. Amoxicillin 500 mg three times a day.\nSick note until Sunday.';
  await expect(note).toHaveValue(value);
  await expect.poll(readDocument).toMatchObject({ chart: [{ value }] });
});

test('a chart that is opened again at once shows what a colleague has written', async ({ platform, openPhone }) => {
  const { phone, readDocument, openColleaguesPhone } = await openSummary(platform, openPhone);
  const colleaguesChart = await openChart(await openColleaguesPhone());
  await expect((await openChart(phone)).getByLabel('History')).toHaveValue('');
  await phone.getByTestId('back').last().click();
  await colleaguesChart.getByLabel('History').fill('Allergic to penicillin');
  await expect.poll(readDocument).toMatchObject({ chart: [{ value: 'Allergic to penicillin' }] });
  await expect((await openChart(phone)).getByLabel('History')).toHaveValue('Allergic to penicillin');
});
