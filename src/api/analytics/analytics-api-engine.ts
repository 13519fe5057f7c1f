import { trackPendingChange } from '#/core/pending-changes';
import { hashString } from '#/core/utils/digest';
import { createResolvable, type Resolvable } from '#/core/utils/promises';
import { device } from '#/phone/device';
import { platform } from '#/phone/platform';
import { APIEngine } from '../engine';
import { routeFactory } from '../route';
import { configuredURL } from '../route-url';
import { type AnalyticsEvent, generateEventName } from './analytics-event';
import {
  type AnalyticsRecord,
  buildAnalyticsRecord,
  type DeviceFacts,
  findMissingKey,
  type QueueEntry,
} from './analytics-record';

const QUIET_TIME = 2500;
const FULL_BATCH = 20;

interface Batch {
  entries: QueueEntry[];
  /** Resolves with the sink's answer or its failure; never rejects. */
  sent: Resolvable<unknown[]>;
}

const logOmbrixEvents = routeFactory<AnalyticsAPIEngine>()<{ events: QueueEntry[] }, { success?: boolean }>({
  method: 'POST',
  url: (_args, { engine }) => {
    const endpoint = engine.getConfigValue('services.ombrix.analytics.apiEndpoint', '');
    if (!endpoint) throw new Error('Anayltics API endpoint is invalid. Aborting.');
    return configuredURL(endpoint);
  },
  headers: { 'Content-Type': 'application/json' },
  data: ({ events }, { engine }) => engine.buildAnalyticsData(events),
  mutator: (answer, call) => (answer.success ? answer : call.throwError(call.response)),
});

/** Gathers usage events into batches. Nothing waits for it, and none of its failures reaches the user. */
export class AnalyticsAPIEngine extends APIEngine {
  protected readonly invalidResponseText = 'Analytics API Error: Server returned an invalid response';
  private deviceFacts: DeviceFacts = {};
  private openBatch?: Batch;
  private flushTimer?: ReturnType<typeof setTimeout>;
  private readonly unsettled = new Set<Promise<unknown[]>>();

  override async start(): Promise<void> {
    this.deviceFacts = {
      obfuscatedID: hashString(await device.getUniqueID()).toUpperCase(),
      systemName: device.getSystemName(),
      systemVersion: device.getSystemVersion(),
      model: device.getModel(),
    };
  }

  override async stop(): Promise<void> {
    await this.flushEventQueue();
  }

  /** Queues an event. The promise resolves once its batch has been sent. */
  event(eventData: AnalyticsEvent): Promise<unknown[]> {
    const name = generateEventName(eventData);
    if (platform.isDebugMode()) console.log(`Got analytics event: ${name}`);

    this.openBatch ??= this.createBatch();
    const { entries, sent } = this.openBatch;
    // No copy is needed: the manager replaces its configuration, it never changes one.
    entries.push({ name, eventData, timestamp: Date.now(), config: this.getAPI().getConfigManager().getConfig() });

    clearTimeout(this.flushTimer);
    this.flushTimer = setTimeout(() => void this.flushEventQueue(), entries.length >= FULL_BATCH ? 0 : QUIET_TIME);
    return sent;
  }

  /** Sends the open batch now, and resolves when every batch under way has been sent. */
  flushEventQueue(): Promise<unknown[][]> {
    const batch = this.openBatch;
    clearTimeout(this.flushTimer);
    this.openBatch = undefined;
    if (batch) void this.send(batch);
    return Promise.all(this.unsettled);
  }

  buildAnalyticsData(entries: QueueEntry[]): AnalyticsRecord[] {
    const config = this.getAPI().getConfigManager().getConfig();
    return entries
      .map((entry) => buildAnalyticsRecord(entry, config, this.deviceFacts))
      .filter((record) => {
        const missing = findMissingKey(record);
        if (missing) console.warn(`Error sending analytic event: "${missing}" is required (${record.event})`);
        return !missing;
      });
  }

  /** The sink's address is configured whole. */
  protected getBaseURL(): string {
    return '';
  }

  private createBatch(): Batch {
    const sent = createResolvable<unknown[]>();
    this.unsettled.add(sent);
    trackPendingChange(sent);
    return { entries: [], sent };
  }

  private async send({ entries, sent }: Batch): Promise<void> {
    const outcome = await this.callRoute(logOmbrixEvents, { events: entries }).catch((failure: unknown) => failure);
    this.unsettled.delete(sent);
    sent.resolve([outcome]);
  }
}
