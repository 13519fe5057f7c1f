/*
 * Drives the user picker through a rendered screen, with a spied `searchUsers` in place of the
 * server and fake timers in place of its pauses. A test calls `setUp`, then `open`, which focuses
 * the input and so triggers the first search, and goes on to type, press or blur. Answers meant
 * for a certain search are queued on the spy before the step that starts it. What counts is which
 * searches go out, what `onChange` gets last and what the input and the list show.
 */
import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import type { PropsOf } from '#/framework/component/types';
import { keyboard } from '#/phone/screen/keyboard';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { SelectUserField } from './select-user-field';

const ann = { id: 1, role: 'patient', full_name: 'Ann Lee', email: 'ann@example.test' };
const bob = { id: 2, role: 'patient', full_name: 'Bob Hart', email: 'bob@example.test' };
/**
 * An answer whose total equals the number of users given. With the default page size of 20,
 * `found(ann, bob)` moves the offset to 20, past the total of 2, so the search is complete and no
 * second page is due.
 */
const found = (...users: object[]) => ({ data: { users }, meta: { total_in_set: users.length } }) as never;

// The field waits 500 ms after typing and 250 ms after a blur. With fake timers both pauses can be
// measured to the millisecond.
beforeEach(() => jest.useFakeTimers());

/**
 * The async variant also lets promises settle between timers, so a search started by a timer has
 * its mocked answer by the time this returns.
 */
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const input = () => screen.getByLabelText('Patient');

/**
 * The given props are spread last and so win over the defaults. Ann and Bob answer every search
 * for which a test has queued nothing else.
 */
function setUp(props: PropsOf<typeof SelectUserField> = {}) {
  const app = createStandInApplication();
  const searchUsers = jest.spyOn(app.api.ombrixAPI, 'searchUsers').mockResolvedValue(found(ann, bob));
  const onChange = jest.fn();
  renderComponent(<SelectUserField caption="Patient" practiceID={5} onChange={onChange} {...props} />, { app });
  return { app, searchUsers, onChange, open: () => act(async () => fireEvent(input(), 'focus')) };
}

test('it lists the enrolled, and searches among all once the typing has paused, leaving the keyboard alone', async () => {
  const dismiss = jest.spyOn(keyboard, 'dismiss');
  const { searchUsers, open } = setUp();
  await open();
  // Nothing has been typed yet, so the empty text selects `enrolled` and leaves the order out.
  expect(searchUsers).toHaveBeenLastCalledWith(
    expect.objectContaining({ userType: 'patients', practiceID: 5, status: 'enrolled', orderBy: undefined }),
  );
  fireEvent.changeText(input(), 'b');
  // Short of the 500 ms on purpose: typing "bo" at 400 ms must restart the pause. If it did not,
  // the search for "b" would go out 100 ms into the next wait.
  await wait(400);
  fireEvent.changeText(input(), 'bo');
  await wait(499);
  // The one call is that of the opening. The next millisecond completes the 500 since "bo".
  expect(searchUsers).toHaveBeenCalledTimes(1);
  await wait(1);
  expect(searchUsers).toHaveBeenCalledTimes(2);
  expect(searchUsers).toHaveBeenLastCalledWith(
    expect.objectContaining({ search: 'bo', status: 'all', orderBy: 'name' }),
  );
  expect(dismiss).not.toHaveBeenCalled();
});

test('whoever is chosen is named, and nobody is chosen while another name is typed', async () => {
  const { onChange, open } = setUp({ hidePopupOnBlur: true });
  await open();
  await userEvent.press(screen.getByText('Ann Lee'));
  expect(onChange.mock.lastCall[0]).toEqual(ann);
  expect(input()).toHaveProp('value', 'Ann Lee');

  // One letter less already ends the choice, at once and not after the typing pause.
  fireEvent.changeText(input(), 'Ann Le');
  expect(onChange.mock.lastCall[0]).toBeNull();
  fireEvent(input(), 'blur');
  // Exactly the blur pause. It ends before the 500 ms of typing do, and closing drops the search
  // still due. With nobody chosen and the typed text gone, the input is empty.
  await wait(250);
  expect(screen.queryByText('Bob Hart')).toBeNull();
  expect(input()).toHaveProp('value', '');
});

test('only the answer of the last search is shown', async () => {
  const { searchUsers, open } = setUp();
  let answerLate: (value: never) => void = () => {};
  // Has to be queued before `open`, so that the opening search is the one kept unanswered.
  searchUsers.mockReturnValueOnce(new Promise<never>((resolve) => (answerLate = resolve)));
  await open();
  searchUsers.mockResolvedValueOnce(found(bob));
  fireEvent.changeText(input(), 'bob');
  await wait(500);
  // The first search is answered after the second. Its users must not replace Bob, who belongs to
  // the newer one.
  await act(async () => answerLate(found(ann)));
  expect(screen.getByText('Bob Hart')).toBeOnTheScreen();
  expect(screen.queryByText('Ann Lee')).toBeNull();
});

