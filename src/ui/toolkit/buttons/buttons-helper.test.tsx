import { screen, userEvent } from '@testing-library/react-native';
import { componentFactory } from '#/component/component-factory';
import { renderComponent } from '#/testing/render';
import { type ButtonDefinitions, ButtonsHelper, type ButtonsHelperProps } from './buttons-helper';

const SAVE = { name: 'save', caption: 'Save' };

const Panel = componentFactory(
  'Panel',
  ({ Parent }) =>
    class Panel extends Parent {
      override getButtons(): ButtonDefinitions {
        return [SAVE, false, this.getBackButtonDefinition()];
      }

      override render() {
        return this._renderButtons();
      }
    },
  { mixins: [ButtonsHelper] },
);

const captions = () => screen.queryAllByText(/\w/).map((text) => text.props.children);

test.each<[string, ButtonsHelperProps, string[]]>([
  ['changed by name', { buttonProps: { save: { caption: 'Update' } } }, ['Update', 'Back']],
  ['changed by a function', { buttonProps: (button) => Object.assign(button, { caption: 'Go' }) }, ['Go', 'Go']],
  ['hidden by name', { buttonProps: { back: { shouldShow: () => false } } }, ['Save']],
  ['picked by a function', { buttons: (own) => own.slice(-1) }, ['Back']],
  ['replaced by none', { buttons: [] }, []],
])('buttons %s, for as long as the properties say so', (_name, props, expected) => {
  const { rerender } = renderComponent(<Panel {...props} />);
  expect(captions()).toEqual(expected);
  rerender(<Panel />);
  expect(captions()).toEqual(['Save', 'Back']);
});

test('the back button goes back, and shows only where that is possible', async () => {
  const { app } = renderComponent(<Panel />);
  await userEvent.press(screen.getByText('Back'));
  expect(app.navigation.navigateBack).toHaveBeenCalledTimes(1);

  app.navigation.canNavigateBack.mockReturnValue(false);
  renderComponent(<Panel />, { app });
  expect(captions()).toEqual(['Save']);
});
