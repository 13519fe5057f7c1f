import type { HasState, StateOf } from '#/framework/component/types';
import type { DataStore, Selectors, StoreState } from '#/store/data-store';
import { ServiceAccess } from './service-access';

export interface ResolveArgs {
  /** True for the first resolution, before the first drawing. */
  initial: boolean;
  state: StoreState;
  selectors: Selectors;
  resolve: DataStore['resolve'];
  store: DataStore;
}

export interface StoreUpdate<T extends HasState<object>> extends ResolveArgs {
  /** The store's state before the change. */
  _state: StoreState;
  componentState: StateOf<T>;
  /** The component's state as resolved from `_state`. */
  _componentState: StateOf<T>;
}

function toResolveArgs(store: DataStore, state: StoreState, initial: boolean): ResolveArgs {
  return { initial, state, selectors: store.selectors, resolve: store.resolve, store };
}

/** Keeps a component's state in step with the store. */
export class StoreBinding extends ServiceAccess {
  private _forceUpdateCounter: unknown;

  /**
   * Answers the state: at the start, after each store notice and when properties change. A key that is computed here
   * is overwritten each time; one that `setState` owns is declared with `...this.getState({ key: initialValue })`.
   */
  resolveState({ state }: ResolveArgs) {
    return { forceFullUpdateCounter: state.ui.forceFullUpdateCounter };
  }

  /** Sees a store change before the component's state takes it. */
  storeWillUpdateState(_update: StoreUpdate<this>): void {}

  override shouldClearInternalPropsCache(): boolean {
    const counter = this.getStore().getState().ui.forceFullUpdateCounter;
    if (counter === this._forceUpdateCounter) return false;
    this._forceUpdateCounter = counter;
    return true;
  }

  override _resolveState(initial: boolean): object {
    const store = this.store ?? this.context.store;
    if (!store) return {};
    const state = store.getState();
    if (initial) this._forceUpdateCounter = state.ui.forceFullUpdateCounter;
    return this.resolveState(toResolveArgs(store, state, initial));
  }

  override _connect(): void {
    const store = this.store ?? this.context.store;
    if (!store) return;
    const watches = this.storeWillUpdateState !== StoreBinding.prototype.storeWillUpdateState;
    this.addCleanup(
      store.subscribe((state, oldState) => {
        this._runtime.refresh(watches ? () => announce(this, store, state, oldState) : undefined);
      }),
    );
  }
}

function announce(component: StoreBinding, store: DataStore, state: StoreState, _state: StoreState) {
  const args = toResolveArgs(store, state, false);
  const componentState = component.resolveState(args);
  const _componentState = component.resolveState({ ...args, state: _state });
  component.storeWillUpdateState({ ...args, _state, componentState, _componentState });
}
