import { fireEvent, screen } from '@testing-library/react-native';
import { dayjs } from '#/core/dates/dayjs';
import type { HealthDocument } from '#/core/records/health-record';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { ChartPanel } from './chart-panel';

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
  replaceFacility(http, { request: () => Promise.reject(new Error('offline')) });
  replaceFacility(platform, { isDebugMode: () => false });
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

async function open(completed_at?: string) {
  const record = (id: string, document: HealthDocument = {}) => ({ id, vaultID: 'vault', document });
  const state = {
    data: {
      practices: [{ id: 3, chart_questions: [{ label: 'Plan' }] }],
      visits: [
        { id: 1, state: 'completed', completed_at, health_doc_id: 'first' },
        { id: 2, state: 'active', health_doc_id: 'second' },
      ],
      phi: [record('first'), record('second')],
      session: { currentPracticeID: 3, visit: { visitID: 1 } },
    },
  };
  const view = renderComponent(<ChartPanel title="Chart" />, { state });
  await pass(100);
  return view;
}

test.each([
  [undefined, 'Sign Notes'],
  ['48:50', 'Sign Notes'],
  ['49:00', 'Add Addendum'],
])('%s hours after the visit the panel offers "%s"', async (age, name) => {
  const [hours = 0, minutes = 0] = age?.split(':').map(Number) ?? [];
  await open(age && dayjs().subtract(hours, 'hour').subtract(minutes, 'minute').toISOString());
  expect(screen.getAllByRole('button')).toHaveLength(1);
  expect(screen.getByRole('button', { name })).toBeVisible();
});

test("what was typed on one visit never shows in the next patient's chart", async () => {
  const { updateStore, store } = await open();
  fireEvent.changeText(screen.getByLabelText('Plan'), 'Rest');
  fireEvent.changeText(screen.getByLabelText('Chief Complaint'), 'Cough');
  const questions = [{ name: 'reason', response: 'Earache' }];
  void store.multiDispatchUpdate({ data: { session: { visit: { visitID: 2, questions } } } });
  // The field still stands there until the components hear of the other visit.
  fireEvent(screen.getByLabelText('Chief Complaint'), 'blur');
  await updateStore({});
  expect(store.getState().data.session.visit.questions).toEqual(questions);
  expect(screen.getByLabelText('Plan')).toHaveDisplayValue('');
  expect(screen.getByLabelText('Chief Complaint')).toHaveDisplayValue('');
  const { first, second } = store.getState().data.phi;
  expect(first?.document).toMatchObject({ reason: { response: 'Cough' }, chart: [{ value: 'Rest' }] });
  expect(second?.document).toEqual({});
});
