import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';
import { fullName, isStaff, type User } from '../data/user';
import { BOOKED_STATES, DRAFT_STATES, FINISHED_STATES, TAKEN_STATES, type Visit, type VisitState } from '../data/visit';
import { dateIn } from '../data/zoned-dates';
import { accessibleUser, signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { matchesSearch, pageByNumber } from '../http/paging';
import { isPatientSide, maySeeVisit } from './access';
import { mayTakeOver } from './first-available';
import { presentPatients, presentVisit } from './present-visit';

const STATES_BY_STATUS = new Map<string, readonly VisitState[]>([
  ['waiting', ['submitted', 'impending', ...TAKEN_STATES]],
  ['recent', FINISHED_STATES],
  ['completed', ['completed', 'paid']],
]);

const timeOf = (visit: Visit) =>
  Date.parse(visit.completed_at ?? visit.submitted_at ?? visit.scheduled_at ?? visit.created_at);
const earliestFirst = (a: Visit, b: Visit) => timeOf(a) - timeOf(b);

function hasStatus(visit: Visit, status: string): boolean {
  return !status || status === 'all' || (STATES_BY_STATUS.get(status)?.includes(visit.state) ?? visit.state === status);
}

/** `beginning` and `through` are days (MM/DD/YYYY) on the user's clock. */
function isWithinDays(visit: Visit, user: User, input: Input): boolean {
  if (!input.text('beginning') && !input.text('through')) return true;
  const day = dateIn(user.timezone, timeOf(visit));
  const bound = (name: string) => input.text(name).replace(/^(\d\d)\/(\d\d)\/(\d{4})$/, '$3-$1-$2') || day;
  return bound('beginning') <= day && day <= bound('through');
}

function findVisits(platform: Platform, user: User, input: Input): Visit[] {
  const { users, visits } = platform.data;
  const patientID = input.number('patient_id');
  const providerID = input.number('provider');
  const names = (visit: Visit) =>
    [visit.patient_id, visit.preferred_physician_id].map((id) => fullName(users.require(id)));
  const search = input.text('search');
  const matches = (visit: Visit) =>
    [String(visit.id), visit.obfuscated_id].includes(search) || matchesSearch(search, ...names(visit));
  const isFor = (visit: Visit) =>
    visit.preferred_physician_id === providerID ||
    (visit.state === 'submitted' && mayTakeOver(platform, users.get(providerID), visit));

  return visits
    .filter((visit) => maySeeVisit(platform, user, visit) && hasStatus(visit, input.text('status')))
    .filter((visit) => !patientID || visit.patient_id === patientID)
    .filter((visit) => !providerID || !isStaff(user) || isFor(visit))
    .filter((visit) => matches(visit) && isWithinDays(visit, user, input))
    .sort(earliestFirst);
}

/** The app names fields only to get the ids alone. */
const wantsOnlyIDs = (input: Input) => input.has('fields[visits][0]');

/** The scheduling lists are grouped by state, and name it `aasm_state`. */
function groupByState(platform: Platform, visits: Visit[], onlyIDs: boolean) {
  const groups = [...BOOKED_STATES, ...DRAFT_STATES].map((aasm_state) => {
    const members = visits
      .filter((visit) => visit.state === aasm_state)
      .map((visit) => {
        const { state: _state, ...record } = presentVisit(platform, visit);
        return { ...(onlyIDs ? { id: visit.id } : record), aasm_state };
      });
    return [aasm_state, members] as const;
  });
  return { ...Object.fromEntries(groups), users: onlyIDs ? [] : presentPatients(platform, visits) };
}

export function addListRoutes(server: FastifyInstance, platform: Platform): void {
  server.get('/api/v2/visits', (request) => {
    const input = inputOf(request);
    const found = findVisits(platform, signedInUser(platform, request), input);
    const { rows, meta } = pageByNumber(input.text('status') === 'waiting' ? found : found.reverse(), input);
    if (wantsOnlyIDs(input)) return { visits: rows.map(({ id }) => ({ id })), users: [], meta };
    return { visits: rows.map((visit) => presentVisit(platform, visit)), users: presentPatients(platform, rows), meta };
  });

  server.get('/api/v2/scheduling/visits', (request) => {
    const input = inputOf(request);
    const booked = findVisits(platform, signedInUser(platform, request), input).filter((visit) =>
      BOOKED_STATES.includes(visit.state),
    );
    const { rows, meta } = pageByNumber(booked, input);
    return { ...groupByState(platform, rows, wantsOnlyIDs(input)), meta };
  });

  server.get('/api/v2/scheduling/visits_for_patient', (request) => {
    const user = signedInUser(platform, request);
    const visits = platform.data.visits
      .filter(
        (visit) => [...BOOKED_STATES, ...DRAFT_STATES].includes(visit.state) && isPatientSide(platform, user, visit),
      )
      .sort(earliestFirst);
    return { ...groupByState(platform, visits, false), meta: { total: visits.length } };
  });

  server.get('/api/v2/patients/:userID/visit_history', (request) => {
    const user = signedInUser(platform, request);
    const patient = accessibleUser(platform, request, inputOf(request).text('userID'));
    const past = platform.data.visits.filter(
      (visit) =>
        visit.patient_id === patient.id && FINISHED_STATES.includes(visit.state) && maySeeVisit(platform, user, visit),
    );
    return {
      visit_ids: past
        .sort(earliestFirst)
        .reverse()
        .map(({ id }) => id),
    };
  });
}
