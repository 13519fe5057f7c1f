/*
 * Runs reports on a practice's visits and keeps each result as CSV text, to be shown as a page or
 * fetched as a file. Running one checks the user's role and practice, picks the visits of the
 * asked days, computes the rows and stores a ReportRun under a random id. The API routes want a
 * signed-in user with the reports role, while the page and the file are found by the run's id
 * alone. Runs live in the platform's state, in the order they were made.
 */
import type { FastifyRequest } from 'fastify';
import { type Area, areaState, type Platform } from '../area';
import { randomHex } from '../data/tokens';
import { fullName, type User } from '../data/user';
import type { Visit } from '../data/visit';
import { DAY } from '../data/zoned-dates';
import { isStaffOf, signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { forbidden, invalid, notFound } from '../http/refusal';
import { seededUser } from '../users/seed';
import { toHTML } from '../website/html-page';
import { toCSV } from './csv';

interface Report {
  id: number;
  /**
   * The order of the columns must match the order of the cells that compute gives, because the
   * names are simply put before its rows as the first line.
   */
  name: string;
  columns: string[];
  /** The rows about the visits of the asked time, which are in order. */
  compute(platform: Platform, visits: Visit[]): (string | number)[][];
}

interface ReportRun {
  /** Nobody can guess it: the page and the file open in a browser that may hold no session. */
  id: string;
  reportID: number;
  userID: number;
  /**
   * The text as computed at the time of the run, so later changes to the visits don't show in it.
   */
  csv: string;
  finishedAt: string;
}

const REPORTS: Report[] = [
  {
    id: 1,
    name: 'Visits',
    columns: ['Date', 'State', 'Patient', 'Provider', 'Minutes'],
    // The date is the first ten characters of the time's text: '2021-03-05T20:00:00Z' gives
    // '2021-03-05'.
    compute: ({ data }, visits) =>
      visits.map((visit) => [
        timeOf(visit).slice(0, 10),
        visit.state,
        fullName(data.users.require(visit.patient_id)),
        fullName(data.users.require(visit.preferred_physician_id)),
        visit.estimated_duration_in_minutes,
      ]),
  },
  {
    id: 2,
    name: 'Visits by provider',
    columns: ['Provider', 'Visits'],
    compute({ data }, visits) {
      const counts = new Map<string, number>();
      for (const { preferred_physician_id: id } of visits) {
        const name = fullName(data.users.require(id));
        counts.set(name, (counts.get(name) ?? 0) + 1);
      }
      // A Map keeps the order in which its keys were first set, and the visits come sorted by
      // time, so a provider stands where their first visit falls. Visits by A, B and A give [A, 2]
      // and [B, 1].
      return [...counts];
    },
  },
];

/**
 * The list of reports relies on the Map's order, oldest run first, to find the last one.
 */
const runsOf = areaState(() => new Map<string, ReportRun>());

/**
 * The time that both places a visit in a report and dates its row: the scheduled one if there is
 * one, else when it was submitted, else when it was created.
 */
const timeOf = (visit: Visit) => visit.scheduled_at ?? visit.submitted_at ?? visit.created_at;

function readInstant(input: Input, name: string): number {
  const instant = Date.parse(input.requiredText(name));
  if (Number.isNaN(instant)) throw invalid(`${name} is invalid`);
  return instant;
}

/** The finish is the beginning of the last day, which belongs to the report. */
function findVisits({ data }: Platform, practiceID: number, start: number, finish: number): Visit[] {
  // The start is included and the end is not. A finish of 2021-03-05T00:00-08:00 asks for
  // everything before 2021-03-06T08:00Z, so a visit at 08:01Z is left out.
  const isAsked = (visit: Visit) => Date.parse(timeOf(visit)) >= start && Date.parse(timeOf(visit)) < finish + DAY;
  return data.visits
    .filter((visit) => visit.practice_id === practiceID && isAsked(visit))
    .sort((a, b) => timeOf(a).localeCompare(timeOf(b)));
}

/** Lists of the practice's visits, for those of its staff who may run reports. */
export const reportsArea: Area = {
  routes(server, platform) {
    // Every API route here begins with this check. The flag must be exactly true, so a user
    // without it is refused whatever their role.
    function reportingUser(request: FastifyRequest): User {
      const user = signedInUser(platform, request);
      if (user.extras.has_reports_role !== true) throw forbidden();
      return user;
    }

    function runOf(id: string): ReportRun {
      const run = runsOf(platform).get(id);
      if (!run) throw notFound('Report run');
      return run;
    }

    server.get('/api/v2/reports', (request) => {
      const user = reportingUser(request);
      const own = [...runsOf(platform).values()].filter(({ userID }) => userID === user.id);
      const reports = REPORTS.map(({ id, name }) => {
        // The user's own runs only, so a colleague who ran the same report doesn't change what
        // this user sees.
        const last = own.findLast(({ reportID }) => reportID === id);
        return {
          id,
          name,
          last_run_output_url: last ? `https://practice.test/report-files/${last.id}.csv` : null,
          last_run_output_updated_at: last?.finishedAt ?? null,
        };
      });
      return { reports };
    });

    server.post('/api/v2/reports/:reportID/run', (request) => {
      const user = reportingUser(request);
      const input = inputOf(request);
      // Compared as texts, so '1' finds the first report and '01' finds none.
      const report = REPORTS.find(({ id }) => String(id) === input.text('reportID'));
      if (!report) throw notFound('Report');
      const practiceID = input.number('defaultTargetPracticeId') ?? 0;
      // The reports role isn't enough: the user must also be on the staff of the practice asked
      // about. This comes before any visit is read.
      if (!isStaffOf(user, practiceID)) throw forbidden();

      const visits = findVisits(platform, practiceID, readInstant(input, 'start'), readInstant(input, 'finish'));
      const id = randomHex(48);
      // The whole file is made before the run is stored, so a failure on the way leaves no run
      // behind, and a stored run can be reported as 'completed'.
      const csv = toCSV([report.columns, ...report.compute(platform, visits)]);
      const finishedAt = new Date().toISOString();
      runsOf(platform).set(id, { id, reportID: report.id, userID: user.id, csv, finishedAt });
      return { report_run_id: id };
    });

    server.get('/api/v2/reports/get_report_run/:runID', (request) => {
      const user = reportingUser(request);
      const run = runOf(inputOf(request).text('runID'));
      // Another user's run is refused with 403, while an unknown id has already ended in 404.
      if (run.userID !== user.id) throw forbidden();
      return { report_run: { id: run.id, report_id: run.reportID, status: 'completed' } };
    });

    server.get('/r/report-run/ReportRunPage', (request, reply) => {
      // The parameter is called reportID but carries the id of a run, the one that the run route
      // returned as report_run_id.
      const run = runOf(inputOf(request).text('reportID'));
      const title = REPORTS.find(({ id }) => id === run.reportID)?.name ?? 'Report';
      // Each line of the CSV becomes a paragraph, the column names first. Without trimEnd the
      // closing line break would add an empty one.
      return reply
        .type('text/html; charset=utf-8')
        .send(toHTML({ title, paragraphs: run.csv.trimEnd().split('\r\n') }));
    });

    server.get('/report-files/:file', (request, reply) => {
      // The file is named after its run, so taking off the ending leaves the run's id.
      const { csv } = runOf(
        inputOf(request)
          .text('file')
          .replace(/\.csv$/, ''),
      );
      return reply
        .type('text/csv; charset=utf-8')
        .header('content-disposition', 'attachment; filename="report.csv"')
        .send(csv);
    });
  },

  seed(platform) {
    // The seeded provider gets the role here, as the API routes would otherwise refuse them. The
    // other extras are kept.
    const provider = seededUser(platform, 'provider@example.test');
    provider.extras = { ...provider.extras, has_reports_role: true };
  },
};
