import { createContext, type ErrorInfo, Component as ReactComponent, type ReactNode, type Ref } from 'react';
import { Component } from './component';
import { nextTick } from './next-tick';
import { propsDiffer } from './props';
import { flushPostponedRedraws, getDrawing, setDrawing } from './redraws';
import type { Runtime } from './runtime';
import type { ComponentClass, Values } from './types';

/** Carries what ancestors provide. The root puts the first entries in. */
export const QVContext = createContext<object>({});

interface HostProps {
  Class: ComponentClass;
  given: Values;
  componentRef: Ref<Component> | undefined;
}

/** Started but not yet committed. React drops such components without a word when a view near them fails. */
const uncommitted = new Set<Runtime>();

/** Each new try mounts the content again, whose start may ask for the next redraw: that must not go on for ever. */
const MOST_FAILURES_IN_A_ROW = 3;

function endDroppedComponents() {
  for (const runtime of uncommitted) runtime.end();
  uncommitted.clear();
}

/** A function such as `renderRow` shows what its owner knows, so whoever was given one follows the owner's drawings. */
function drawsForOwner(given: Values): boolean {
  for (const name in given) if (typeof given[name] === 'function' && /render/i.test(name)) return true;
  return false;
}

/** What React sees of a component: it hands over properties and context, and draws what comes back. */
export class Host extends ReactComponent<HostProps, { failure?: object }> {
  static override contextType = QVContext;
  declare context: object;
  override state: { failure?: object } = {};

  private component: Component | undefined;
  private pastFailure: object | undefined;
  private failuresInARow = 0;
  private showsFailure = false;
  private provided: object | undefined;
  private detachRef: (() => void) | undefined;

  static getDerivedStateFromError() {
    return { failure: {} };
  }

  override componentDidCatch(error: unknown, info: ErrorInfo) {
    // From here on the failure is old, so the next redraw tries the content again.
    if (++this.failuresInARow < MOST_FAILURES_IN_A_ROW) this.pastFailure = this.state.failure;
    this.component?._runtime.noteFailureInside();
    this.component?.onComponentError(error, info.componentStack ?? undefined);
    void nextTick(endDroppedComponents);
  }

  /** Asked when the parent was drawn. A drawing that the component asked for, or a changed context, needs no leave. */
  override shouldComponentUpdate({ given, componentRef }: HostProps, { failure }: { failure?: object }) {
    return (
      componentRef !== this.props.componentRef ||
      failure !== this.state.failure ||
      propsDiffer(given, this.props.given) ||
      drawsForOwner(given) ||
      !this.component ||
      this.component._runtime.isOutdated()
    );
  }

  override componentDidMount() {
    const runtime = this.component?._runtime;
    if (!runtime) return;
    uncommitted.delete(runtime);
    this.attachRef();
    runtime.mount(this);
    flushPostponedRedraws();
  }

  override componentDidUpdate(previous: HostProps) {
    if (!this.showsFailure) this.failuresInARow = 0;
    if (previous.componentRef !== this.props.componentRef) this.attachRef();
    this.component?._runtime.updated();
    flushPostponedRedraws();
  }

  override componentWillUnmount() {
    this.component?._runtime.end();
    this.detachRef?.();
  }

  override render(): ReactNode {
    const { Class, given } = this.props;
    const isNew = !this.component;
    const component = (this.component ??= new Class(given, this.context));
    const runtime = component._runtime;
    const outer = getDrawing();
    setDrawing(runtime);
    try {
      if (isNew) {
        uncommitted.add(runtime);
        runtime.start();
      } else {
        runtime.receive(given, this.context);
      }
      this.showsFailure = this.state.failure !== this.pastFailure;
      const content = this.showsFailure ? component.renderFailure() : runtime.draw();
      if (component.provideContext === Component.prototype.provideContext) return content;
      return <QVContext value={this.getProvidedContext(component)}>{content}</QVContext>;
    } finally {
      setDrawing(outer);
    }
  }

  /** The same object while its entries are the same, or every descendant would be drawn again. */
  private getProvidedContext(component: Component): object {
    const context = { ...this.context, ...component.provideContext() };
    if (!this.provided || propsDiffer(context, this.provided)) this.provided = context;
    return this.provided;
  }

  private attachRef() {
    this.detachRef?.();
    this.detachRef = undefined;
    const ref = this.props.componentRef;
    if (!ref) return;
    const assign = typeof ref === 'function' ? ref : (value: Component | null) => void (ref.current = value);
    const cleanup = assign(this.component ?? null);
    this.detachRef = typeof cleanup === 'function' ? cleanup : () => assign(null);
  }
}
