import { act, screen, userEvent } from '@testing-library/react-native';
import type { PageName } from '#/component/route-names';
import type { PracticeRecord } from '#/core/records/practice';
import { findRoute } from '#/navigation/route-registry';
import { renderPage } from '#/testing/render-page';
import { createStandInApplication } from '#/testing/stand-in-application';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import './group-add-question-page';
import './group-select-page';
import './group-confirm-page';

pageFactory('ChangeTimezonePage', { navigation: { enrollment: { title: 'Time zone' } } }, ({ Parent }) => Parent);

const HOME = { id: 1, name: 'Acme', handle: 'acme' };
const GROUP = { id: 2, name: 'Birch Group', handle: 'birch', custom_terms: true };
const ANN = { id: 5, role: 'patient', email: 'ann@example.test', primary_practice_id: HOME.id, is_dependent: false };
const KID = { ...ANN, id: 6, is_dependent: true, creator_user_id: ANN.id };
const DOC = { id: 9, role: 'physician', email: 'doc@example.test' };

beforeAll(() => {
  // No flow shows these pages by itself.
  for (const page of ['GroupAddQuestionPage', 'GroupSelectPage', 'GroupConfirmPage'] as const)
    Object.assign(findRoute('enrollment', page) ?? {}, { shouldMount: () => true });
});
beforeEach(() => jest.spyOn(console, 'info').mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

async function open(page: PageName, practices: PracticeRecord[] = [HOME, GROUP]) {
  const app = createStandInApplication();
  const api = app.api.ombrixAPI;
  const send = jest
    .spyOn(api, 'setTargetPracticeID')
    .mockImplementation(jest.fn().mockResolvedValue({ users: [{ ...ANN, target_practice_id: GROUP.id }] }));
  const session = { currentUserID: ANN.id, masterUserID: ANN.id };
  const state = { data: { users: [ANN, KID, DOC], practices, session } };
  const view = await renderPage({ flow: 'enrollment', page }, { app, state });
  const headers = () => ['Practice-Id', 'OX-Practice-Id'].map((name) => api.getDefaultHeader(name));
  return { ...view, send, headers, shown: () => view.service.getCurrentPage() };
}

const press = (name: string) => userEvent.press(screen.getByRole('button', { name }));
const chooseGroup = () => userEvent.press(screen.getByTestId('selectPracticeBirch Group'));

test('whoever declines keeps the practice, after a warning', async () => {
  const { app, send, shown } = await open('GroupAddQuestionPage');
  await press("I don't have an Acme practice or group");
  expect(app.confirms).toMatchObject([{ message: 'You will only be able to use Acme for urgent care visits.' }]);
  expect(send).not.toHaveBeenCalled();
  await act(async () => {
    await app.confirms[0]?.onConfirm?.({} as never);
  });
  await screen.findAllByText('Time zone');
  expect(send.mock.calls).toEqual([[{ userID: ANN.id, targetPracticeID: HOME.id }]]);
  expect(shown()).toBe('ChangeTimezonePage');
});

test('of seven practices the patient searches the one', async () => {
  const practices = Array.from({ length: 7 }, (_, index) => ({ id: index + 1, name: `Clinic ${index}` }));
  await open('GroupSelectPage', [...practices.slice(1), { ...HOME, child_practices: [{ id: 3 }] }]);
  const rows = () => screen.queryAllByText(/^Clinic/).length;
  expect(rows()).toBe(0);
  await userEvent.type(screen.getByLabelText('Employer or Practice Name'), 'CL');
  expect(rows()).toBe(6);
  await userEvent.type(screen.getByLabelText('Employer or Practice Name'), 'x');
  expect([rows(), screen.queryAllByText('No practices found.').length]).toEqual([0, 1]);
});

test.each(['Select a different option', 'Back'])('requests name the former practice again after "%s"', async (way) => {
  const { headers, shown, service } = await open('GroupSelectPage');
  await chooseGroup();
  expect(shown()).toBe('GroupConfirmPage');
  expect(headers()).toEqual(['2', '2']);
  if (way === 'Back') await act(() => service.navigateBack());
  else await press(way);
  expect(shown()).toBe('GroupSelectPage');
  expect(headers()).toEqual(['1', '1']);
});

test('the patient accepts the terms, joins the practice and keeps the family', async () => {
  const { app, send, headers, store, shown } = await open('GroupSelectPage');
  await chooseGroup();
  await press('Proceed');
  expect(app.toasts).toHaveLength(1);
  expect(send).not.toHaveBeenCalled();
  for (const box of screen.getAllByRole('checkbox')) await userEvent.press(box);
  await press('Proceed');
  expect(shown()).toBe('ChangeTimezonePage');
  expect(headers()).toEqual(['2', '2']);
  const state = store.getState();
  expect(store.selectors.getUsers(state).map(({ id }) => id)).toEqual([ANN.id, KID.id]);
  expect(store.selectors.getCurrentPracticeID(state)).toBe(GROUP.id);
  expect(state.data.session.currentPracticeID).toBe(GROUP.id);
});
