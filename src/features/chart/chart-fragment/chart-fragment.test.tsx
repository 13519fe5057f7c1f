import { act, fireEvent, screen } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import { decodePHIDocument, encodePHIDocument } from '#/api/vault/document-format';
import type { HealthDocument } from '#/core/records/health-record';
import type { ChartQuestion } from '#/core/records/practice';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import type { HTTPAnswer, HTTPRequest } from '#/phone/network/http-types';
import { pass } from '#/testing/fake-time';
import { renderWithModals } from '#/testing/render-with-modals';
import { createStandInApplication } from '#/testing/stand-in-application';
import { ChartFragment, type ChartFragmentProps } from './chart-fragment';

const FORM = {
  id: 7,
  kind: 'robust',
  label: 'Exam',
  output: 'Heart: ~heart~. ~esignature~',
  questions: [
    { kind: 'boolean', config: { name: 'heart', label: 'Murmur', yes_label: 'Present', no_label: 'Absent' } },
    { kind: 'esignature', config: { name: 'esignature', label: 'Signature', output: 'Signed: ~signature~' } },
  ],
};
const QUESTIONS = [
  { name: 'history', label: 'History', templates: [{ id: 1, label: 'Cold', output: 'Runny nose.' }] },
  { name: 'exam', label: 'Exam notes', templates: [FORM] },
];
const MALFORMED = [null, 7, { label: null }, { kind: 'message', label: 'Hint' }, { label: 'Plan', templates: 'none' }];
const OTHERS_NOTE = { label: 'Plan of another', value: 'Stay in bed' };

/** The visit's document, behind a network that the test can break. */
class Vault {
  text = '';
  isDown = false;
  losesAnswers = false;
  /** In milliseconds. */
  delay = 0;
  writes = 0;
  /** The status that a proxy answers to a write. */
  refusal = 0;
  refused = 0;

  get document(): HealthDocument {
    return decodePHIDocument(this.text) ?? {};
  }

  set document(document: HealthDocument) {
    this.text = encodePHIDocument(document);
  }

  readonly request = async ({ body }: HTTPRequest): Promise<HTTPAnswer> => {
    if (this.isDown) throw new Error('offline');
    if (this.delay) await new Promise((resolve) => setTimeout(resolve, this.delay));
    if (typeof body === 'string' && this.refusal) {
      this.refused += 1;
      return { status: this.refusal, headers: {}, text: '<html>Request Entity Too Large</html>' };
    }
    if (typeof body === 'string') {
      this.text = JSON.parse(body).document;
      this.writes += 1;
      if (this.losesAnswers) throw new Error('offline');
    }
    const text = JSON.stringify({ result: 'success', document: this.text });
    return { status: 200, headers: { 'content-type': 'application/json' }, text };
  };
}

let vault: Vault;

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
  vault = new Vault();
  vault.document = { reason: { name: 'reason', label: 'Why?', response: 'Cough' }, chart: [OTHERS_NOTE] };
  replaceFacility(http, { request: vault.request });
  replaceFacility(platform, { isDebugMode: () => false });
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

interface Setting extends ChartFragmentProps {
  state?: string;
  signed_at?: string;
  questions?: unknown[];
  triggers?: unknown;
  /** The id of the visit's provider. The one signed in has 5. */
  provider?: number;
  /** What this device read of the visit's document an hour ago. */
  known?: HealthDocument;
}

async function open(setting: Setting = {}) {
  const { state = 'active', signed_at, questions = QUESTIONS, triggers = [], provider = 5, known, ...props } = setting;
  const session = { currentUserID: 5, masterUserID: 5, currentPracticeID: 3, visit: { visitID: 9 } };
  const doc = { id: 5, role: 'physician', email: 'd@example.test', first_name: 'Maya', last_name: 'Okafor' };
  const data = {
    users: [{ ...doc, vault_access_token: 'token' }],
    practices: [{ id: 3, chart_questions: questions as ChartQuestion[] }],
    preferences: [{ owner_type: 'Practice', owner_id: 3, name: 'triggers', value: triggers }],
    visits: [{ id: 9, state, signed_at, preferred_physician_id: provider, health_doc_id: 'notes' }],
    phi: [{ id: 'notes', vaultID: 'vault' }],
    session,
  };
  const app = createStandInApplication();
  if (known) void app.store.dispatch(app.store.actions.updatePHI({ id: 'notes', document: known }));
  jest.advanceTimersByTime(3_600_000);
  const view = renderWithModals(<ChartFragment {...props} />, { app, state: { data } });
  await pass(100);
  return view;
}

