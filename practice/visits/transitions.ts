import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import { authorizePayment } from '../billing/charges';
import { isStaff, type User } from '../data/user';
import { BOOKED_STATES, DRAFT_STATES, FINISHED_STATES, TAKEN_STATES, type Visit, type VisitState } from '../data/visit';
import { headerOf } from '../http/input';
import { forbidden, invalid, notFound } from '../http/refusal';
import { settingsFor } from '../visit-types/offers';
import { visitRequest } from './access';
import { moveVisit, reassignVisit } from './announce';
import { checkParties, checkTime } from './booking';
import { mayTakeOver } from './first-available';

const CLOCK_TICK_MS = 500;

interface Step {
  from: readonly VisitState[];
  to: VisitState;
  /** Who of those who see the visit may take the step. Without it, all of them. */
  by?: (user: User, visit: Visit, platform: Platform) => boolean;
  /** Asks whether the patient's card will pay. On the patient's side, where another can be given. */
  needsPayment?: boolean;
}

const itsProvider = (user: User, visit: Visit) => user.id === visit.preferred_physician_id;
const anyProviderWanted = (user: User, visit: Visit, platform: Platform) =>
  itsProvider(user, visit) || mayTakeOver(platform, user, visit);
/** The patient, the guarantor, or an advocate who sits with the patient. */
const patientSide = (user: User) => !isStaff(user) || user.role === 'advocate';

function mayCancel(user: User, visit: Visit, platform: Platform): boolean {
  if (isStaff(user) || DRAFT_STATES.includes(visit.state)) return true;
  const settings = settingsFor(platform, visit.visit_type_id, visit.preferred_physician_id);
  return visit.state === 'scheduled'
    ? settings.scheduled_visits_cancelable_for_patients !== false
    : !settings.forbid_patient_cancelations;
}

const UNDER_WAY: readonly VisitState[] = [...BOOKED_STATES, 'submitted', ...TAKEN_STATES];

const STEPS = new Map<string, Step>([
  ['submit', { from: ['unsubmitted'], to: 'submitted' }],
  ['schedule', { from: ['unscheduled'], to: 'scheduled' }],
  ['begin_impending', { from: ['impending'], to: 'submitted', by: patientSide, needsPayment: true }],
  ['confirm', { from: ['submitted', 'impending'], to: 'confirmed', by: anyProviderWanted }],
  ['initiate', { from: ['confirmed'], to: 'pending', by: itsProvider }],
  ['start', { from: ['pending'], to: 'active', by: patientSide, needsPayment: true }],
  ['requeue', { from: TAKEN_STATES, to: 'submitted', by: isStaff }],
  ['reschedule', { from: UNDER_WAY, to: 'unscheduled' }],
  ['end', { from: TAKEN_STATES, to: 'completed' }],
  ['cancel', { from: [...DRAFT_STATES, ...UNDER_WAY], to: 'canceled', by: mayCancel }],
]);

function takeStep(platform: Platform, request: FastifyRequest, name: string) {
  const { user, visit } = visitRequest(platform, request);
  const step = STEPS.get(name);
  if (!step) throw notFound('Transition');
  if (step.by && !step.by(user, visit, platform)) throw forbidden();

  // A step may come twice: from both sides, or again after its answer was lost.
  const isDone = visit.state === step.to || (name === 'end' && FINISHED_STATES.includes(visit.state));
  if (!isDone) {
    if (!step.from.includes(visit.state)) throw invalid(`The visit is ${visit.state}.`, 'visit-not-changeable');
    if (name === 'submit' || name === 'schedule') checkParties(platform, visit);
    if (name === 'schedule') checkTime(platform, user, visit, visit);
    if (step.needsPayment) authorizePayment(platform, visit);
    if (name === 'confirm') reassignVisit(platform, visit, user);

    const system = headerOf(request, 'platform');
    if (system && !visit.platforms.includes(system)) visit.platforms.push(system);
    moveVisit(platform, visit, step.to, user);
  }
  return { success: true, state: visit.state };
}

export function addTransitionRoutes(server: FastifyInstance, platform: Platform): void {
  server.put<{ Params: { step: string } }>('/api/v2/visits/:visitID/transition/:step', (request) =>
    takeStep(platform, request, request.params.step),
  );
  server.post('/api/v2/visits/:visitID/cancel_visit', (request) => takeStep(platform, request, 'cancel'));
}

/** Makes scheduled visits impending when their time comes. */
export function watchTheClock(server: FastifyInstance, platform: Platform): void {
  const isDue = (visit: Visit) => visit.state === 'scheduled' && Date.parse(visit.scheduled_at ?? '') <= Date.now();
  const timer = setInterval(() => {
    for (const visit of platform.data.visits.filter(isDue)) moveVisit(platform, visit, 'impending');
  }, CLOCK_TICK_MS);
  timer.unref();
  server.addHook('onClose', async () => clearInterval(timer));
}
