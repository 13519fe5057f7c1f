import { DEMO_HANDLE, PRACTICE_PASSWORD } from '../../practice/accounts';
import { expect, test } from '../harness/journey';
import { shownPage, signIn } from '../steps/sign-in';
import { openVisitHistory, scrollToVisit, tapVisit, visitRows } from '../steps/waiting-room';

const PAGES_BY_ACCOUNT = [
  ['provider@example.test', 'VisitSummaryPage'],
  ['family@example.test', 'VisitInfoPage'],
] as const;

for (const [email, visitPage] of PAGES_BY_ACCOUNT) {
  test(`${email} opens the oldest of the demo practice's past visits`, async ({ platform, openPhone }) => {
    const page = await openPhone(platform.practice(DEMO_HANDLE));
    await signIn(page, { email, password: PRACTICE_PASSWORD });
    const history = await openVisitHistory(page);
    // The 25th row, or a later one when other journeys have left visits in the seeded practice.
    const oldest = history.getByTestId(/^rowClick(2[4-9]|3\d)$/).last();

    await expect(visitRows(history).first()).toBeVisible();
    await scrollToVisit(history, oldest);
    await tapVisit(oldest);
    if (visitPage === 'VisitSummaryPage')
      await shownPage(page, visitPage).getByRole('button', { name: 'Visit Details' }).click();
    await expect(shownPage(page, 'VisitInfoPage')).toContainText('Sore throat');
  });
}
