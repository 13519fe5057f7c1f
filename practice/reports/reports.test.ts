/*
 * Follows one report from the run to the downloaded file, in a practice whose visits lie just
 * outside and inside the asked days. On the way it checks who may list and run reports and who
 * sees the result.
 */
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

interface ListedReport {
  id: number;
  last_run_output_url: string | null;
}

test('a report covers the whole last day, belongs to who ran it, and holds no formula', async () => {
  // Given to doc and desk but not to other, who is a physician too, so the 403 below comes from
  // the missing flag and not from the job.
  const reader = { extras: { has_reports_role: true } };
  const practice = await platform.switches.makePractice({
    people: {
      ann: { first_name: '=1+1', last_name: 'Sample, Jr' },
      doc: { role: 'physician', ...reader },
      desk: { role: 'scheduler', ...reader },
      other: { role: 'physician' },
    },
    visits: {
      before: { state: 'completed', scheduled_at: '2021-03-01T07:59:00Z' },
      last: { state: 'completed', scheduled_at: '2021-03-05T20:00:00Z' },
      after: { state: 'completed', scheduled_at: '2021-03-06T08:01:00Z' },
    },
  });
  const { doc, desk, other, ann } = practice.people;
  const list = (who: { token: string }) => platform.call<{ reports: ListedReport[] }>(who, 'GET /api/v2/reports');
  expect([(await list(other)).status, (await list(ann)).status]).toEqual([403, 403]);

  // These days reach from 2021-03-01T08:00Z up to 2021-03-06T08:00Z. The visit before misses the
  // start by a minute, the one after misses the end by a minute, and only the last is listed.
  const days = { start: '2021-03-01T00:00:00-08:00', finish: '2021-03-05T00:00:00-08:00' };
  const run = (practiceID: number) =>
    platform.call(doc, 'POST /api/v2/reports/1/run', { ...days, defaultTargetPracticeId: practiceID });
  expect((await run(practice.id + 1)).status).toBe(403);
  expect((await run(practice.id)).status).toBe(200);

  // Desk may run reports but has run none, so doc's run must not appear in either entry.
  expect((await list(desk)).body.reports.map((report) => report.last_run_output_url)).toEqual([null, null]);
  const [visits] = (await list(doc)).body.reports;
  const file = await fetch(`${platform.switches.origin}${new URL(visits?.last_run_output_url ?? '').pathname}`);
  // The first line holds the column names, and the empty text at the end comes from the line break
  // that closes the last row.
  expect((await file.text()).split('\r\n').slice(1)).toEqual([
    expect.stringMatching(/^2021-03-05,completed,"'=1\+1 Sample, Jr",Doc Sample,\d+$/),
    '',
  ]);
});
