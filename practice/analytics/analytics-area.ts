import { type Area, areaState } from '../area';
import { Input, inputOf } from '../http/input';
import { Refusal } from '../http/refusal';

const MAX_KEPT_RECORDS = 20_000;

const recordsOf = areaState((): Input[] => []);

export const analyticsArea: Area = {
  routes(server, platform) {
    server.post('/bulk/events', async ({ body }) => {
      const batch = Array.isArray(body) ? body.map((record) => new Input(record)) : undefined;
      if (!batch?.every((record) => record.text('event') && record.text('timestamp'))) {
        const error = 'Expected a list of events, each with a name and a time.';
        throw new Refusal(422, error, { success: false, error });
      }
      const records = recordsOf(platform);
      records.push(...batch);
      records.splice(0, records.length - MAX_KEPT_RECORDS);
      return { success: true };
    });

    // Like the real collector, it takes any hit and tells nothing about it.
    server.get('/collect', async (_request, reply) => reply.code(204).send());
  },

  switches(server, platform) {
    server.get('/analytics', async (request) => {
      const handle = inputOf(request).text('practice');
      const records = recordsOf(platform).filter((record) => !handle || record.text('practice_handle') === handle);
      return records.map((record) => record.fields);
    });
  },
};
