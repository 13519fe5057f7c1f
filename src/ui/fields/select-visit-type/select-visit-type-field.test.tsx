import { fireEvent, screen } from '@testing-library/react-native';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { SelectVisitTypeField } from './select-visit-type-field';

const visit_types = ['Follow-up', 'Skin Concern', 'Urgent Care'].map((name, index) => ({ id: index + 1, name }));

const input = () => screen.getByLabelText('Type');
const offered = () => screen.queryAllByRole('menuitem');

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
});

async function open(hidePopupOnBlur = false) {
  const onChange = jest.fn();
  const { app } = renderComponent(
    <SelectVisitTypeField caption="Type" patient={{ id: 9 }} emptyMessage="None" {...{ hidePopupOnBlur, onChange }} />,
  );
  const load = jest.spyOn(app.api.ombrixAPI, 'getVisitTypes').mockResolvedValue({ data: { visit_types } } as never);
  fireEvent(input(), 'focus');
  await pass(50);
  return { load, onChange };
}

test("typing narrows the patient's visit types, and the one chosen is the value and is marked", async () => {
  const { load, onChange } = await open();
  expect(load).toHaveBeenCalledWith({ userID: 9 });
  expect(offered()).toHaveLength(3);

  fireEvent.changeText(input(), 'skin');
  await pass(450);
  expect(offered()).toHaveLength(3);
  await pass(100);
  fireEvent.press(screen.getByRole('menuitem'));
  await pass(50);
  expect(onChange.mock.calls.map(([value]) => value)).toEqual([visit_types[1]]);
  expect(input()).toHaveDisplayValue('Skin Concern');
  expect(offered()).toEqual([]);

  fireEvent(input(), 'focus');
  await pass(50);
  expect(offered()).toHaveLength(3);
  expect(screen.getByRole('menuitem', { selected: true })).toHaveTextContent('Skin Concern');
});

test('text that led to no choice goes when the menu closes after a blur', async () => {
  const { onChange } = await open(true);
  fireEvent.changeText(input(), 'dental');
  await pass(550);
  expect(screen.getByText('None')).toBeVisible();

  fireEvent(input(), 'blur');
  await pass(300);
  expect(screen.queryByText('None')).toBeNull();
  expect(input()).toHaveDisplayValue('');
  expect(onChange).not.toHaveBeenCalled();
});
