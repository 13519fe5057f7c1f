import { capitalize } from '#/core/utils/text';
import { nextTick } from '#/framework/component/next-tick';
import type { Action, ActionResult, HasAction } from '#/framework/component/types';
import type { AwaitingStates } from './component-props';
import { Feedback } from './feedback';

const WAITING_KEY = /^awaiting[A-Z]/;
/** Long enough for the next action to start before the waiting view drops. */
const WAITING_VIEW_LINGER = 50;

const toWaitingKey = (name: string) => `awaiting${capitalize(name)}`;

/** Runs a component's work under waiting counters, which live in its state as `awaiting<Name>`. */
export class Actions extends Feedback {
  /**
   * Runs the method `<name>Action` while the counter `data`, or the one given, is raised. A failure is shown in a
   * toast and passed on, so a caller that catches it must not show it again. A new run takes that toast down.
   */
  runAction<T, Name extends string>(
    this: HasAction<T, Name>,
    action: Name | { name: Name; awaiting?: string },
    ...args: Parameters<Action<T, Name>>
  ): ActionResult<T, Name>;
  runAction(action: string | { name: string; awaiting?: string }, ...args: unknown[]): Promise<unknown> {
    const { name, awaiting = 'data' } = typeof action === 'string' ? { name: action } : action;
    return start(this, name, awaiting, args);
  }

  runDataAction<T, Name extends string>(
    this: HasAction<T, Name>,
    name: Name,
    ...args: Parameters<Action<T, Name>>
  ): ActionResult<T, Name>;
  runDataAction(name: string, ...args: unknown[]): Promise<unknown> {
    return start(this, name, 'data', args);
  }

  runTransitionAction<T, Name extends string>(
    this: HasAction<T, Name>,
    name: Name,
    ...args: Parameters<Action<T, Name>>
  ): ActionResult<T, Name>;
  runTransitionAction(name: string, ...args: unknown[]): Promise<unknown> {
    return start(this, name, 'transition', args);
  }

  /** Waits as the loads of a `DataSource` do, so its list shows the loading row. */
  runDataSourceAction<T, Name extends string>(
    this: HasAction<T, Name>,
    name: Name,
    ...args: Parameters<Action<T, Name>>
  ): ActionResult<T, Name>;
  runDataSourceAction(name: string, ...args: unknown[]): Promise<unknown> {
    return start(this, name, 'dataSource', args);
  }

  /** Waits under the action's own name. */
  runNamedAction<T, Name extends string>(
    this: HasAction<T, Name>,
    name: Name,
    ...args: Parameters<Action<T, Name>>
  ): ActionResult<T, Name>;
  runNamedAction(name: string, ...args: unknown[]): Promise<unknown> {
    return start(this, name, name, args);
  }

  /** Runs the work on the next tick under a counter. Unlike an action it shows no toast and reports nothing. */
  waitOn<Result>(name: string, work: () => Result | PromiseLike<Result>): Promise<Result> {
    this.findApp()?.popFailure({ componentClass: this.constructor, action: undefined });
    return nextTick(async () => {
      this.setAwaiting(name);
      try {
        return await work.call(this);
      } finally {
        this.unsetAwating(name);
      }
    });
  }

  setAwaiting(name: string): void {
    const counter: unknown = this._runtime.state[toWaitingKey(name)];
    this.forceUpdate();
    setCounter(this, name, typeof counter === 'number' ? counter + 1 : 1, false);
  }

  unsetAwating(name: string, delay = WAITING_VIEW_LINGER): void {
    const key = toWaitingKey(name);
    const counter: unknown = this._runtime.state[key];
    setCounter(this, name, typeof counter === 'number' ? Math.max(counter - 1, 0) : 0, true);
    this.delay(() => this.forceUpdate(), delay, `_${key}ClearDelay`);
  }

  getAwaitingStates(): AwaitingStates {
    const counters = Object.entries(this._runtime.state).filter(([key]) => WAITING_KEY.test(key));
    return Object.fromEntries(counters.map(([key, counter]) => [key, Boolean(counter)]));
  }

  /** Whether any of the named counters is raised; without names, any at all. */
  isWaiting(...names: string[]): boolean {
    if (names.length === 0) return Object.values(this.getAwaitingStates()).includes(true);
    return names.some((name) => this._runtime.state[toWaitingKey(name)]);
  }

  /** A ready `onAwaitingStateChange` for a child, whose waiting this component then mirrors. */
  proxyAwaitingStates(previous: AwaitingStates, current: AwaitingStates, name: string): void {
    // Told by what the child's counter was: when overlapping work ends, its current state is still "waiting".
    if (current[toWaitingKey(name)] && !previous[toWaitingKey(name)]) this.setAwaiting(name);
    else this.unsetAwating(name, 0);
  }
}

function setCounter(component: Actions, name: string, count: number, wasWaiting: boolean) {
  const key = toWaitingKey(name);
  component._runtime.mergeState({ [key]: count });
  const current = component.getAwaitingStates();
  component.props.onAwaitingStateChange?.({ ...current, [key]: wasWaiting }, current, name);
}

function start(component: Actions, name: string, awaiting: string, args: unknown[]): Promise<unknown> {
  const outcome = perform(component, name, awaiting, args);
  // The person has been told of a failure, so a caller that does not wait leaves no unhandled rejection.
  outcome.catch(() => {});
  return outcome;
}

async function perform(component: Actions, name: string, awaiting: string, args: unknown[]): Promise<unknown> {
  const method: unknown = Reflect.get(component, `${name}Action`);
  if (typeof method !== 'function') {
    console.warn(`Action [${name}] does not exist. Ignoring.`);
    return Promise.reject();
  }
  const report = (action: string) =>
    component.triggerAnalyticsEvent({ action, actionTarget: name, targetType: 'action' });
  component._latestAction = name;
  component.getApp().popFailure(component.getToastOrigin());
  component.setAwaiting(awaiting);
  try {
    const result: unknown = await method.apply(component, args);
    report('succeeded');
    return result;
  } catch (error) {
    component._latestAction = name;
    component.showToastError(error);
    report('failed');
    throw error;
  } finally {
    component.unsetAwating(awaiting);
  }
}
