import type { Area } from '../area';
import { TAKEN_STATES, type VisitState } from '../data/visit';
import { inputOf } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { visitRequest } from '../visits/access';
import { presentVisit } from '../visits/present-visit';

const SIGNABLE_STATES: readonly VisitState[] = [...TAKEN_STATES, 'completed', 'paid'];

/** Where the practices' triggers deliver: the local stand-in for a practice's own records system. */
export const RECORDS_SYSTEM_PATH = '/records-system';

export const chartsArea: Area = {
  routes(server, platform) {
    server.post('/api/v2/visits/:visitID/sign', (request) => {
      const { user, visit } = visitRequest(platform, request);
      if (user.id !== visit.preferred_physician_id) throw forbidden();
      if (!SIGNABLE_STATES.includes(visit.state)) throw invalid(`The visit is ${visit.state}, so it can't be signed.`);
      visit.extras.signed_at ??= new Date().toISOString();
      return presentVisit(platform, visit);
    });

    server.post(RECORDS_SYSTEM_PATH, (request) => {
      platform.print(`The practice's records system received: ${JSON.stringify(inputOf(request).fields)}`);
      return { received: true };
    });
  },
};
