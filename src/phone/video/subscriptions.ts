import { useLayoutEffect, useState, useSyncExternalStore } from 'react';
import type { SubscriberProperties, SubscriberProps } from './video-types';

interface StreamView extends SubscriberProperties {
  streamId: string;
  hidden?: boolean;
}

/** How a stream is to be received, all its views considered. */
export interface Reception extends Required<SubscriberProperties> {
  /** The view that has the picture and the events. None while no view shows the stream. */
  owner?: symbol;
}

const volumeOf = ({ subscribeToAudio, audioVolume = 100 }: SubscriberProperties) =>
  subscribeToAudio ? audioVolume : 0;

/** The streams that the app receives and the views that show them. A stream is received once, however many do. */
export class Subscriptions {
  private readonly streams = new Map<string, SubscriberProperties>();
  private readonly views = new Map<symbol, StreamView>();
  private readonly listeners = new Set<() => void>();
  private version = 0;

  readonly add = (streamId: string, properties: SubscriberProperties): void => {
    this.streams.set(streamId, properties);
    this.announce();
  };

  readonly remove = (streamId: string): void => {
    if (this.streams.delete(streamId)) this.announce();
  };

  readonly listen = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };

  readonly getVersion = (): number => this.version;

  setView(key: symbol, view: StreamView | undefined): void {
    if (view) this.views.set(key, view);
    else this.views.delete(key);
    this.announce();
  }

  /** As loud as the loudest view asks, so that a silent preview doesn't silence the call. None unless subscribed. */
  receptionOf(streamId: string): Reception | undefined {
    const subscribed = this.streams.get(streamId);
    if (!subscribed) return undefined;

    const views = [...this.views].filter(([, view]) => view.streamId === streamId);
    const [owner, shown] = views.find(([, view]) => !view.hidden) ?? views[0] ?? [];
    const wishes = views.length > 0 ? views.map(([, view]) => view) : [subscribed];
    return {
      owner,
      subscribeToAudio: wishes.some((wish) => wish.subscribeToAudio),
      subscribeToVideo: (shown ?? subscribed).subscribeToVideo,
      audioVolume: Math.max(...wishes.map(volumeOf)),
    };
  }

  private announce(): void {
    this.version++;
    for (const listener of this.listeners) listener();
  }
}

/** Draws again whenever a reception may have changed. */
export function useSubscriptions(subscriptions: Subscriptions): void {
  useSyncExternalStore(subscriptions.listen, subscriptions.getVersion);
}

/** Enters a view among those of its stream. Answers the reception while this view is its owner. */
export function useOwnedReception(subscriptions: Subscriptions, props: SubscriberProps): Reception | undefined {
  const { streamId } = props.stream;
  const { hidden } = props;
  const { subscribeToAudio, subscribeToVideo, audioVolume } = props.properties;
  const [key] = useState(() => Symbol('view'));

  useLayoutEffect(() => {
    subscriptions.setView(key, { streamId, hidden, subscribeToAudio, subscribeToVideo, audioVolume });
  }, [subscriptions, key, streamId, hidden, subscribeToAudio, subscribeToVideo, audioVolume]);
  useLayoutEffect(() => () => subscriptions.setView(key, undefined), [subscriptions, key]);

  useSubscriptions(subscriptions);
  const reception = subscriptions.receptionOf(streamId);
  return reception?.owner === key ? reception : undefined;
}

export const subscriptions = new Subscriptions();
