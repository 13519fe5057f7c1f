import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { ThemeTable } from '#/core/theme/theme-properties';
import { mixinFactory } from './component-factory';

/**
 * Every event, with the arguments of its listeners. An area with events of its own adds them from its module:
 * `declare module '#/component/events' { interface EventArguments { … } }`.
 */
export interface EventArguments {
  themeUpdated: [theme: ThemeTable];
  /** A patient's appointment is due and nobody has begun it: the moment to alert them. `user` is its provider. */
  visitImpending: [details: { visit: VisitRecord; user: UserRecord | undefined }];
  /** The app is shown again. What it holds may be out of date by hours. */
  cameToFront: [];
  /** A practice's push channel has been joined, at first or again. Nothing is repeated that it told before. */
  practiceJoined: [];
  /** An appointment that the app doesn't hold was booked, or given to another provider. */
  appointmentPlaced: [];
  /** The own push channel has been joined, at first or again. What it told before that was missed. */
  pushSubscribed: [];
}

export type EventName = keyof EventArguments;
export type Listener<Name extends EventName> = (...args: EventArguments[Name]) => unknown;

export interface Emitter {
  emit<Name extends EventName>(event: Name, ...args: EventArguments[Name]): boolean;
  on<Name extends EventName>(eventName: Name, listener: Listener<Name>): void;
  off<Name extends EventName>(eventName: Name, listener: Listener<Name>): void;
}

/** An event's name, or its name together with the emitter to send it on. */
export type EventAddress<Name extends EventName> = Name | { eventName: Name; target?: Emitter };

interface Binding {
  eventName: EventName;
  listener: unknown;
  target: Emitter;
  /** What the target holds. One of its own for each binding, since two components may pass the same listener. */
  registered: (...args: unknown[]) => unknown;
}

/** Makes a component an event emitter. The listeners that it adds, here or on another target, end with it. */
export const Events = mixinFactory(
  'Events',
  ({ Parent }) =>
    class Events extends Parent {
      // Replaced, never changed, so that a running emission keeps the listeners it began with.
      private eventBindings: Binding[] = [];

      override componentUnmounting(): void {
        this.off();
        super.componentUnmounting();
      }

      /** Where an event is emitted and listened to. */
      eventsGetTarget(_eventName: EventName): Emitter {
        return this;
      }

      _getEventNameAndTarget<Name extends EventName>(event: EventAddress<Name>): { eventName: Name; target: Emitter } {
        const eventName = typeof event === 'object' ? event.eventName : event;
        const target = typeof event === 'object' ? event.target : undefined;
        return { eventName, target: target ?? this.eventsGetTarget(eventName) };
      }

      /** Runs the listeners at once, in the order they were added. Answers whether there were any. */
      emit<Name extends EventName>(event: EventAddress<Name>, ...args: EventArguments[Name]): boolean {
        const { eventName, target } = this._getEventNameAndTarget(event);
        if (target !== this) return target.emit(eventName, ...args);

        const own = this.eventBindings.filter((binding) => binding.eventName === eventName && binding.target === this);
        for (const { registered } of own) registered(...args);
        return own.length > 0;
      }

      on<Name extends EventName>(eventName: Name, listener: Listener<Name>, target?: Emitter): void {
        const binding: Binding = {
          eventName,
          listener,
          target: target ?? this.eventsGetTarget(eventName),
          registered: (...args) => Reflect.apply(listener, undefined, args),
        };
        this.eventBindings = [...this.eventBindings, binding];
        if (binding.target !== this) binding.target.on(eventName, binding.registered);
      }

      /** Removes what this component added: everything, the listeners of one event, or one listener. */
      off<Name extends EventName>(eventName?: Name, listener?: Listener<Name>): void {
        const matches = (binding: Binding) =>
          (!eventName || binding.eventName === eventName) && (!listener || binding.listener === listener);
        const removed = this.eventBindings.filter(matches);
        this.eventBindings = this.eventBindings.filter((binding) => !matches(binding));
        for (const { target, eventName: name, registered } of removed)
          if (target !== this) target.off(name, registered);
      }
    },
);
