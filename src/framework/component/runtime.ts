import type { ReactNode } from 'react';
import { type ClassFacts, getClassFacts, PROP_HOOK, STATE_HOOK } from './class-facts';
import type { Component } from './component';
import type { Delays } from './delays';
import type { Memo } from './memo';
import { propsDiffer, withDefaults } from './props';
import { forgetRedraws, getDrawing, holdRedraw, postponeRedraw } from './redraws';
import { claimID, generateUniqueComponentID, register, releaseID, unregister } from './registry';
import type { Callback, ComponentClass, Values } from './types';

const NOTHING: Values = {};

/** The working parts of one component, kept apart so that their names never clash with a component's own. */
export class Runtime {
  readonly id = generateUniqueComponentID();
  readonly boundMethods = new Map<Callback, Callback>();
  readonly facts: ClassFacts;
  phase: 'starting' | 'mounted' | 'ended' = 'starting';
  state: Values = NOTHING;
  delays: Delays | undefined;
  memo: Memo | undefined;
  references: Map<string, { value?: unknown; capture?: Callback }> | undefined;
  cleanups: Set<() => void> | undefined;
  afterDraw: (() => void)[] | undefined;

  private readonly component: Component & Values;
  private given: Values;
  private claimedID: string | undefined;
  private host: { forceUpdate(): void } | undefined;
  private output: ReactNode;
  /** What the last drawing was made from. */
  private drawnProps: Values = NOTHING;
  private drawnState: Values = NOTHING;
  private drewFromOutside = false;
  private stale = false;
  private drewAnew = false;
  private failing = false;

  constructor(component: Component, given: Values) {
    this.component = component;
    this.facts = getClassFacts(component.constructor as ComponentClass);
    this.given = given;
  }

  /** Runs after the constructor, so that hooks see the class's fields. */
  start() {
    const { component } = this;
    register(component);
    this.guard(() => component.construct());
    this.guard(() => this.resolve(true));
    this.guard(() => component.componentMounting());
  }

  receive(given: Values, context: object) {
    (this.component as Values).context = context;
    if (!propsDiffer(given, this.given)) return;
    this.given = given;
    this.guard(() => this.resolve(false));
  }

  /** Resolves the state anew because something outside changed, and redraws if that could show anything new. */
  refresh(beforeResolving?: () => void) {
    if (this.phase === 'ended') return;
    this.guard(() => beforeResolving?.());
    this.guard(() => {
      if (this.component.shouldClearInternalPropsCache()) {
        this.stale = true;
        this.resolve(false);
      } else {
        this.mergeState(this.component._resolveState(false));
      }
    });
    if (this.drewFromOutside || this.isOutdated()) this.requestRedraw();
  }

  /** Whether a drawing is due: asked for, failed before, or made from other properties or another state. */
  isOutdated(): boolean {
    return (
      this.stale ||
      this.failing ||
      propsDiffer(this.state, this.drawnState) ||
      propsDiffer(this.component.props, this.drawnProps)
    );
  }

  /** What is drawn now hangs on more than properties and state, so that it is drawn again at each refresh. */
  noteOutsideRead() {
    this.drewFromOutside = true;
  }

  /** A view inside failed, which this component's own drawing can't tell. */
  noteFailureInside() {
    this.stale = true;
  }

  mergeState(changes: Values, initial = false) {
    const previous = this.state;
    const state = { ...previous, ...changes };
    this.state = state;
    if (this.phase === 'ended') return;
    for (const key of this.facts.watchedState) {
      if (!Object.is(state[key], previous[key])) this.component[STATE_HOOK + key](state[key], previous[key], initial);
    }
  }

  requestRedraw() {
    if (this.phase === 'ended') return;
    const drawing = getDrawing();
    this.stale = true;
    // Its own drawing is under way, or its first commit is yet to come and will look at `stale`.
    if (drawing === this || !this.host) return;
    if (drawing) postponeRedraw(this);
    else if (this.component.areUpdatesFrozen()) holdRedraw(this);
    else this.host.forceUpdate();
  }

  draw(): ReactNode {
    if (this.phase === 'mounted' && this.component.areUpdatesFrozen()) {
      holdRedraw(this);
      return this.output;
    }
    this.drawnProps = this.component.props;
    this.drawnState = this.state;
    this.drewFromOutside = false;
    try {
      this.output = this.component.render();
      this.failing = false;
    } catch (error) {
      // Once, not at every redraw for as long as it fails.
      if (!this.failing) this.component.onComponentError(error);
      this.failing = true;
      this.output = this.component.renderFailure();
    }
    this.stale = false;
    this.drewAnew = true;
    return this.output;
  }

  mount(host: { forceUpdate(): void }) {
    this.phase = 'mounted';
    this.host = host;
    this.drewAnew = false;
    this.guard(() => this.component._connect());
    if (this.stale) this.requestRedraw();
    else this.runAfterDraw();
    this.guard(() => this.component.componentMounted());
  }

  updated() {
    if (!this.drewAnew) return;
    this.drewAnew = false;
    if (!this.stale) this.runAfterDraw();
    this.guard(() => this.component.componentUpdated());
  }

  end() {
    this.host = undefined;
    this.claim(undefined);
    this.guard(() => this.component.componentUnmounting());
    this.phase = 'ended';
    this.delays?.cancelAll();
    for (const cleanup of this.cleanups ?? []) this.guard(cleanup);
    this.cleanups = undefined;
    forgetRedraws(this);
    unregister(this.component);
  }

  /** A failing hook is reported and takes neither its component nor the others down. */
  guard(step: () => unknown) {
    try {
      const result = step();
      if (result instanceof Promise) result.catch((error) => this.component.onComponentError(error));
    } catch (error) {
      this.component.onComponentError(error);
    }
  }

  private resolve(initial: boolean) {
    const { component } = this;
    const previous = initial ? NOTHING : component.props;
    // `resolveProps` may call methods that read `this.props`: they must see the new values.
    const props = this.setProps(
      component.resolveProps(this.setProps(withDefaults(this.given, this.facts.defaultProps))),
    );
    this.claim(props.id);
    this.mergeState(component._resolveState(initial), initial);
    component.onPropsUpdated(props, previous, initial);
    for (const name of this.facts.watchedProps) {
      const old = (previous as Values)[name];
      if (!Object.is(props[name], old)) component[PROP_HOOK + name](props[name], old, initial);
    }
  }

  private setProps(props: Values): Values {
    (this.component as Values).props = props;
    return props;
  }

  private claim(id: string | undefined) {
    if (id === this.claimedID) return;
    if (this.claimedID) releaseID(this.claimedID, this.component);
    this.claimedID = id;
    if (id) claimID(id, this.component);
  }

  private runAfterDraw() {
    const callbacks = this.afterDraw;
    this.afterDraw = undefined;
    for (const callback of callbacks ?? []) this.guard(callback);
  }
}
