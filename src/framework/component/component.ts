import { Children, type ReactNode } from 'react';
import { type DelayHandle, Delays, SPENT_DELAY, type Timer } from './delays';
import { Memo } from './memo';
import { withDefaults } from './props';
import { awaitID, findByID, getFocussed, setFocussed } from './registry';
import { Runtime } from './runtime';
import type { CallbackName, CallbackOf, HasState, Values } from './types';

export interface FrameworkProps {
  /** Makes the component findable with `getComponentReferenceByID`. */
  id?: string;
  children?: unknown;
}

/** The root of every component class: hooks, state, timers, remembered results and references. */
export class Component {
  declare readonly props: FrameworkProps;
  declare readonly context: object;
  /** For the framework alone. */
  declare readonly _runtime: Runtime;

  constructor(props: object, context: object) {
    this._runtime = new Runtime(this, props);
    this.props = withDefaults(props, this._runtime.facts.defaultProps);
    this.context = context;
  }

  /** The first hook: class fields and properties are there, the state is not yet. */
  construct(): void {}

  /** Turns the given properties, defaults included, into `this.props`. Runs when they change. */
  resolveProps(props: this['props']): this['props'] {
    const { resolvableProps } = this._runtime.facts;
    const formats = this.formatPropValue !== Component.prototype.formatPropValue;
    if (!formats && resolvableProps.length === 0) return props;
    const resolved: Values = { ...props };
    for (const name of resolvableProps) {
      if (typeof resolved[name] === 'function') resolved[name] = resolved[name].call(this);
    }
    if (formats) for (const name in resolved) resolved[name] = this.formatPropValue(name, resolved[name]);
    return resolved;
  }

  formatPropValue(_name: string, value: unknown): unknown {
    return value;
  }

  /** For the component base alone: supplies `resolveState` with its arguments. */
  _resolveState(_initial: boolean): object {
    return {};
  }

  /** For the component base alone: subscribes to the outside, once the component is certain to stay. */
  _connect(): void {}

  /** At the start `previous` is empty. */
  onPropsUpdated(_props: this['props'], _previous: Partial<this['props']>, _initial: boolean): void {}

  /** Entries for the `context` of all descendants. */
  provideContext(): object {
    return {};
  }

  /** Before the first drawing. */
  componentMounting(): void {}

  /** After the first drawing; references are set. */
  componentMounted(): void {}

  /** After every later drawing. */
  componentUpdated(): void {}

  componentUnmounting(): void {}

  shouldClearInternalPropsCache(): boolean {
    return false;
  }

  /** While true, state and properties move on but the drawing waits for `releaseFrozenUpdates`. */
  areUpdatesFrozen(): boolean {
    return false;
  }

  /** Told of an error in this component's hooks or drawing, or in a plain view inside it. */
  onComponentError(error: unknown, _componentStack?: string): void {
    console.error(error);
  }

  /** Stands in for a drawing that failed, until the next redraw. */
  renderFailure(): ReactNode {
    return null;
  }

  /** The framework passes nothing; a derived class passes the content for its parent to wrap. */
  render(children?: ReactNode): ReactNode {
    return this.getChildren(children);
  }

  /** The current values of these keys, or the defaults: how `resolveState` declares keys that `setState` owns. */
  getState<Defaults extends object>(defaults: Defaults): Defaults;
  getState<State>(this: HasState<State>): Readonly<State>;
  getState<State, Key extends keyof State>(this: HasState<State>, key: Key): State[Key];
  getState<State, Key extends keyof State>(
    this: HasState<State>,
    key: Key,
    fallback: Exclude<State[Key], undefined>,
  ): Exclude<State[Key], undefined>;
  getState(wanted?: string | Values, fallback?: unknown): unknown {
    const { state } = this._runtime;
    if (wanted === undefined) return state;
    if (typeof wanted === 'string') return state[wanted] === undefined ? fallback : state[wanted];
    const values: Values = {};
    for (const key in wanted) values[key] = state[key] === undefined ? wanted[key] : state[key];
    return values;
  }

  /** Merges at once and redraws; `onDrawn` runs when the change is on screen. */
  setState<State>(this: HasState<State>, changes: StateChanges<NoInfer<State>>, onDrawn?: () => void): void;
  setState(changes: StateChanges<Values>, onDrawn?: () => void) {
    mergeChanges(this._runtime, changes);
    this.forceUpdate(onDrawn);
  }

  /** Merges without a redraw. */
  setStatePassive<State>(this: HasState<State>, changes: StateChanges<NoInfer<State>>): void;
  setStatePassive(changes: StateChanges<Values>) {
    mergeChanges(this._runtime, changes);
  }

