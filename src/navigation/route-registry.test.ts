/*
 * Checks that a deferred registration stays pending while lookups are met by what is already
 * registered, and runs once when a lookup misses or a listing is asked for.
 */
import { deferRoutes, findRoute, getRoutes, getRoutesOfFlow, registerRoute } from './route-registry';

test.each([
  ['a route is missed', () => findRoute('account', 'HelpPage')],
  ['a flow is listed', () => getRoutesOfFlow('debug')],
  ['all are listed', getRoutes],
])('deferred routes wait until %s, and register once', (_when, ask) => {
  const register = jest.fn(() => registerRoute({ flow: 'debug', page: 'HelpPage' }));
  deferRoutes(register);
  // The registry outlives each case, so from the second on this replaces the same page's entry.
  registerRoute({ flow: 'auth', page: 'LoginPage', firstInFlow: true });
  expect(findRoute('auth')?.page).toBe('LoginPage');
  expect(register).not.toHaveBeenCalled();

  ask();
  expect(register).toHaveBeenCalledTimes(1);
  expect(findRoute('debug', 'HelpPage')).toBeDefined();
  getRoutes();
  expect(register).toHaveBeenCalledTimes(1);
});