const press = async (name: string | RegExp) => {
  fireEvent.press(screen.getByRole('button', { name }));
  await pass(500);
};
const type = (caption: string, text: string) => fireEvent.changeText(screen.getByLabelText(caption), text);
const noteOn = (label: string) => (vault.document.chart as { label: string }[]).find((entry) => entry.label === label);

test('what two people write at the same time is all kept', async () => {
  vault.isDown = true;
  const { app } = await open();
  expect(screen.queryByLabelText('History')).toBeNull();
  vault.isDown = false;
  await press('Try Again');

  type('History', 'Since May');
  type('Chief Complaint', 'Cough at night ');
  const later = { label: 'Exam notes', value: 'Written elsewhere' };
  vault.document = { ...vault.document, chart: [OTHERS_NOTE, { label: 'History', value: 'None' }, later] };
  expect(vault.writes).toBe(0);
  await pass(5100);
  expect(vault.writes).toBe(1);
  expect(vault.document).toMatchObject({
    reason: { name: 'reason', label: 'Why?', response: 'Cough at night' },
    chart: [OTHERS_NOTE, { label: 'History', name: 'History', value: 'None\nSince May' }, later],
  });
  expect(app.toasts).toMatchObject([{ message: 'Somebody else has changed this note. Both texts are kept.' }]);
  expect(screen.getByLabelText('History')).toHaveDisplayValue('None\nSince May');
  expect(screen.getByLabelText('Exam notes')).toHaveDisplayValue('Written elsewhere');
  expect(screen.getByLabelText('Chief Complaint')).toHaveDisplayValue('Cough at night ');
});

test('blank lines at the start of a note, which its field leaves out, come up in nothing typed later', async () => {
  vault.document = { chart: [{ label: 'History', value: '\n\nSince May' }] };
  await open();
  expect(screen.getByLabelText('History')).toHaveDisplayValue('Since May');
  type('History', 'Since May, worse');
  await pass(5100);
  expect(screen.getByLabelText('History')).toHaveDisplayValue('Since May, worse');
  expect(noteOn('History')).toMatchObject({ value: 'Since May, worse' });
});

test('nobody writes on an old copy, under which a newer text would be lost', async () => {
  vault.delay = 3000;
  vault.document = { chart: [{ label: 'History', value: 'Written elsewhere' }] };
  await open({ known: { chart: [{ label: 'History', value: 'Old' }] } });
  type('History', 'Old, and more');
  type('Chief Complaint', 'Cough');
  await pass(3000);
  expect(screen.getByLabelText('History')).toHaveDisplayValue('Written elsewhere');
  type('History', 'Written elsewhere, and more');
  await pass(20_000);
  expect(vault.document).toMatchObject({ chart: [{ value: 'Written elsewhere, and more' }] });
  expect(vault.document.reason).toBeUndefined();
});

test('text that can not be written is told of, kept, and written later although the chart was left', async () => {
  const { app, unmount } = await open();
  vault.isDown = true;
  type('History', 'Since May');
  await pass(5100);
  expect(screen.getByRole('alert')).toHaveTextContent(/not saved yet/);
  expect(screen.getByLabelText('History')).toHaveDisplayValue('Since May');

  type('History', 'Since May, worse at night');
  unmount();
  await pass(100);
  expect(app.toasts).toMatchObject([{ type: 'error', message: expect.stringMatching(/not saved yet/) }]);
  vault.isDown = false;
  await pass(60_000);
  expect(noteOn('History')).toMatchObject({ value: 'Since May, worse at night' });
  expect(app.toasts).toEqual([]);
});

