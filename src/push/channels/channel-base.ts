import type { PushEvent } from '#/core/records/push-events';
import { pauseBriefly } from '#/phone/device/brief-pause';
import type { DataStore, StoreState } from '#/store/data-store';
import { watchSession } from '#/store/reload';
import { type EventHandler, EventQueue } from '../event-queue';
import { Payload } from '../payload';
import type { PushApplication } from '../push-application';

const DUPLICATES_WINDOW_MS = 250;
const SUBSCRIBED = 'pusher:subscription_succeeded';

/** What a worker uses of the client's channel. */
export interface ChannelEvents {
  bind(eventName: string, listener: (data: unknown) => void): unknown;
  unbind(eventName: string, listener: (data: unknown) => void): unknown;
}

interface BindingOptions {
  /** Gives a key. Of a burst of events with one key, on whichever channel, only the last is handled. */
  preventDuplicates?: (payload: Payload) => string;
  /** A newer event makes the earlier ones pointless, also one that is being repeated. */
  onlyLatest?: boolean;
}

/** What drops each event that waits for a duplicate. */
const folds = new Map<string, () => void>();

function fold(key: string, work: () => void): void {
  folds.get(key)?.();
  const drop = pauseBriefly(() => {
    folds.delete(key);
    work();
  }, DUPLICATES_WINDOW_MS);
  folds.set(key, drop);
}

/** The worker of one subscribed channel: it turns the channel's events into changes of the store. */
export abstract class ChannelBase {
  private readonly unbinders: (() => void)[] = [];

  constructor(
    private readonly channel: ChannelEvents,
    protected readonly app: PushApplication,
  ) {}

  /** Binds the channel's events. */
  abstract start(): void;

  /** No further event is taken; work that has begun goes on. */
  stop(): void {
    for (const unbind of this.unbinders.splice(0)) unbind();
  }

  protected get store(): DataStore {
    return this.app.getStore();
  }

  protected get state(): StoreState {
    return this.store.getState();
  }

  /** Events about one visit are handled one at a time, in their order; what fails for want of an answer is repeated. */
  protected createEventBinding(eventName: PushEvent, handler: EventHandler, options?: BindingOptions): void {
    this.listen(eventName, this.createQueue(eventName, handler, options));
  }

  /**
   * At each subscription. For catching up: the service doesn't repeat what it sent before, neither between the first
   * loading of the data and the first subscription, nor while the connection was down.
   */
  protected onSubscribed(handler: () => unknown, options?: BindingOptions): void {
    this.listen(SUBSCRIBED, this.createQueue('subscribed', handler, { ...options, onlyLatest: true }));
  }

  /** Runs the work after a while, unless the user has signed out by then. */
  protected later(milliseconds: number, work: () => unknown): void {
    const isSameSession = watchSession(this.app);
    setTimeout(() => {
      if (isSameSession()) work();
    }, milliseconds);
  }

  private listen(eventName: string, listener: (data: unknown) => void): void {
    this.channel.bind(eventName, listener);
    this.unbinders.push(() => this.channel.unbind(eventName, listener));
  }

  private createQueue(
    eventName: string,
    handler: EventHandler,
    { preventDuplicates, onlyLatest }: BindingOptions = {},
  ) {
    const queue = new EventQueue(eventName, handler);
    let latest: Payload | undefined;
    return (data: unknown): void => {
      const payload = new Payload(data);
      latest = payload;
      const isSameSession = watchSession(this.app);
      const isWanted = () => isSameSession() && (!onlyLatest || latest === payload);
      const enqueue = () => queue.add({ payload, isWanted });
      if (preventDuplicates) fold(preventDuplicates(payload), enqueue);
      else enqueue();
    };
  }
}
