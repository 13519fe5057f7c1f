/*
 * Lists reports, starts a run of one and fetches a report run. Starting a run answers with a
 * `report_run_id`, and both the run and the fetch carry their id in the path.
 */
import type { ID } from '#/core/records/id';
import type { ReportRecord } from '#/core/records/report';
import { type NoArguments, route } from '../route';
import { path } from '../route-url';
import type { IDs, Texts } from './arguments';

export interface Report extends ReportRecord, Partial<Texts<'last_run_output_url' | 'last_run_output_updated_at'>> {}

export const reportRoutes = {
  getReports: route<NoArguments, { reports?: Report[] }>({ url: '/reports' }),

  getReport: route<IDs<'reportID'>>({
    required: ['reportID'],
    // Despite the argument's name, the path is that of a report run.
    url: ({ reportID }) => path`/reports/get_report_run/${reportID}`,
  }),

  runReport: route<IDs<'reportID' | 'practiceID'> & Texts<'start' | 'finish'>, { report_run_id?: ID }>({
    required: ['reportID', 'start', 'finish', 'practiceID'],
    method: 'POST',
    url: ({ reportID }) => path`/reports/${reportID}/run`,
    // The practice is sent under the server's own name for it, while the two bounds of the period
    // keep theirs.
    data: ({ practiceID, start, finish }) => ({ defaultTargetPracticeId: practiceID, start, finish }),
  }),
};
