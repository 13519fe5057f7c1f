import type { ReportRecord } from '#/core/records/report';
import { mapPayloadToID } from '../toolkit/collection';

export const reports = mapPayloadToID<ReportRecord>();
