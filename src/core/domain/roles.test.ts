/*
 * Runs every exported test whose name starts with "is" on one user and compares the sorted names
 * of those that pass. A row therefore also fails when a test it doesn't list passes.
 */
import * as roles from './roles';

test.each([
  [{ role: 'Patient', roles: [{ role: 'admin' }] }, ['isPatientUser']],
  [{ role: 'patient', is_dependent: false }, ['isGuarantorUser', 'isPatientUser']],
  [{ roles: [{ role: 'patient' }], is_dependent: true }, ['isDependentUser', 'isPatientUser']],
  [{ role: 'physician', roles: [{ role: 'OWNER' }, { role: 'scheduler' }] }, ['isOwnerUser', 'isProviderUser']],
  [{ role: 'customeradmin', is_dependent: true }, ['isAdminUser']],
  [{ role: 'physician_assistant' }, []],
  [null, []],
])('%j passes %j alone', (user, expected) => {
  // The prefix leaves out the factories and the `has…` tests, which the rows don't list.
  const passed = Object.entries(roles).filter(
    ([name, test]) => name.startsWith('is') && Reflect.apply(test, undefined, [user]),
  );
  expect(passed.map(([name]) => name).sort()).toEqual(expected);
});
