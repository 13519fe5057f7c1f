import { expect, test } from '../harness/journey';
import { goBack, openAccountArea, openAccountTab } from '../steps/account';
import { FAILED_REQUEST } from '../steps/faults';
import { expectLegible } from '../steps/legible';
import { newestToast } from '../steps/toasts';

test('a provider runs a report and opens its file', async ({ platform, openPhone, provokes }) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician', extras: { has_reports_role: true } } },
    visits: { past: { state: 'completed', scheduled_at: '2021-03-05T20:00:00Z' } },
  });
  const page = await openPhone(practice, { as: practice.people.doc });
  await openAccountArea(page);
  provokes(FAILED_REQUEST);
  await practice.failNext('GET /reports', { status: 500, body: { error: 'Please try later' } });
  const area = await openAccountTab(page, 'Reports');
  await expect(area.getByTestId('loadFailure')).toContainText('Please try later');
  await expect(area).not.toContainText('No reports available');
  await area.getByRole('button', { name: 'Try Again' }).click();

  const run = area.getByTestId('runReport1');
  await run.click();
  await expect(newestToast(page)).toContainText('There is more than one field that is required');
  await area.getByTestId('startDate1').fill('03/01/2021');
  await area.getByTestId('endDate1').fill('03/05/2021');
  const [report] = await Promise.all([page.waitForEvent('popup'), run.click()]);
  await expect(report.getByText('Ann Sample')).toBeVisible();

  await goBack(page);
  await openAccountTab(page, 'Reports');
  const [request] = await Promise.all([
    page.context().waitForEvent('request', (sent) => sent.url().includes('/report-files/')),
    area.getByRole('button', { name: 'Download CSV' }).click(),
  ]);
  expect(await (await page.request.get(request.url())).text()).toContain('completed,Ann Sample');
});

test('in large letters the days of a report are whole', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    people: { doc: { role: 'physician', extras: { has_reports_role: true } } },
  });
  // A line holds as much here as on a phone 390 wide whose letters are half as large again.
  const page = await openPhone(practice, { as: practice.people.doc, viewport: { width: 260, height: 560 } });
  await openAccountArea(page);
  const area = await openAccountTab(page, 'Reports');
  for (const name of ['startDate1', 'endDate1']) await area.getByTestId(name).fill('12/28/2021');
  await area.getByTestId('endDate1').blur();
  await expectLegible(area.getByTestId('report1'));
});