test('nothing is signed until all that was typed is written', async () => {
  const onSignNow = jest.fn();
  const { app } = await open({ onSignNow });
  const signed = jest.spyOn(app.api.ombrixAPI, 'signVisit').mockImplementation(async () => {
    expect(noteOn('History')).toMatchObject({ value: 'Since May' });
    expect(vault.document.reason).toMatchObject({ response: 'Fever' });
    return { id: 9, signed_at: '2030-01-01T10:00:00Z' };
  });
  type('History', 'Since May');
  type('Chief Complaint', 'Fever');

  vault.isDown = true;
  await press('Sign Notes');
  await press('Yes');
  expect(signed).not.toHaveBeenCalled();
  expect(app.toasts).toMatchObject([{ message: /could not be reached/ }, { message: /not saved yet/ }]);

  vault.isDown = false;
  await press('Sign Notes');
  await press('Yes');
  expect(onSignNow).toHaveBeenCalledTimes(1);
  expect(screen.queryByRole('button', { name: 'Sign Notes' })).toBeNull();
});

test('a signature counts though its answer was lost', async () => {
  const onSignNow = jest.fn();
  const { app } = await open({ onSignNow });
  const visit = { id: 9, signed_at: '2030-01-01T10:00:00Z' };
  const getVisit = jest.spyOn(app.api.ombrixAPI, 'getVisit');
  jest.spyOn(app.api.ombrixAPI, 'signVisit').mockImplementation(async () => {
    getVisit.mockResolvedValue({ visit, visits: [visit] } as never);
    throw new APIError('', { response: { status: 500, isUnanswered: true } });
  });
  type('History', 'Since May');
  await press('Sign Notes');
  await press('Yes');
  expect([onSignNow.mock.calls.length, app.toasts]).toEqual([1, []]);
});

test('a text that came up unread is not signed, but looked at first', async () => {
  const { app } = await open();
  const signed = jest.spyOn(app.api.ombrixAPI, 'signVisit').mockResolvedValue({ id: 9, signed_at: '2030-01-01' });
  type('History', 'Since May');
  fireEvent.press(screen.getByRole('button', { name: 'Sign Notes' }));
  await pass(500);
  vault.document = {
    ...vault.document,
    chart: [OTHERS_NOTE, { label: 'Exam notes', value: 'Allergic to penicillin' }],
  };
  await press('Yes');
  expect(signed).not.toHaveBeenCalled();
  expect(app.toasts).toMatchObject([{ message: expect.stringContaining('read them before you sign') }]);
  expect(screen.getByLabelText('Exam notes')).toHaveDisplayValue('Allergic to penicillin');

  await press('Sign Notes');
  await press('Yes');
  expect(signed).toHaveBeenCalledTimes(1);
});

test('nor is one that came while the phone slept on the answer to the last save', async () => {
  const { app } = await open();
  const signed = jest.spyOn(app.api.ombrixAPI, 'signVisit').mockResolvedValue({ id: 9, signed_at: '2030-01-01' });
  type('History', 'Since May');
  const request = async (sent: HTTPRequest) => {
    const answer = await vault.request(sent);
    if (typeof sent.body === 'string') {
      jest.setSystemTime(Date.now() + 3 * 3_600_000);
      const chart = vault.document.chart as object[];
      vault.document = {
        ...vault.document,
        chart: [...chart, { label: 'Exam notes', value: 'Allergic to penicillin' }],
      };
      replaceFacility(http, { request: vault.request });
    }
    return answer;
  };
  replaceFacility(http, { request });
  await press('Sign Notes');
  await press('Yes');
  expect(signed).not.toHaveBeenCalled();
  expect(app.toasts).toMatchObject([{ message: expect.stringContaining('read them before you sign') }]);
});

test('a chart left open shows what others have written and signed as soon as somebody turns to it', async () => {
  const { app } = await open();
  const write = (value: string) => {
    vault.document = { chart: [{ label: 'History', value }] };
  };
  write('From the tablet');
  const visit = { id: 9, signed_at: '2026-03-02T10:00:00Z' };
  jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue({ visit, visits: [visit] } as never);
  app.emit('cameToFront');
  await pass(100);
  expect(screen.getByLabelText('History')).toHaveDisplayValue('From the tablet');
  expect(screen.queryByRole('button', { name: 'Sign Notes' })).toBeNull();

  write('From the tablet. More');
  await pass(121_000);
  fireEvent(screen.getByLabelText('History'), 'focus');
  await pass(100);
  expect(screen.getByLabelText('History')).toHaveDisplayValue('From the tablet. More');
});

