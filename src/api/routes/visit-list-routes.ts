/*
 * Fetches lists of visits and translates each answer into a payload. `getVisits` and
 * `getScheduledVisits` put their defaults before the result of `listQuery`, so a caller's filters
 * can replace them. `withVisitTypeData` then adds related records through further requests, while
 * the list by status stops at the translation.
 */
import type { VisitRecord } from '#/core/records/visit';
import { type NoArguments, route } from '../route';
import {
  type ScheduledVisitsAnswer,
  type ScheduledVisitsPayload,
  translateGetVisitsResponse,
  translateScheduledVisitsResponse,
  type VisitsAnswer,
  type VisitsPayload,
} from '../translators/visits';
import type { IDs, Maybe, Texts } from './arguments';
import { withVisitTypeData } from './visit-type-data';

interface ListQuery {
  /** Counts from 1; -1 asks for everything. The server takes it under the name `offset`. */
  page?: Maybe<number>;
  /** Query parameters, laid over the route's own. */
  filters?: Maybe<object>;
  /** Asks for these fields of each visit alone. */
  fields?: Maybe<readonly string[]>;
}

interface StatusQuery extends Texts<'status'>, Partial<IDs<'patientID'> & Texts<'beginning' | 'through'>> {
  page?: number;
  limit?: number;
  data?: object;
}

const EVERYTHING = 9999;

/**
 * Later spreads win: `filters` may replace the limit of 9999 that a negative page sets, and
 * `fields` replaces a key of that name in `filters`. A false or null operand spreads to nothing,
 * so an absent option leaves no key.
 */
function listQuery({ page, filters, fields }: ListQuery): object {
  return { ...((page ?? 0) < 0 && { limit: EVERYTHING }), ...filters, ...(fields && { fields: { visits: fields } }) };
}

export const visitListRoutes = {
  getVisits: route<ListQuery & Partial<IDs<'providerID'>>, VisitsAnswer, VisitsPayload>({
    url: '/visits',
    // Page 0, null or undefined becomes 1, while -1 stays as the offset beside the limit of 9999.
    data: (query) => ({ offset: query.page || 1, status: 'waiting', provider: query.providerID, ...listQuery(query) }),
    mutator: (answer, call) => withVisitTypeData(translateGetVisitsResponse(answer), call),
  }),

  getVisitsByStatus: route<StatusQuery, VisitsAnswer | VisitRecord[], VisitsPayload>({
    required: ['status'],
    url: '/visits/',
    // `data` comes first, so the named arguments win over it, even a `patientID` left undefined.
    data: ({ data, patientID, beginning, through, status, limit = 20, page = 1 }) => ({
      ...data,
      patient_id: patientID,
      beginning,
      through,
      status,
      limit,
      offset: page,
    }),
    // The answer may be a bare array, which is wrapped because the translator takes an object with
    // `visits`.
    mutator: (answer) => translateGetVisitsResponse(Array.isArray(answer) ? { visits: answer } : answer),
  }),

  getScheduledVisitsForPatients: route<NoArguments, ScheduledVisitsAnswer, ScheduledVisitsPayload>({
    url: '/scheduling/visits_for_patient',
    mutator: (answer, call) => withVisitTypeData(translateScheduledVisitsResponse(answer), call),
  }),

  getScheduledVisits: route<ListQuery, ScheduledVisitsAnswer, ScheduledVisitsPayload>({
    url: '/scheduling/visits',
    // Unlike in `getVisits`, a missing or negative page becomes offset 0.
    data: (query) => ({ offset: Math.max(query.page ?? 0, 0), ...listQuery(query) }),
    // Visits cut down to chosen fields go back without follow-up lookups.
    mutator: (answer, call) => {
      const payload = translateScheduledVisitsResponse(answer);
      return call.args.fields ? payload : withVisitTypeData(payload, call);
    },
  }),
};
