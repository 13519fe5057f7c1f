/*
 * Fails when importing the application loads the demo pages or the fixture, since jest moves both
 * mocks above the imports and their factories throw.
 */
import '#/application/application';
import { findRoute } from '#/navigation/route-registry';

jest.mock('./demo-pages', () => {
  throw new Error('The start of the app loaded the demo pages');
});
jest.mock('#/devtools/fixtures/test-traitable', () => {
  throw new Error('The start of the app loaded a fixture');
});

test('the application knows the routes of the demo without loading its pages or fixtures', () => {
  expect(findRoute('demo')?.page).toBe('ComponentDemoPage');
});