test('a chart that is opened again soon shows what others have written meanwhile', async () => {
  const { rerender } = await open();
  vault.document = { chart: [{ label: 'History', value: 'From the tablet' }] };
  rerender(<ChartFragment key="again" />);
  expect(screen.getByLabelText('History')).toBeEnabled();
  await pass(100);
  expect(screen.getByLabelText('History')).toHaveDisplayValue('From the tablet');
});

test('a vault that takes long to answer is told of until it has the notes', async () => {
  const { app } = await open();
  vault.delay = 30_000;
  type('History', 'Since May');
  await pass(19_000);
  expect(screen.queryByRole('alert')).toBeNull();
  await pass(2000);
  expect(screen.getByRole('alert')).toHaveTextContent(/not saved yet/);
  await pass(90_000);
  expect(noteOn('History')).toMatchObject({ value: 'Since May' });
  expect(screen.queryByRole('alert')).toBeNull();
  expect(app.toasts).toEqual([]);
});

test('a refusal for good gives its reason, once, and is not tried again before the next change', async () => {
  const { app } = await open();
  vault.refusal = 413;
  type('History', 'A very long text');
  await pass(120_000);
  expect(vault.refused).toBe(1);
  expect(screen.getByRole('alert')).toHaveTextContent(/could not be saved. This health record has grown too large/);
  expect(app.toasts).toMatchObject([{ type: 'error', message: expect.stringContaining('grown too large') }]);

  vault.refusal = 0;
  type('History', 'Short');
  await pass(6000);
  expect(noteOn('History')).toMatchObject({ value: 'Short' });
  expect(app.toasts).toEqual([]);
});

test('a template takes the place of words of one’s own only after a question', async () => {
  await open();
  const choose = async () => {
    fireEvent.press(screen.getAllByRole('button', { name: 'More' })[0] ?? '');
    await act(async () => fireEvent.press(screen.getByRole('option', { name: 'Cold' })));
    await pass(500);
  };
  await choose();
  expect(screen.getByLabelText('History')).toHaveDisplayValue('Runny nose.');
  type('History', 'Runny nose. For three days');
  await choose();
  await press('No');
  expect(screen.getByLabelText('History')).toHaveDisplayValue('Runny nose. For three days');
  await choose();
  await press('Yes');
  expect(screen.getByLabelText('History')).toHaveDisplayValue('Runny nose.');
});

test.each<[string, string | undefined, Setting, string[]]>([
  ['scheduled', undefined, {}, ['Save']],
  ['active', undefined, {}, ['Sign Notes', 'Save Now: Sign Later']],
  ['completed', undefined, {}, ['Sign Notes']],
  ['completed', '2030-01-01T10:00:00Z', {}, ['Save']],
  ['active', undefined, { provider: 6 }, ['Save']],
  ['completed', undefined, { provider: 6 }, ['Save']],
  ['completed', undefined, { viewOnly: true }, []],
  ['completed', undefined, { viewOnly: true, showAddendum: true }, ['Add Addendum']],
])('a visit that is %s, signed at %s and shown with %j offers %j', async (state, signed_at, props, captions) => {
  await open({
    state,
    signed_at,
    ...props,
    triggers: [{ name: 'lab-order', kind: 'activevisit:chart', label: 'Lab', url: 'https://lab.test' }],
  });
  const ids = screen.getAllByRole('button').map((button) => String(button.props.testID));
  expect(ids.at(-1)).toBe('triggerLabOrder');
  for (const name of ['Sign Notes', 'Save Now: Sign Later', 'Save', 'Add Addendum']) {
    expect([name, screen.queryByRole('button', { name }) !== null]).toEqual([name, captions.includes(name)]);
  }
});