test('whoever is listed can be chosen until the answer to the next search', async () => {
  const { searchUsers, onChange, open } = setUp();
  await open();
  // Never settles, which keeps the second search loading and the users of the first one on the
  // screen.
  searchUsers.mockReturnValueOnce(new Promise<never>(() => {}));
  fireEvent.changeText(input(), 'ann');
  await wait(500);
  // Makes sure that the second search is really under way; otherwise the press would only prove
  // that a settled list can be used.
  expect(searchUsers).toHaveBeenCalledTimes(2);
  await userEvent.press(screen.getByText('Ann Lee'));
  expect(onChange.mock.lastCall[0]).toEqual(ann);
});

test('a failed load does not read as "nobody found", and can be tried again', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { searchUsers, open } = setUp({ emptyMessage: 'No Patient Found' });
  searchUsers.mockRejectedValueOnce(new Error('No network'));
  await open();
  expect(screen.getByText('No network')).toBeOnTheScreen();
  expect(screen.queryByText('No Patient Found')).toBeNull();
  // The retry succeeds with nobody in it. Only now may the empty message appear.
  searchUsers.mockResolvedValueOnce(found());
  await userEvent.press(screen.getByText('Try Again'));
  expect(screen.getByText('No Patient Found')).toBeOnTheScreen();
});

test('a provider without a schedule is named as such, and cannot be chosen', async () => {
  // With `practice` as the source, providers come from `searchUsers`, which is spied on, and not
  // from the visit type memberships.
  const { searchUsers, onChange, open } = setUp({ mode: 'providers', source: 'practice' });
  // The record has no `schedulability`, and that alone makes the provider unavailable.
  searchUsers.mockResolvedValue(found({ id: 3, role: 'physician', full_name: 'Dr. Busy' }));
  await open();
  expect(screen.getByText('No Availability')).toBeOnTheScreen();
  await userEvent.press(screen.getByText('Dr. Busy'));
  expect(onChange).not.toHaveBeenCalled();
});

test('a patient created in place is chosen; after a failure the form is still filled', async () => {
  const created = { ...ann, id: 9, full_name: 'Eve Moss' };
  const onNewUser = jest.fn().mockRejectedValueOnce(Object.assign(new Error('Refused'), { type: 'Validation' }));
  const { app, onChange, open } = setUp({ onNewUser });
  await open();
  await userEvent.press(screen.getByText('Create Patient'));
  await userEvent.press(screen.getByTestId('createPatient'));
  // The form is still empty, so pressing its button must not reach the handler.
  expect(onNewUser).not.toHaveBeenCalled();

  for (const [name, text] of Object.entries({
    FirstName: 'Eve',
    LastName: 'Moss',
    DOB: '02/01/1990',
    Email: 'e@x.test',
  }))
    fireEvent.changeText(screen.getByTestId(`form${name}`), text);
  await userEvent.press(screen.getByTestId('createPatient'));
  // After the refusal the form is still mounted with its entries, ready for a second attempt.
  expect(screen.getByTestId('formFirstName')).toHaveProp('value', 'Eve');
  app.errors.splice(0);

  onNewUser.mockResolvedValueOnce(created);
  await userEvent.press(screen.getByTestId('createPatient'));
  expect(onNewUser.mock.lastCall[0]).toMatchObject({ first_name: 'Eve', last_name: 'Moss', email: 'e@x.test' });
  // The record that the handler returned is chosen as it is, without a search for it.
  expect(onChange.mock.lastCall[0]).toEqual(created);
  expect(input()).toHaveProp('value', 'Eve Moss');
});

test('a patient whose creation ends late does not take the place of one chosen meanwhile', async () => {
  let answerLate: (value: object) => void = () => {};
  // Leaves the creation open until the test calls `answerLate` with the new patient.
  const onNewUser = () => new Promise<never>((resolve) => (answerLate = resolve as typeof answerLate));
  const { onChange, open } = setUp({ onNewUser });
  await open();
  await userEvent.press(screen.getByText('Create Patient'));
  const form = { FirstName: 'Eve', LastName: 'Moss', DOB: '02/01/1990', Email: 'e@x.test' };
  for (const [name, text] of Object.entries(form)) fireEvent.changeText(screen.getByTestId(`form${name}`), text);
  await userEvent.press(screen.getByTestId('createPatient'));

  // Typing puts the list back in place of the form while the creation is still pending.
  fireEvent.changeText(input(), 'bob');
  await wait(500);
  await userEvent.press(screen.getByText('Bob Hart'));
  // Bob is chosen and the form is gone by now, so Eve's arrival must change neither the value nor
  // the input.
  await act(async () => answerLate({ ...ann, id: 9, full_name: 'Eve Moss' }));
  expect(onChange.mock.lastCall[0]).toEqual(bob);
  expect(input()).toHaveProp('value', 'Bob Hart');
});