  forceUpdate(onDrawn?: () => void): void {
    if (onDrawn) (this._runtime.afterDraw ??= []).push(onDrawn);
    this._runtime.requestRedraw();
  }

  /** False once the component is unmounted. */
  canUpdateState(): boolean {
    return this._runtime.phase !== 'ended';
  }

  /** Calls the callback property of that name, if it was given, with the component as receiver. */
  callProvidedCallback<Props, Name extends CallbackName<Props>>(
    this: { props: Props },
    name: Name,
    ...args: Parameters<CallbackOf<Props, Name>>
  ): ReturnType<CallbackOf<Props, Name>> | undefined {
    const callback = this.props[name];
    return typeof callback === 'function' ? callback.apply(this, args) : undefined;
  }

  hasProvidedCallback<Props>(this: { props: Props }, name: keyof NoInfer<Props>): boolean {
    return typeof this.props[name] === 'function';
  }

  /** The given children, else the component's own. As a list they are flat, keyed and without empty entries. */
  getChildren(children?: ReactNode): ReactNode;
  getChildren(children: ReactNode, asList: true): ReturnType<typeof Children.toArray>;
  getChildren(children?: ReactNode, asList = false) {
    const chosen = children === undefined ? (this.props.children as ReactNode) : children;
    return asList ? Children.toArray(chosen) : chosen;
  }

  /** A timer that ends with the component. With a name it replaces the pending one of that name. */
  delay(operation: () => unknown, milliseconds = 0, name?: string, timer?: Timer): DelayHandle {
    const runtime = this._runtime;
    if (runtime.phase === 'ended') return SPENT_DELAY;
    runtime.delays ??= new Delays();
    return runtime.delays.start(() => runtime.guard(() => operation.call(this)), milliseconds, name, timer);
  }

  clearDelay(name: string): void {
    this._runtime.delays?.cancel(name);
  }

  /** Runs when the component unmounts, or at once if it has: the place for ending a subscription. */
  addCleanup(cleanup: () => void): void {
    if (this._runtime.phase === 'ended') cleanup();
    else (this._runtime.cleanups ??= new Set()).add(cleanup);
  }

  /** One result for each function and arguments. Pass a method or a module's function: an inline one is always new. */
  memoize<Args extends unknown[], Result>(compute: (...args: Args) => Result, ...args: Args): Result {
    return (this._runtime.memo ??= new Memo()).byKeys([compute, ...args], () => compute.apply(this, args));
  }

  /** The last result under this id, made again when an argument changes. The function may be inline. */
  memoizeWithCacheID<const Args extends readonly unknown[], Result>(
    id: string,
    compute: (...args: Args) => Result,
    args: Args,
  ): Result {
    return (this._runtime.memo ??= new Memo()).byID(id, args, () => compute.call(this, ...args));
  }

  invalidateMemoizeCache(id: string): void {
    this._runtime.memo?.forget(id);
  }

  /** A stable `ref` that files its view under a name. Prefer a `createRef` field where no one needs the name. */
  captureReference(name: string): (value: unknown) => void {
    const slot = getSlot(this._runtime, name);
    slot.capture ??= (value) => this.setReference(name, value);
    return slot.capture;
  }

  setReference(name: string, value: unknown): void {
    getSlot(this._runtime, name).value = value ?? undefined;
  }

  getReference<T = unknown>(name: string): T | undefined {
    return this._runtime.references?.get(name)?.value as T | undefined;
  }

  /** Sorts as text in the order of creation. */
  getComponentID(): string {
    return this._runtime.id;
  }

  getComponentReferenceByID(id: string): Component | undefined {
    return findByID(id);
  }

  /** Hands over the component with this `id` property: at once if it exists, else when it is made. */
  createReferenceInstantiationHook(id: string, callback: (component: Component) => unknown): void {
    const existing = findByID(id);
    if (existing) {
      callback(existing);
      return;
    }
    const withdraw = awaitID(id, (component) => {
      this._runtime.cleanups?.delete(withdraw);
      this._runtime.guard(() => callback(component));
    });
    this.addCleanup(withdraw);
  }

  getCurrentlyFocussedComponent(): Focussed | undefined {
    return getFocussed();
  }

  setCurrentlyFocussedComponent(component: Focussed | null | undefined): void {
    setFocussed(component ?? undefined);
  }
}

type Focussed = Component & { blur?(): unknown };
type StateChanges<State> = Partial<State> | ((state: Readonly<State>) => Partial<State>);

function mergeChanges(runtime: Runtime, changes: StateChanges<Values>) {
  runtime.mergeState(typeof changes === 'function' ? changes(runtime.state) : changes);
}

function getSlot(runtime: Runtime, name: string) {
  runtime.references ??= new Map();
  const slot = runtime.references.get(name) ?? {};
  runtime.references.set(name, slot);
  return slot;
}
