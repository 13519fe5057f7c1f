import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { isStaff, type User } from '../data/user';
import { BOOKED_STATES, DRAFT_STATES, FINISHED_STATES, TAKEN_STATES, type Visit, type VisitState } from '../data/visit';
import { accessibleUser, isStaffOf, signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { createQuickVisit } from '../quick-visits/quick-visits';
import { moveVisitRecords } from '../vault/vaults';
import { visitRequest } from './access';
import { moveVisit, reassignVisit } from './announce';
import { readAttachment } from './attachments';
import { checkParties, checkTime, readTime } from './booking';
import { draftVisit } from './create-visit';
import { visitAnswer } from './present-visit';

/** The app always names the practice that it works in, but a partner's visit type makes the visit the partner's. */
function practiceFor({ data }: Platform, user: User, visitTypeID: unknown, namedID: unknown): Practice {
  const practice = data.practices.require(data.visitTypes.get(visitTypeID)?.practice_id ?? namedID);
  if (isStaff(user) && !isStaffOf(user, practice.id)) throw forbidden();
  return practice;
}

/** A visit in the making for the patient, practice and visit type that the request names. */
function draftFrom(platform: Platform, request: FastifyRequest, providerField: string, fields: Partial<Visit>) {
  const { data } = platform;
  const user = signedInUser(platform, request);
  const input = inputOf(request);
  const patient = accessibleUser(platform, request, input.text('patient_id'));
  const practice = practiceFor(platform, user, input.text('visit_type_id'), input.text('practice_id'));

  const parties = { practice, patient, provider: data.users.require(input.text(providerField)) };
  const visit = draftVisit(platform, parties, { ...fields, visit_type_id: input.number('visit_type_id') ?? null });
  checkParties(platform, visit);
  if (visit.scheduled_at) checkTime(platform, user, visit);
  return { user, visit };
}

function readSlot(input: Input): Partial<Visit> {
  const quantity = input.number('duration_quantity') ?? input.number('estimated_duration_in_minutes');
  const minutes = quantity && quantity * (input.text('duration_unit').startsWith('hour') ? 60 : 1);
  return {
    scheduled_at: readTime(input),
    ...(minutes && minutes > 0 ? { estimated_duration_in_minutes: minutes } : {}),
  };
}

/** Applies the changes only if the visit is sound with them. */
function changeVisit(platform: Platform, user: User, visit: Visit, changes: Partial<Visit>): void {
  const practice_id = practiceFor(platform, user, changes.visit_type_id, visit.practice_id).id;
  const wanted = { ...visit, ...changes, practice_id };
  // A request may change its type first and its provider afterwards. Handing it in checks the pair.
  const needsOffer = !DRAFT_STATES.includes(visit.state) || changes.preferred_physician_id !== undefined;
  checkParties(platform, wanted, { needsOffer });
  if (changes.scheduled_at || visit.state === 'scheduled') checkTime(platform, user, wanted, visit);

  reassignVisit(platform, visit, platform.data.users.require(wanted.preferred_physician_id));
  if (wanted.patient_id !== visit.patient_id) moveVisitRecords(platform, visit, wanted.patient_id);
  Object.assign(visit, changes, { practice_id });
  if (changes.scheduled_at && visit.state === 'impending') moveVisit(platform, visit, 'scheduled', user);
}

export function addCreationRoutes(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v2/visits.json', (request) => {
    const asker = signedInUser(platform, request);
    const input = inputOf(request);
    if (input.text('kind') === 'quick') return createQuickVisit(platform, request);
    const state = DRAFT_STATES.find((draftState) => draftState === input.text('aasm_state'));
    if (!state) throw invalid('A visit begins unsubmitted or unscheduled.');

    const { visit } = draftFrom(platform, request, 'preferred_physician_id', {
      state,
      health_doc_id: input.record('health_doc').requiredText('document_id'),
      prefers_first_available: input.flag('prefers_first_available'),
      attachments: input.list('attachments').map((entry) => readAttachment(entry, asker)),
      ...(input.has('time') ? readSlot(input) : {}),
    });
    return { visit: visitAnswer(platform, platform.data.visits.add(visit)) };
  });

  server.post('/api/v2/scheduling/make_appointment.json', (request) => {
    const needs_patient_confirmation = isStaff(signedInUser(platform, request));
    const input = inputOf(request);
    const health_doc_id = input.record('health_record').record('data').requiredText('document_id');
    const fields = { ...readSlot(input), state: 'unscheduled', health_doc_id, needs_patient_confirmation } as const;

    const { user, visit } = draftFrom(platform, request, 'provider_id', fields);
    moveVisit(platform, platform.data.visits.add(visit), 'scheduled', user);
    return { visit: visitAnswer(platform, visit) };
  });
}

export function addChangeRoutes(server: FastifyInstance, platform: Platform): void {
  function change(
    request: FastifyRequest,
    states: readonly VisitState[],
    read: (input: Input, visit: Visit) => Partial<Visit>,
  ) {
    const { user, visit, input } = visitRequest(platform, request);
    if (!states.includes(visit.state)) throw invalid(`The visit is ${visit.state}.`, 'visit-not-changeable');
    changeVisit(platform, user, visit, read(input, visit));
    return visitAnswer(platform, visit);
  }
  const notBegun = [...DRAFT_STATES, ...BOOKED_STATES];
  const idIn = (input: Input, name: string) => Number(input.requiredText(name));

  server.post('/api/v2/visits/:visitID/update_unscheduled_visit_scheduled_at', (request) =>
    change(request, ['unscheduled'], readSlot),
  );

  server.post('/api/v2/visits/:visitID/update_scheduled_visit_date', (request) =>
    change(request, ['unscheduled', ...BOOKED_STATES], readSlot),
  );

  server.put('/api/v2/scheduling/appointments/:visitID', (request) => ({
    visit: change(request, BOOKED_STATES, (input, visit) => {
      if (idIn(input, 'patient_id') !== visit.patient_id)
        throw invalid("A scheduled visit's patient can't be changed.");
      return {
        ...readSlot(input),
        preferred_physician_id: idIn(input, 'provider_id'),
        visit_type_id: idIn(input, 'visit_type_id'),
      };
    }),
  }));

  server.post('/api/v2/visits/:visitID/update_preferred_physician', (request) =>
    change(request, [...notBegun, 'submitted'], (input) => ({
      preferred_physician_id: idIn(input, 'preferred_physician_id'),
      prefers_first_available: input.flag('prefers_first_available'),
    })),
  );

  server.put('/api/v2/visits/:visitID/update_visit_type', (request) =>
    change(request, notBegun, (input) => ({ visit_type_id: idIn(input, 'visit_type_id') })),
  );

  server.put('/api/v2/visits/:visitID/update_patient', (request) =>
    change(request, DRAFT_STATES, (input) => ({
      patient_id: accessibleUser(platform, request, input.text('patient_id')).id,
    })),
  );

  server.put('/api/v2/visits/:visitID/reassign_visit_preferred_physician', (request) => {
    const { user, visit, input } = visitRequest(platform, request);
    if (!isStaff(user)) throw forbidden();
    if (FINISHED_STATES.includes(visit.state)) throw invalid('The visit is over.');
    const preferred_physician_id = idIn(input, 'preferred_physician_id');
    changeVisit(platform, user, visit, { preferred_physician_id, prefers_first_available: false });
    // Also where it was waiting already: this event is what brings it into the new provider's waiting room.
    if (visit.state === 'submitted' || TAKEN_STATES.includes(visit.state))
      moveVisit(platform, visit, 'submitted', user);
    return visitAnswer(platform, visit);
  });
}
