import { act, fireEvent, screen } from '@testing-library/react-native';
import type { HealthDocument } from '#/core/records/health-record';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { MedicalChartFragment } from './medical-chart-fragment/medical-chart-fragment';
import { AllergiesMedicalInfoPanel } from './medical-info-panels/medical-info-panels';
import { MiscQuestionsForm } from './misc-questions-form/misc-questions-form';

const person = (id: number, role = 'patient') => ({
  id,
  role,
  email: `${id}@example.test`,
  vault_vault_id: `vault${id}`,
  vault_health_doc_id: `record${id}`,
});
const [ann, bob, doc] = [person(1), person(2), person(3, 'physician')];
const nobody = { ...person(4), vault_vault_id: undefined };

function setUp(phh: Record<string, Record<string, unknown>>, currentUser = ann) {
  const app = createStandInApplication();
  jest
    .spyOn(app.api.zemloxAPI, 'getPHIDocument')
    .mockImplementation(async (_component, record): Promise<HealthDocument> => ({ phh: phh[record?.id ?? ''] }));
  const session = { currentUserID: currentUser.id, masterUserID: currentUser.id };
  return { app, state: { data: { users: [ann, bob, doc, nobody], session } } };
}

const names = { dataKey: 'medications', itemName: 'Drug', itemNamePlural: 'Drugs', editMode: true };

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test('what was typed for one patient is gone when the next one is shown', async () => {
  const options = setUp({ record1: { medications: ['aspirin'] }, record2: { medications: ['none'] } });
  const { rerender } = renderComponent(<MedicalChartFragment {...names} user={ann} />, options);
  await pass(100);
  fireEvent.changeText(screen.getByTestId('listInput'), 'codeine');
  fireEvent.press(screen.getByTestId('aspirinRemove'));
  rerender(<MedicalChartFragment {...names} user={bob} />);
  await pass(100);
  expect(screen.getByTestId('listInput').props.value).toBe('');
  screen.getByText('0 DRUGS');
});

test.each([
  [[], 'DRUGS: NO ANSWER YET', 1],
  [['none'], '0 DRUGS', 0],
])('the stored list %j reads "%s", and left empty is asked about %i times', async (medications, title, questions) => {
  const options = setUp({ record1: { medications } });
  renderComponent(<MedicalChartFragment {...names} user={ann} />, options);
  await pass(100);
  screen.getByText(title);
  fireEvent.press(screen.getByTestId('saveChanges'));
  await pass(100);
  expect(options.app.confirms).toHaveLength(questions);
});

test('entries can be typed one after the other, and an empty one ends the typing', async () => {
  const { app, state } = setUp({ record1: { medications: ['none'] } });
  renderComponent(<MedicalChartFragment {...names} user={ann} />, { app, state });
  await pass(100);
  const input = screen.getByTestId('listInput');
  fireEvent.changeText(input, 'codeine');
  fireEvent(input, 'submitEditing', {});
  screen.getByText('1 DRUG');
  expect(app.focusNextComponent).not.toHaveBeenCalled();
  fireEvent(input, 'submitEditing', {});
  expect(app.focusNextComponent).toHaveBeenCalled();
});

test('without a health record there is a notice and nothing to edit', async () => {
  renderComponent(<MedicalChartFragment {...names} user={nobody} />, setUp({}));
  await pass(100);
  screen.getByTestId('loadFailure');
  expect(screen.queryByTestId('saveChanges')).toBeNull();
});

test('a suggestion takes out the entry that was typed in other letters', async () => {
  const { app, state } = setUp({ record1: { medications: ['aspirin'] } });
  const practices = [{ id: 5, default_phh_template: { phh: { medications: ['Aspirin'] } } }];
  const session = { ...state.data.session, currentPracticeID: 5 };
  renderComponent(<MedicalChartFragment {...names} user={ann} />, {
    app,
    state: { data: { ...state.data, practices, session } },
  });
  await pass(100);
  fireEvent.press(screen.getByTestId('toggleSuggestions'));
  fireEvent.press(screen.getByTestId('AspirinRemove'));
  await pass(100);
  screen.getByTestId('AspirinAdd');
  screen.getByText('0 DRUGS');
});

test("a provider confirms the changes by the entries' labels", async () => {
  const options = setUp({ record1: { medications: [{ label: 'aspirin', code: 9 }] } }, doc);
  renderComponent(<MedicalChartFragment {...names} user={ann} />, options);
  await pass(100);
  fireEvent.press(screen.getByTestId('aspirinRemove'));
  fireEvent.changeText(screen.getByTestId('listInput'), 'codeine');
  await act(async () => fireEvent.press(screen.getByTestId('saveChanges')));
  await pass(100);
  const [question] = options.app.confirms;
  expect(question?.title).toBe('Save Drugs');
  const { children } = question ?? {};
  const ref = { renderMessage: () => null } as never;
  renderComponent(<>{typeof children === 'function' ? children({ ref, refProps: {} as never }) : null}</>);
  expect(screen.getAllByText(/^[+-]/).map((line) => line.props.children)).toEqual(['+Codeine', '-Aspirin']);
});

test('malformed questions take nothing down, and answers read in the language of the reader', async () => {
  const questions = [null, 'x', { label: { en: 'Smoke?' }, kind: 'Boolean', value: 'Yes' }, { value: null }];
  renderComponent(<MiscQuestionsForm user={ann} />, setUp({ record1: { questions } }));
  await pass(100);
  screen.getByText('Smoke?');
  screen.getByText('Yes');
  screen.getByText('No response given.');
});

test('answers that are being saved take no typing, which would be lost', async () => {
  const options = setUp({ record1: { questions: [{ name: 'sleep', label: 'How do you sleep?', value: 'Well' }] } });
  jest.spyOn(options.app.api.zemloxAPI, 'updatePHIDocument').mockReturnValue(new Promise(() => {}));
  renderComponent(<MiscQuestionsForm user={ann} editMode />, options);
  await pass(100);
  const answer = screen.getByLabelText('How do you sleep?');
  expect(answer).toBeEnabled();
  fireEvent.press(screen.getByTestId('saveChanges'));
  await pass(100);
  expect(answer).toBeDisabled();
});

test('the mode of the allergies panel is that of both lists', async () => {
  const options = setUp({ record1: {} });
  const { rerender } = renderComponent(<AllergiesMedicalInfoPanel patient={ann} />, options);
  await pass(100);
  expect(screen.getAllByTestId('editMedicalRecord')).toHaveLength(2);
  rerender(<AllergiesMedicalInfoPanel patient={ann} editMode />);
  await pass(100);
  expect(screen.getAllByTestId('saveChanges')).toHaveLength(2);
});
