import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { links } from '#/phone/links/links';
import type { DownloadRecord } from '../fetch-blob';
import { type Answer, route } from '../route';
import { path } from '../route-url';
import type { IDs, Maybe } from './arguments';

interface SummaryQuery {
  visit: Maybe<Pick<VisitRecord, 'id' | 'obfuscated_id'>>;
  /** Asks for the version that a patient may see. */
  isPatient?: boolean;
}

function summaryFileName({ visit }: SummaryQuery): string {
  // The handle comes from outside, and must not lead out of the cache folder.
  const handle = visit?.obfuscated_id?.replace(/[^\w-]/g, '');
  return handle ? `visit-summary-${handle}.pdf` : 'visit-summary.pdf';
}

export const visitSummaryRoutes = {
  /** Shows the summary outside the application, which itself makes no request. */
  downloadVisitDetailsPDF: route<IDs<'visitID'>, Answer, boolean>({
    required: ['visitID'],
    url: ({ visitID }) => path`/visits/${visitID}/summary?disposition=inline`,
    before: async (_args, { url }) => {
      await links.openURL(url);
      return true;
    },
  }),

  downloadVisitSummaryPDF: route<SummaryQuery, DownloadRecord, { visitID?: ID; document: DownloadRecord }>({
    required: ['visit', 'visit.id'],
    method: 'BLOB:GET',
    url: ({ visit }) => path`/visits/${visit?.id}/summary`,
    fileName: summaryFileName,
    data: ({ isPatient }) => (isPatient ? { target: 'patient' } : {}),
    mutator: (document, { args }) => ({ visitID: args.visit?.id, document }),
  }),
};
