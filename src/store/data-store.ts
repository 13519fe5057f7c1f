import { applyMiddleware, legacy_createStore as createStore, type Middleware, type Store } from 'redux';
import { createResolvable, type Resolvable } from '#/core/utils/promises';
import { get } from '#/core/utils/records';
import { noteOutsideRead } from '#/framework/component/redraws';
import { pauseBriefly } from '#/phone/device/brief-pause';
import { type Selectors, selectors } from './all-selectors';
import { recordAction } from './recorded-actions';
import { type StoreActions, type StorePatch, type StoreState, template } from './template';
import { defineActionsAndReducers } from './toolkit/define-actions';
import type { Action, Method } from './toolkit/template-types';

export type { Selectors } from './all-selectors';
export type { StoreActions, StoreDataPayload, StorePatch, StoreState } from './template';
export type { Action as StoreAction } from './toolkit/template-types';

const NOTIFICATION_DELAY_MS = 5;

const { reducer, actions, actionsForTrees } = defineActionsAndReducers(template);

export type Subscriber = (this: DataStore, state: StoreState, previousState: StoreState, store: DataStore) => void;

/** Settles once the subscribers have been told; nothing when there is nothing to tell them. */
export type Completion = Promise<void> | undefined;

/** What `storeOperation` hands to an operation. */
export interface StoreOperation
  extends Pick<
    DataStore,
    | 'actions'
    | 'selectors'
    | 'resolve'
    | 'dispatch'
    | 'multiDispatch'
    | 'multiDispatchReset'
    | 'multiDispatchSet'
    | 'multiDispatchUpdate'
    | 'finalizeDispatch'
  > {
  store: DataStore;
  /** The state when the operation began. */
  state: StoreState;
}

export interface DataStoreOptions {
  middleware?: Middleware[];
}

/** The application's one state tree. Its operations are bound, so they can be passed around. */
export class DataStore {
  readonly actions: StoreActions = actions;
  readonly selectors: Selectors = selectors;
  /** The latest actions in dispatch order, without credentials. */
  recordedActions: Action[] = [];

  private readonly store: Store<StoreState, Action>;
  private readonly subscribers = new Set<{ subscriber: Subscriber }>();
  private reportedState: StoreState;
  private cancelNotice?: () => void;
  private completion?: Resolvable<void>;

  constructor({ middleware = [] }: DataStoreOptions = {}) {
    this.store = createStore(reducer, applyMiddleware(...middleware));
    this.reportedState = this.store.getState();
  }

  readonly getState = (): StoreState => {
    noteOutsideRead();
    return this.store.getState();
  };

  /** The value at a path such as `data.users.7.data.address_ids[0]`, else the default. */
  readonly resolve = <Value = unknown>(path: string, defaultValue?: Value, state = this.getState()) =>
    get<Value>(state, path.replace(/\[(\w+)\]/g, '.$1')) ?? defaultValue;

  /** Changes the state at once. The promise settles after the subscribers have been told. */
  readonly dispatch = (action: Action): Promise<void> => {
    recordAction(this.recordedActions, action);
    this.store.dispatch(action);

    this.cancelNotice?.();
    this.cancelNotice = pauseBriefly(() => this.notifyNow(), NOTIFICATION_DELAY_MS);
    this.completion ??= createResolvable();
    return this.completion;
  };

  /** Dispatches a list of actions, or the actions of every leaf that the trees reach: resets, sets, then updates. */
  readonly multiDispatch = (changes: Action[] | Partial<Record<Method, StorePatch>>): Completion => {
    // A copy, because the list may be the recorded one, which dispatching changes.
    for (const action of Array.isArray(changes) ? changes.slice() : actionsForTrees(changes)) {
      void this.dispatch(action);
    }
    return this.completion;
  };

  readonly multiDispatchReset = (tree: StorePatch): Completion => this.multiDispatch({ reset: tree });
  readonly multiDispatchSet = (tree: StorePatch): Completion => this.multiDispatch({ set: tree });
  readonly multiDispatchUpdate = (tree: StorePatch): Completion => this.multiDispatch({ update: tree });

  /** The completion of the dispatches made so far. */
  readonly finalizeDispatch = (): Completion => this.completion;

  /** The subscriber is called once for each burst of changes, until the returned function is called. */
  subscribe(subscriber: Subscriber): () => void {
    const subscription = { subscriber };
    this.subscribers.add(subscription);
    return () => {
      this.subscribers.delete(subscription);
    };
  }

  /** Runs an operation with the state, the selectors and the means of dispatching, and gives its result. */
  storeOperation<Result, Extra extends object = object>(
    operation: (this: DataStore, args: StoreOperation & Extra) => Result,
    extra?: Extra,
  ): Result {
    const args: StoreOperation = {
      store: this,
      state: this.getState(),
      actions: this.actions,
      selectors: this.selectors,
      resolve: this.resolve,
      dispatch: this.dispatch,
      multiDispatch: this.multiDispatch,
      multiDispatchReset: this.multiDispatchReset,
      multiDispatchSet: this.multiDispatchSet,
      multiDispatchUpdate: this.multiDispatchUpdate,
      finalizeDispatch: this.finalizeDispatch,
    };
    return operation.call(this, Object.assign(args, extra));
  }

  /** Brings back the initial state and forgets the recorded actions. */
  resetState(): void {
    void this.multiDispatch([actions.resetData(), actions.resetUI()]);
    this.recordedActions = [];
  }

  /** Tells the subscribers of the dispatches so far, without waiting for more. */
  notifyNow(): void {
    const { completion, reportedState } = this;
    if (!completion) return;
    this.cancelNotice?.();
    const state = this.getState();
    // Dropped first, so that a subscriber that dispatches waits for the notice of its own change.
    this.completion = undefined;
    this.reportedState = state;

    for (const { subscriber } of Array.from(this.subscribers)) {
      try {
        subscriber.call(this, state, reportedState, this);
      } catch (error) {
        console.error('A store subscriber failed', error);
      }
    }
    completion.resolve();
  }
}
