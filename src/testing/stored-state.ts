import type { StorePatch, StoreState } from '#/store/data-store';
import { template } from '#/store/template';
import { defineActionsAndReducers } from '#/store/toolkit/define-actions';

const { reducer, actions, actionsForTrees } = defineActionsAndReducers(template);

/** The state after these updates, on top of an earlier state or the initial one. No store, so no timer. */
export function stateWith(patch: StorePatch, earlier?: StoreState): StoreState {
  return actionsForTrees({ update: patch }).reduce(reducer, earlier ?? reducer(undefined, actions.resetData()));
}
