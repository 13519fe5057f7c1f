import { fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { FieldsHelper, type FieldsHelperProps } from './fields-helper';
import { Formable, type FormableProps } from './formable';
import type { FieldDefinitions } from './typed-field-definition';

const FIELDS: FieldDefinitions = [
  { name: 'name', label: 'Name', props: { description: <Text>As on your card</Text> } },
  { name: 'phone', label: 'Phone', kind: 'phone', columns: 0 },
  false,
  { name: 'secret', label: 'Secret', shouldShow: () => false },
];

const ContactForm = componentFactory(
  'ContactForm',
  ({ Parent }) =>
    class ContactForm extends Parent {
      declare readonly props: BaseProps & FieldsHelperProps & FormableProps & { waiting?: boolean };

      override getFields() {
        return FIELDS;
      }

      override formableGetFormFields() {
        return this._getFields();
      }

      override formableRenderHeader() {
        return <Text>Own header</Text>;
      }

      override render() {
        return this._formableRender({ waiting: this.props.waiting });
      }
    },
  { mixins: [FieldsHelper, Formable] },
);

test("its user adjusts the fields without changing the host's definitions", () => {
  const form = createRef<InstanceOf<typeof ContactForm>>();
  const { rerender } = renderComponent(
    <ContactForm ref={form} colSpans={{ phone: 1 }} fieldProps={{ name: { props: { disabled: true } } }} />,
  );
  fireEvent.changeText(screen.getByLabelText('Phone'), '555-010-0199');
  expect(screen.getByLabelText('Name')).toBeDisabled();
  expect(screen.getByText('As on your card')).toBeVisible();
  expect(form.current?.value()).toEqual({ name: null, phone: '5550100199' });

  rerender(<ContactForm ref={form} />);
  expect(screen.getByLabelText('Name')).toBeEnabled();
  expect(form.current?.value()).toEqual({ name: null });
});

test('while it waits it has a header but no form and no value', () => {
  const form = createRef<InstanceOf<typeof ContactForm>>();
  renderComponent(<ContactForm ref={form} waiting renderFormableHeader={() => <Text>Given header</Text>} />);
  expect(screen.getByText('Given header')).toBeVisible();
  expect(screen.queryByText('Own header')).toBeNull();
  expect(screen.queryByLabelText('Name')).toBeNull();
  expect(form.current?.value()).toBeUndefined();
});
