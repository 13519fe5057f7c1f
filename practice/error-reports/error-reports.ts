import { type Area, areaState } from '../area';
import { randomHex } from '../data/tokens';
import { Input, inputOf } from '../http/input';
import { invalid } from '../http/refusal';
import { scopeOf } from '../http/request-scope';

/** An Airbrake notice. */
export interface ErrorReport {
  errors: { type?: string; message?: string }[];
  context?: Record<string, unknown>;
  params?: Record<string, unknown>;
}

const reportsOf = areaState((): { scope: string; notice: object }[] => []);

export const errorReportsArea: Area = {
  routes(server, platform) {
    server.post('/errors/api/v3/projects/:projectID/notices', (request, reply) => {
      const notice = new Input(request.body);
      if (notice.list('errors').length === 0) throw invalid('The notice holds no errors.');
      reportsOf(platform).push({ scope: scopeOf(platform, request), notice: notice.fields });
      return reply.code(201).send({ id: randomHex(16) });
    });
  },

  switches(server, platform) {
    server.get('/error-reports', (request) => {
      const scope = inputOf(request).text('practice');
      return reportsOf(platform)
        .filter((report) => report.scope === scope)
        .map((report) => report.notice);
    });
  },
};
