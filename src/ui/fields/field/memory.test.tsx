import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef, type ReactElement } from 'react';
import type { InstanceOf } from '#/framework/component/types';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { Form } from '#/ui/fields/form/form';
import { PasswordField } from '#/ui/fields/password/password-field';
import { SchedulingTimeField } from '#/ui/fields/scheduling-time/scheduling-time-field';
import { SwitchField } from '#/ui/fields/switch/switch-field';
import { TextField } from '#/ui/fields/text/text-field';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** A page of the history. Each `enter` leaves it, and comes back to what is given. */
function createPage() {
  const app = createStandInApplication();
  let current = 0;
  let view: ReturnType<typeof renderComponent> | undefined;
  return async (content: ReactElement) => {
    const stay = ++current;
    view?.unmount();
    app.navigation.typedValues.enterPage({ id: 'page', stay }, stay - 1);
    const page = { getComponentID: () => '', props: { routeInfo: { stay } }, hasBeenLeft: () => stay !== current };
    view = renderComponent(content, { app, context: { page } });
    await pass(100);
    return view;
  };
}

const type = (label: string, text: string) => act(async () => fireEvent.changeText(screen.getByLabelText(label), text));
const valueOf = (label: string): string => screen.getByLabelText(label).props.value;

test('what was typed comes back, but no password, no free time and no press of a switch', async () => {
  const onSwitch = jest.fn();
  const enter = createPage();
  const form = (
    <Form>
      <TextField caption="Name" />
      <PasswordField caption="Password" name="pin" />
      <SchedulingTimeField caption="Time" timeSlots={['9:30 AM']} />
      <SwitchField caption="By text" onChange={onSwitch} />
    </Form>
  );
  await enter(form);
  await type('Name', 'Ann');
  await type('Password', 'secret');
  fireEvent.press(screen.getByRole('combobox'));
  fireEvent.press(await screen.findByTestId('timeSlot9:30 AM'));
  fireEvent.press(screen.getByRole('switch'));
  await pass(1000);
  expect(screen.getByDisplayValue('9:30am')).toBeOnTheScreen();
  for (const _time of ['first', 'second']) {
    await enter(form);
    expect(['Name', 'Password'].map(valueOf)).toEqual(['Ann', '']);
    expect(screen.queryByDisplayValue('9:30am')).toBeNull();
    expect(onSwitch).toHaveBeenCalledTimes(1);
  }
});

test('what was corrected comes back though the page follows the typing, but nothing over a newer stored value', async () => {
  const enter = createPage();
  const formWith = (stored: string, followed?: string) => (
    <Form>
      <TextField caption="City" value={stored} />
      <TextField caption="Policy" defaultValue={followed} />
    </Form>
  );
  const { rerender } = await enter(formWith('Reno'));
  await type('City', 'Austin');
  await type('Policy', '12');
  rerender(formWith('Reno', '12'));
  await type('Policy', '123');
  await enter(formWith('Dallas'));
  expect([valueOf('City'), valueOf('Policy')]).toEqual(['Dallas', '123']);
});

test('a form that was emptied, closed or is about something else comes back empty', async () => {
  const emptied = createRef<InstanceOf<typeof Form>>();
  const enter = createPage();
  const forms = (about: number, isOpen = true) => (
    <>
      <Form ref={emptied}>
        <TextField caption="Name" />
      </Form>
      <Form about={about}>
        <TextField caption="Dose" />
      </Form>
      {isOpen && (
        <Form>
          <TextField caption="Note" />
        </Form>
      )}
    </>
  );
  const { rerender } = await enter(forms(1));
  for (const label of ['Name', 'Dose', 'Note']) await type(label, '3');
  act(() => emptied.current?.clear());
  rerender(forms(1, false));
  await enter(forms(2));
  expect(['Name', 'Dose', 'Note'].map(valueOf)).toEqual(['', '', '']);
});
