import type { ReportRecord } from '../records/report';
import { mapPayloadToID } from '../toolkit/collection';

export const reports = mapPayloadToID<ReportRecord>();
