import { selectors } from '#/store/all-selectors';
import { stateWith } from '#/testing/stored-state';
import { getRouteAfterSignIn } from './route-after-sign-in';

test.each([
  ['advocate', 'patient', 'enrollment'],
  ['patient', 'physician', 'enrollment'],
  ['physician', 'admin', 'onboarding'],
  ['patient', 'sales', 'shopping-cart'],
  ['Support', 'patient', undefined],
  ['scheduler', 'owner', 'enrollment'],
])('a user who is %s and also %s goes to the flow %s', (role, furtherRole, flow) => {
  const user = { id: 1, email: 'ann@example.test', role, roles: [{ role: furtherRole }] };
  const state = stateWith({ data: { users: [user], session: { currentUserID: user.id } } });
  expect(getRouteAfterSignIn({ state, selectors })?.flow).toBe(flow);
});
