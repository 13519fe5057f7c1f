import { createSelectorCreator, weakMapMemoize } from 'reselect';

/**
 * A selector whose result function runs again only for inputs that it hasn't met. Results are kept for as long as
 * their inputs live, so components that ask with different arguments don't spoil each other's lists.
 */
export const createSelector = createSelectorCreator({
  memoize: weakMapMemoize,
  argsMemoize: weakMapMemoize,
  devModeChecks: { identityFunctionCheck: 'never', inputStabilityCheck: 'never' },
});

/** The same memory for a plain function. Put a record first, so that its results go when the record does. */
export const memoize = weakMapMemoize;
