import { trackPendingChange } from '#/core/pending-changes';
import { hashString } from '#/core/utils/digest';
import { createResolvable, type Resolvable } from '#/core/utils/promises';
import { device } from '#/phone/device/device';
import { platform } from '#/phone/device/platform';
import type { API } from '../api';
import { APIEngine } from '../engine';
import { type AnalyticsEvent, generateEventName } from './analytics-event';
import type { DeviceFacts, QueueEntry } from './analytics-record';
import { analyticsRoutes } from './analytics-routes';

const QUIET_TIME = 2500;
const FULL_BATCH = 20;

export interface AnalyticsOptions {
  /** The sinks that get each batch, in order. Only our own unless given. */
  analyticsEngines?: readonly AnalyticsSink[];
}

type AnalyticsSink = 'Ombrix' | 'Google';

interface Batch {
  entries: QueueEntry[];
  /** Resolves with each request's answer or failure; never rejects. */
  sent: Resolvable<unknown[]>;
}

/** Gathers usage events into batches. Nothing waits for it, and none of its failures reaches the user. */
export class AnalyticsAPIEngine extends APIEngine {
  protected readonly invalidResponseText = 'Analytics API Error: Server returned an invalid response';
  /** Known once the engine has started. */
  private deviceID?: string;
  private readonly sinks: readonly AnalyticsSink[];
  private openBatch?: Batch;
  private flushTimer?: ReturnType<typeof setTimeout>;
  private readonly unsettled = new Set<Promise<unknown[]>>();

  constructor(api: API, { analyticsEngines = ['Ombrix'] }: AnalyticsOptions = {}) {
    super(api);
    this.sinks = analyticsEngines;
  }

  override async start(): Promise<void> {
    this.deviceID = await device.getUniqueID();
  }

  getDeviceFacts(): DeviceFacts {
    if (this.deviceID === undefined) return {};
    return {
      obfuscatedID: hashString(this.deviceID).toUpperCase(),
      systemName: device.getSystemName(),
      systemVersion: device.getSystemVersion(),
      userAgent: device.getUserAgent(),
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

  /** The sinks' addresses are configured whole. */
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
    const requests = this.sinks.flatMap((sink) =>
      sink === 'Google' ? this.sendGoogleEvents(entries) : this.sendOmbrixEvents(entries),
    );
    const outcomes = await Promise.all(requests.map((request) => request.catch((failure: unknown) => failure)));
    this.unsettled.delete(sent);
    sent.resolve(outcomes);
  }

  private sendOmbrixEvents(events: QueueEntry[]): Promise<unknown> {
    return this.callRoute(analyticsRoutes.logOmbrixEvents, { events });
  }

  private sendGoogleEvents(entries: QueueEntry[]): Promise<unknown>[] {
    return entries.map((entry) => this.callRoute(analyticsRoutes.logGoogleEvent, entry));
  }
}
