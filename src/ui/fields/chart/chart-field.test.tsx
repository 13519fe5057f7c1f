import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { Form } from '#/ui/fields/form/form';
import { ChartField, type ChartFieldProps } from './chart-field';

const COUGH = { id: 2, label: 'Cough', output: 'Dry cough.' };
const RASH = { id: 3, label: 'Rash', kind: 'robust' };
const question = { templates: [{ id: 1, label: 'Cold', output: 'Runny nose.' }, COUGH, RASH] };

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const input = () => screen.getByLabelText('Notes');
const choose = (name: string) => act(async () => fireEvent.press(screen.getByRole('option', { name })));
const show = (props: Partial<ChartFieldProps>) =>
  renderComponent(<ChartField caption="Notes" question={question} {...props} />);

test('"#" searches the templates, and the chosen text can be written on', async () => {
  const onTextChange = jest.fn();
  show({ onTextChange });
  fireEvent(input(), 'focus');
  fireEvent.changeText(input(), '#CO');
  expect(screen.getAllByRole('option')).toHaveLength(2);
  await choose('Cough');
  expect(input()).toHaveDisplayValue('Dry cough.');

  act(() => jest.advanceTimersByTime(100));
  fireEvent.changeText(input(), 'Dry cough. ');
  expect(onTextChange.mock.lastCall[0]).toMatchObject({ value: 'Dry cough. ', template: COUGH });
  fireEvent.press(screen.getByRole('button', { name: 'More' }));
  expect(screen.getAllByRole('option')).toHaveLength(3);
});

test('a refused template leaves the note as it was', async () => {
  const onChange = jest.fn();
  show({ questionResponse: { value: 'Since May' }, onTemplateSelected: async () => false, onChange });
  fireEvent.press(screen.getByRole('button', { name: 'More' }));
  await choose('Rash');
  expect(input()).toHaveDisplayValue('Since May');
  expect(onChange).not.toHaveBeenCalled();
});

test('a generated note is edited only through its template', () => {
  const onEditTemplate = jest.fn();
  show({ value: 3, questionResponse: { value: 'Red', generated_from_dynamic_template_id: 3 }, onEditTemplate });
  expect(input()).toHaveProp('editable', false);
  fireEvent.press(screen.getByRole('button', { name: 'Edit' }));
  expect(onEditTemplate.mock.lastCall[0]).toMatchObject({ question, template: RASH });
  expect(screen.queryByRole('option')).toBeNull();
});

test('a generated note can be opened after the practice has withdrawn all templates', () => {
  const questionResponse = { value: 'Red', generated_from_dynamic_template_id: 3 };
  show({ question: { templates: [] }, questionResponse });
  screen.getByRole('button', { name: 'Edit' });
});

test('a required note is answered by its text, not by the choice of a template', async () => {
  const form = createRef<InstanceOf<typeof Form>>();
  renderComponent(
    <Form ref={form}>
      <ChartField caption="Notes" question={question} validate="required" />
    </Form>,
  );
  const passes = async () =>
    act(async () =>
      form.current?.validate().then(
        () => true,
        () => false,
      ),
    );
  expect(await passes()).toBe(false);
  fireEvent.changeText(input(), 'Since May');
  expect(input()).toHaveProp('aria-invalid', false);
  expect(await passes()).toBe(true);

  fireEvent.press(screen.getByRole('button', { name: 'More' }));
  await choose('Cough');
  fireEvent.changeText(input(), ' ');
  expect(await passes()).toBe(false);
});