test('an addendum joins those that others have written, and stays in its field when it could not be saved', async () => {
  const { app } = await open({ state: 'completed', viewOnly: true, showAddendum: true });
  vault.document = { ...vault.document, notes: [{ posted_at: '2030-01-01T10:00:00Z', text: 'By another' }] };
  await press('Add Addendum');
  fireEvent.changeText(screen.getByTestId('chartAddendum'), 'Results are in');
  vault.isDown = true;
  await press('Save Addendum');
  expect(screen.getByTestId('chartAddendum')).toHaveDisplayValue('Results are in');
  // For whoever leaves the page in that moment.
  expect(app.toasts).toMatchObject([{ change: { key: 'addendum to visit 9' } }]);
  vault.isDown = false;
  vault.losesAnswers = true;
  await press('Save Addendum');
  vault.losesAnswers = false;
  await press('Save Addendum');
  expect(vault.document.notes).toMatchObject([{ text: 'By another' }, { text: 'Results are in', visit_id: 9 }]);
  expect(screen.getByText('Results are in')).toBeVisible();
});

describe('a form template', () => {
  const openForm = async () => {
    fireEvent.press(screen.getByRole('button', { name: 'More' }));
    await act(async () => fireEvent.press(screen.getByRole('option', { name: 'Exam' })));
    await pass(100);
  };

  test("takes only the provider's own signature, and keeps its answers when the save fails", async () => {
    const onSaveTemplate = jest.fn();
    const { app } = await open({ questions: QUESTIONS.slice(1), onSaveTemplate });
    await openForm();
    fireEvent.press(screen.getByRole('radio', { name: 'Present' }));
    type('Signature', 'Maya');
    await press('Save');
    expect(app.toasts).toMatchObject([{ message: expect.stringContaining('"Maya Okafor"') }]);
    expect(app.events).toContainEqual(expect.objectContaining({ action: 'error', targetType: 'field' }));
    expect(JSON.stringify(app.events)).not.toContain('Okafor');

    type('Signature', ' maya  OKAFOR');
    vault.isDown = true;
    await press('Save');
    expect(onSaveTemplate).not.toHaveBeenCalled();
    expect(screen.getByRole('radio', { name: 'Present' })).toBeChecked();
    vault.isDown = false;
    await press('Save');
    expect(onSaveTemplate).toHaveBeenCalledTimes(1);
    expect(noteOn('Exam notes')).toMatchObject({ value: expect.stringMatching(/^Heart: Present\. maya {2}OKAFOR\n/) });

    await press('Edit');
    expect(screen.getByRole('radio', { name: 'Present' })).toBeChecked();
    await press('Delete');
    await press('Yes');
    expect(vault.document.chart).toEqual([OTHERS_NOTE]);
  });

  test('stays open when the save of a former one ends', async () => {
    await open({ questions: QUESTIONS.slice(1) });
    await openForm();
    fireEvent.press(screen.getByRole('radio', { name: 'Present' }));
    type('Signature', 'Maya Okafor');
    vault.delay = 3000;
    await press('Save');
    await press('Cancel');
    await openForm();
    fireEvent.press(screen.getByRole('radio', { name: 'Absent' }));
    await pass(10_000);
    expect(noteOn('Exam notes')).toMatchObject({ value: expect.stringContaining('Present') });
    expect(screen.getByRole('radio', { name: 'Absent' })).toBeChecked();
  });

  test('that was withdrawn leaves its note alone', async () => {
    vault.document = { chart: [{ label: 'Exam notes', value: 'Fine', generated_from_dynamic_template_id: 99 }] };
    await open({ questions: QUESTIONS.slice(1) });
    await press('Edit');
    expect(screen.getByRole('alert')).toHaveTextContent(/no longer available/);
    expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
    await press('Cancel');
    expect(screen.getByLabelText('Exam notes')).toHaveDisplayValue('Fine');
    expect(noteOn('Exam notes')).toMatchObject({ value: 'Fine' });
  });
});

test('malformed questions and triggers are passed over', async () => {
  await open({ questions: MALFORMED, triggers: 'none' });
  type('Plan', 'Rest');
  expect(screen.getByRole('button', { name: 'Sign Notes' })).toBeVisible();
});
