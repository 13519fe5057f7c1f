import type { FastifyInstance } from 'fastify';
import type { Area, Platform } from '../area';
import { isStaff } from '../data/user';
import { FINISHED_STATES } from '../data/visit';
import { callRequest } from '../guests/guests';
import { presentVisitToGuest } from '../guests/present-guest';
import { forbidden, invalid } from '../http/refusal';
import { isPatientSide, visitRequest } from './access';
import { addAttachmentRoutes } from './attachments';
import { addListRoutes } from './lists';
import { visitAnswer } from './present-visit';
import { addChangeRoutes, addCreationRoutes } from './requests';
import { seedVisits } from './seed';
import { addSummaryRoute } from './summary';
import { addTransitionRoutes, watchTheClock } from './transitions';

function addVisitRoutes(server: FastifyInstance, platform: Platform): void {
  server.get('/api/v2/visits/:visitID', (request) => {
    const { visit, guest } = callRequest(platform, request);
    return (guest ? presentVisitToGuest : visitAnswer)(platform, visit);
  });

  server.post('/api/v2/visits/:visitID/create_terms_agreement', (request) => {
    const { user, visit } = visitRequest(platform, request);
    if (!isPatientSide(platform, user, visit)) throw forbidden();
    visit.terms_agreed_at = new Date().toISOString();
    return { success: true };
  });

  server.post('/api/v2/visits/:visitID/confirm_scheduled_visit', (request) => {
    const { user, visit } = visitRequest(platform, request);
    if (!isPatientSide(platform, user, visit)) throw forbidden();
    visit.needs_patient_confirmation = false;
    return { success: true };
  });

  server.post('/api/v2/visits/:visitID/rate', (request) => {
    const { user, visit, input } = visitRequest(platform, request);
    if (isStaff(user) && user.role !== 'advocate') throw forbidden();
    if (!FINISHED_STATES.includes(visit.state)) throw invalid('The visit is not over yet.');
    visit.extras.visit_survey = input.record('visit_survey').fields.data;
    return { success: true };
  });
}

export const visitsArea: Area = {
  routes(server, platform) {
    addCreationRoutes(server, platform);
    addVisitRoutes(server, platform);
    addChangeRoutes(server, platform);
    addTransitionRoutes(server, platform);
    addAttachmentRoutes(server, platform);
    addListRoutes(server, platform);
    addSummaryRoute(server, platform);
    watchTheClock(server, platform);
  },
  seed: seedVisits,
};
