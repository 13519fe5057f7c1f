/*
 * Checks that visit states are compared as whole words in any case, and how a missing state and an
 * appointment time change the answer.
 */
import { isVisitEndedState, isVisitPatientInVisit, isVisitPending, isVisitScheduled } from './visit-states';

test('a state is matched whole and in any case, in a visit or as a text', () => {
  expect(['PENDING', { state: 'Submit' }].every(isVisitPending)).toBe(true);
  expect(['impending', 'unsubmitted', {}, null].some(isVisitPending)).toBe(false);
  expect(isVisitScheduled('unscheduled')).toBe(false);
});

test('a missing state counts as ended', () => {
  expect(['paid', undefined, 'confirmed', 'Active'].map(isVisitEndedState)).toEqual([true, true, false, false]);
});

// An appointment time reverses the meaning: with `scheduled_at` set, "submitted" means that the
// patient has arrived and "active" no longer counts.
test.each([
  [{ state: 'active' }, true],
  [{ state: 'submitted' }, false],
  [{ state: 'submitted', scheduled_at: '2025-01-01' }, true],
  [{ state: 'active', scheduled_at: '2025-01-01' }, false],
])('the patient is in %j: %p', (visit, expected) => {
  expect(isVisitPatientInVisit(visit)).toBe(expected);
});
