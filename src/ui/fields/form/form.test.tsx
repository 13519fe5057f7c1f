import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef, type ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { InstanceOf } from '#/framework/component/types';
import { permissions } from '#/phone/device/permissions';
import { replaceFacility } from '#/phone/facility';
import { renderComponent } from '#/testing/render';
import { AddressField } from '#/ui/fields/address/address-field';
import { PasswordField } from '#/ui/fields/password/password-field';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { TextField } from '#/ui/fields/text/text-field';
import { Form } from './form';
import { layOutCells } from './form-grid';

const Page = componentFactory(
  'Page',
  ({ Parent }) =>
    class Page extends Parent {
      declare readonly props: ComponentProps;

      override render() {
        return <Form ref={this.setFormReference}>{this.props.children}</Form>;
      }
    },
);

function renderPage(fields: ReactNode) {
  const ref = createRef<InstanceOf<typeof Page>>();
  const { app, rerender } = renderComponent(<Page ref={ref}>{fields}</Page>);
  const page = ref.current;
  if (!page) throw new Error('The page is not mounted');
  return {
    app,
    page,
    show: (next: ReactNode) => rerender(<Page ref={ref}>{next}</Page>),
    submit: () => act(() => page.getFormData().catch(() => {})),
    toasts: () => app.toasts.map(({ message }) => message),
  };
}

const type = (label: string, text: string) => act(async () => fireEvent.changeText(screen.getByLabelText(label), text));

test('reads, sets and clears its fields and the forms inside it', () => {
  const { page } = renderPage(
    <>
      <TextField field="email" value="a@example.test" />
      <TextField field="address.city" value="Reno" />
      <TextField value="nameless" />
      <Form field="insurance">
        <PhoneField field="phone" value="555-010-0199" />
      </Form>
    </>,
  );
  act(() => page.setFormData({ email: null, insurance: { phone: '(555) 123-4567' } }));
  expect(page.getFormData(false)).toEqual({
    email: null,
    address: { city: 'Reno' },
    insurance: { phone: '5551234567' },
  });
  act(() => page.clearFormData());
  expect(page.getFormData(false)).toEqual({ email: null, address: { city: null }, insurance: { phone: null } });
});

test('a save gets what no longer holds the stored value, and after a failure all that it had sent', async () => {
  const fields = (city: string) => (
    <>
      <TextField field="name" caption="Name" value="Ann" />
      <PhoneField field="phone" value="555-010-0199" />
      <TextField field="address.city" value={city} />
    </>
  );
  const { page, show } = renderPage(fields('Reno'));
  const save = jest.fn(async () => {});
  const press = () => act(() => page.saveFormChanges(page.getFormData(false), save).catch(() => 'failed'));
  // Loaded anew, since another device has changed it.
  show(fields('Mesa'));
  expect(await press()).toBe(false);
  await type('Name', 'Anna');
  save.mockRejectedValueOnce(new Error('Halfway'));
  expect(await press()).toBe('failed');
  await type('Name', 'Ann');
  expect(await press()).toBe(true);
  expect(await press()).toBe(false);
  expect(save.mock.calls).toEqual([[{ name: 'Anna' }], [{ name: 'Ann' }]]);
});

test('a form that is saved takes nothing, and then again', () => {
  const form = (disabled: boolean) => (
    <Form disabled={disabled}>
      <TextField caption="Name" />
      <>
        <TextField caption="Off" disabled />
      </>
    </Form>
  );
  const { rerender } = renderComponent(form(true));
  expect(screen.getByLabelText('Name')).toBeDisabled();
  rerender(form(false));
  expect(screen.getByLabelText('Name')).toBeEnabled();
  expect(screen.getByLabelText('Off')).toBeDisabled();
});

test('clearing takes back the errors of fields that were empty, within an address too', async () => {
  replaceFacility(permissions, { requestPermissions: async () => ({ all: true }) });
  const { page, submit, toasts } = renderPage(
    <>
      <TextField field="name" caption="Name" validate="required" />
      <AddressField field="address" />
    </>,
  );
  await submit();
  expect(toasts()).toHaveLength(1);
  await act(async () => page.clearFormData());
  expect(toasts()).toEqual([]);
});

