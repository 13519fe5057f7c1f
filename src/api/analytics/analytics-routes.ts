/*
 * Defines the two requests that carry events out: a GET per event for Google, and one POST with
 * the whole batch for our own sink. The engine's `send` calls them, and only then are records and
 * hits built from the entries queued earlier.
 */
import { routeFactory } from '../route';
import { buildURL, configuredURL } from '../route-url';
import type { AnalyticsAPIEngine } from './analytics-api-engine';
import { type AnalyticsRecord, buildAnalyticsRecord, findMissingKey, type QueueEntry } from './analytics-record';
import { buildGoogleHit } from './google-hit';

const route = routeFactory<AnalyticsAPIEngine>();

/**
 * Used as a filter, but it also warns once for each record it drops. The warning names just the
 * key and the event, which keeps configuration values out of the log.
 */
function isComplete(record: AnalyticsRecord): boolean {
  const missing = findMissingKey(record);
  if (missing) console.warn(`Error sending analytic event: "${missing}" is required (${record.event})`);
  return !missing;
}

export const analyticsRoutes = {
  logGoogleEvent: route<QueueEntry, unknown>({
    required: ['name'],
    url: (_entry, { engine }) =>
      configuredURL(buildURL(engine.getConfigValue('services.googleAnalytics.host', ''), 'collect')),
    headers: (_entry, { engine }) => ({
      'Content-Type': 'application/x-www-form-urlencoded',
      'User-Agent': engine.getDeviceFacts().userAgent,
    }),
    data: (entry, { api, engine }) =>
      buildGoogleHit(entry, api.getConfigManager().getConfig(), engine.getDeviceFacts()),
  }),

  logOmbrixEvents: route<{ events: QueueEntry[] }, { success?: boolean }>({
    required: ['events'],
    method: 'POST',
    url: (_args, { engine }) => {
      const endpoint = engine.getConfigValue('services.ombrix.analytics.apiEndpoint', '');
      if (!endpoint) throw new Error('Anayltics API endpoint is invalid. Aborting.');
      return configuredURL(endpoint);
    },
    headers: { 'Content-Type': 'application/json' },
    data: ({ events }, { api, engine }) => {
      // Read once, so that all records of a batch share one location.
      const config = api.getConfigManager().getConfig();
      const device = engine.getDeviceFacts();
      return events.map((entry) => buildAnalyticsRecord(entry, config, device)).filter(isComplete);
    },
    // An answer without a true `success` fails the call, even when the request itself went
    // through.
    mutator: (answer, call) => (answer.success ? answer : call.throwError(call.response)),
  }),
};
