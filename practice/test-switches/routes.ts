/*
 * Gives tests control over a running platform through HTTP routes, and hooks into ordinary traffic
 * to log it and play faults. The data switches make practices and change visits, preferences and
 * sessions; the traffic switches read the log and fill or clear the fault lists. Both sides meet
 * in maps kept per platform and keyed by scope, which the switches address by practice handle.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Area, Platform } from '../area';
import type { Practice } from '../data/practice';
import type { VisitState } from '../data/visit';
import { inputOf } from '../http/input';
import { notFound } from '../http/refusal';
import { scopeOf } from '../http/request-scope';
import { moveVisit } from '../visits/announce';
import { faultsByScope, playFault } from './faults';
import { makePractice, makersByHandle } from './make-practice';
import type { FaultPlan, PracticePlan, VisitPlan } from './plans';
import { logRequest, requestsByScope } from './request-log';

const handleOf = (request: FastifyRequest) => inputOf(request).text('handle');

function addDataSwitches(server: FastifyInstance, platform: Platform): void {
  const { data } = platform;

  function practiceOf(request: FastifyRequest): Practice {
    return data.practices.require(data.practiceByHandle(handleOf(request))?.id);
  }

  server.post<{ Body: PracticePlan }>('/practices', (request) => makePractice(platform, request.body));

  server.patch('/practices/:handle/preferences', (request) => {
    const practice = practiceOf(request);
    // Merges only at the top level: a nested object that is sent replaces the stored one whole.
    practice.preferences = { ...practice.preferences, ...inputOf(request).record('preferences').fields };
    return { success: true };
  });

  server.get('/practices/:handle/users', (request) =>
    data.membersOf(practiceOf(request)).map(({ password: _password, ...user }) => user),
  );

  server.get('/practices/:handle/visits', (request) => {
    const { id } = practiceOf(request);
    return data.visits.filter((visit) => visit.practice_id === id);
  });

  server.post<{ Body: VisitPlan }>('/practices/:handle/visits', (request) => {
    // Only practices built by makePractice have a maker, so others are refused here even if they
    // exist.
    const maker = makersByHandle(platform).get(handleOf(request));
    if (!maker) throw notFound('Made practice');
    const visit = maker.addVisit(request.body);
    // Visits in a practice's first plan are only staged; one added later also goes through
    // moveVisit, with the state it already has.
    moveVisit(platform, visit, visit.state);
    return visit;
  });

  server.put<{ Body: { state: VisitState; initiatorID?: number } }>('/visits/:visitID/state', (request) => {
    const visit = data.visits.require(inputOf(request).text('visitID'));
    moveVisit(platform, visit, request.body.state, data.users.get(request.body.initiatorID));
    return visit;
  });

  server.delete('/users/:userID/sessions', (request) => {
    data.endSessionsOf(data.users.require(inputOf(request).text('userID')));
    return { success: true };
  });
}

function addTrafficSwitches(server: FastifyInstance, platform: Platform): void {
  const faults = faultsByScope(platform);

  server.get('/practices/:handle/requests', (request) => requestsByScope(platform).get(handleOf(request)) ?? []);

  server.post<{ Body: FaultPlan }>('/practices/:handle/faults', (request) => {
    // Appended, since playFault takes the first match: faults for the same route play in the order
    // they were posted. The posted object itself is stored, and its times is counted down in
    // place.
    faults.set(handleOf(request), [...(faults.get(handleOf(request)) ?? []), request.body]);
    return { success: true };
  });

  // Drops the whole list, spent faults included; cleared is false when there was no list.
  server.delete('/practices/:handle/faults', (request) => ({
    success: true,
    cleared: faults.delete(handleOf(request)),
  }));
}

export const testSwitchesArea: Area = {
  routes(server, platform) {
    // Runs after the body is parsed, which the log needs, and before the route's handler, which a
    // fault has to forestall.
    server.addHook('preHandler', async (request, reply) => {
      // The switches themselves and requests served by the catch-all route are neither logged nor
      // made to fail.
      const isSwitchOrFile = request.url.startsWith('/__test/') || request.routeOptions.url === '/*';
      const scope = isSwitchOrFile ? '' : scopeOf(platform, request);
      if (!scope) return;
      // Logged before the fault is played, so failed calls show up in the log as well.
      logRequest(platform, scope, request, reply);
      // Returning the reply tells Fastify that the request is answered, so the handler doesn't
      // run.
      if (await playFault(platform, scope, request, reply)) return reply;
    });
  },

  switches(server, platform) {
    addDataSwitches(server, platform);
    addTrafficSwitches(server, platform);
  },
};