test('blanks that a keyboard leaves around a text are not sent, and are no answer', async () => {
  replaceFacility(permissions, { requestPermissions: async () => ({ all: true }) });
  const { page, submit, toasts } = renderPage(
    <>
      <TextField field="name" caption="Name" validate="required" />
      <PasswordField field="password" />
      <AddressField field="address" validate={null} />
    </>,
  );
  const typeInto = async (label: string, text: string) => {
    await act(async () => fireEvent(screen.getByLabelText(label), 'focus'));
    await type(label, text);
  };
  await typeInto('Name', ' ');
  await submit();
  expect(toasts()).toEqual(['Name required']);

  await typeInto('Name', 'Mary Ann ');
  await typeInto('City', 'Mesa ');
  await typeInto('Password', 'secret ');
  await submit();
  expect(page.getFormData(false)).toMatchObject({ name: 'Mary Ann', password: 'secret ', address: { city: 'Mesa' } });
});

test('a check takes no blank from under the fingers of whoever types on', async () => {
  const { page } = renderPage(<TextField field="reason" testID="reason" />);
  const input = screen.getByTestId('reason');
  fireEvent(input, 'focus');
  fireEvent.changeText(input, 'Weighs 40 ');
  expect(await act(() => page.getFormData())).toEqual({ reason: 'Weighs 40' });
  expect(input.props.value).toBe('Weighs 40 ');
});

test('one toast names what is wrong and closes when all of it has been put right', async () => {
  const { submit, toasts } = renderPage(
    <>
      <TextField caption="Name" validate="required" />
      <TextField caption="Secret" validate="required" hidden />
      <Form>
        <PhoneField validate="required,phone" />
      </Form>
    </>,
  );
  await submit();
  expect(toasts()).toEqual(['There is more than one field that is required']);
  await type('Name', 'Ann');
  expect(toasts()).toHaveLength(1);
  await type('Phone No', '555');
  expect(toasts()).toEqual([]);
  await submit();
  expect(toasts()).toEqual(['Invalid phone number']);
});

test('a complaint stays while no field can tell that it is put right', async () => {
  const { submit, toasts } = renderPage(
    <>
      <TextField caption="First" validate="unheard-of" />
      <TextField caption="Second" validate="unheard-of" />
    </>,
  );
  await submit();
  expect(toasts()).toHaveLength(1);
});

test('a field that goes takes its value and its toast along, and its neighbour keeps its text', async () => {
  const fields = (asked: boolean) => (
    <>
      {asked && <TextField caption="Reason" validate="required" />}
      <TextField caption="Notes" />
    </>
  );
  const { page, show, submit, toasts } = renderPage(fields(true));
  await type('Notes', 'Dizzy');
  await submit();
  expect(toasts()).toEqual(['Reason required']);
  show(fields(false));
  await act(async () => {});
  expect(toasts()).toEqual([]);
  expect(page.getFormData(false)).toEqual({ notes: 'Dizzy' });
});

test('the submit key offers the focus to the fields that can take it, unless it is vetoed', () => {
  const { app } = renderPage(
    <>
      <TextField caption="First" />
      <TextField caption="Off" disabled />
      <TextField caption="Unseen" hidden />
      <TextField caption="Last" onSubmitEditing={() => false} />
    </>,
  );
  fireEvent(screen.getByLabelText('Last'), 'submitEditing');
  expect(app.focusNextComponent).not.toHaveBeenCalled();
  fireEvent(screen.getByLabelText('First'), 'submitEditing');
  expect(app.focusNextComponent.mock.lastCall[0].components).toMatchObject([
    { props: { field: 'first' } },
    { props: { field: 'last' } },
  ]);
});

test('cells span columns only where the form insists on them', () => {
  const children = [
    <TextField key="a" colSpan={2} />,
    <TextField key="b" hidden />,
    <TextField key="c" colSpan={2} />,
    <TextField key="d" colSpan={9} />,
  ];
  const lay = (forceMobileColumns: boolean) =>
    layOutCells(children, { columns: 4, forceMobileColumns }).map((cell) => [cell.width, cell.endsRow, cell.inLastRow]);
  expect(lay(true)).toEqual([
    [50, false, false],
    [0, false, false],
    [50, true, false],
    [100, true, true],
  ]);
  expect(lay(false).map(([width]) => width)).toEqual([100, 0, 100, 100]);
});
