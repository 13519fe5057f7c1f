import { fireEvent, screen } from '@testing-library/react-native';
import { createRef, memo, type ReactNode } from 'react';
import { ScrollView, Text } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { createResolvable } from '#/core/utils/promises';
import type { InstanceOf } from '#/framework/component/types';
import { replaceFacility } from '#/phone/facility';
import { keyboard } from '#/phone/screen/keyboard';
import { pass } from '#/testing/fake-time';
import { renderPage } from '#/testing/render-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import type { Navigator } from './navigator';

const Filter = componentFactory(
  'Filter',
  ({ Parent }) =>
    class Filter extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), filter: args.state.ui.intentParams.filter };
      }

      override render(): ReactNode {
        return <Text>{`${this.props.testID}: ${this.getState('filter', 'none')}`}</Text>;
      }
    },
);

/** Never drawn again by its page. */
const Filters = memo(() => (
  <>
    <Filter testID="held" />
    <Filter testID="live" noNavigatorStateFreezes />
  </>
));

const mounted = jest.fn();
const onBack = jest.fn();
const afterNavigate = jest.fn();
let saving = createResolvable();

for (const [name, title, next] of [
  ['HelpPage', 'Help', 'SettingsPage'],
  ['SettingsPage', { term: 'my_account' }, 'MyAccountPage'],
  ['MyAccountPage', undefined, 'HelpPage'],
] as const) {
  pageFactory(
    name,
    { navigation: { account: { title, next: { page: next }, afterNavigate } } },
    ({ Parent }) =>
      class extends Parent {
        override componentMounted(): void {
          super.componentMounted();
          mounted(name);
        }

        async saveAction() {
          await saving;
          await this.navigateNext();
        }

        override renderPageHeaderBar() {
          return super.renderPageHeaderBar({ onBack });
        }

        override render(): ReactNode {
          return super.render(
            <ContainerView layoutContext="main">
              <Text onPress={() => void this.runTransitionAction('save')}>{name}</Text>
              <Filters />
              {this.renderGoBackButton(!title, { caption: 'Return' })}
            </ContainerView>,
          );
        }
      },
  );
}

const open = (navigator = {}) =>
  renderPage({ flow: 'account', page: 'HelpPage' }, { navigator: { duration: 300, ...navigator } });
const scenes = (includeHiddenElements = false) =>
  screen
    .getAllByTestId(/^sceneContainer/, { includeHiddenElements })
    .map(({ props }) => props.testID.split('/').at(-1));

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  saving = createResolvable();
});
afterEach(() => jest.useRealTimers());

test('updates are held during a slide and reach every component after it', async () => {
  const { navigateTo, updateStore } = await open();
  await navigateTo({ page: 'SettingsPage' });
  await updateStore({ ui: { intentParams: { filter: 'new' } } });
  expect(scenes()).toEqual(['SettingsPage']);
  expect(scenes(true)).toHaveLength(2);
  screen.getByText('held: none');
  screen.getByText('live: new');
  await pass(500);
  screen.getByText('held: new');
  expect(scenes(true)).toEqual(['SettingsPage']);
});

test('a slide is announced as it begins and as it ends', async () => {
  const ref = createRef<InstanceOf<typeof Navigator>>();
  const { navigateTo } = await open({ ref });
  const heard: string[] = [];
  for (const event of ['sceneMounting', 'sceneMounted', 'sceneUnmounting', 'sceneUnmounted'] as const) {
    ref.current?.on(event, ({ page }) => heard.push(`${event} ${page}`));
  }
  await navigateTo({ page: 'SettingsPage' });
  expect(heard.splice(0).sort()).toEqual(['sceneMounting SettingsPage', 'sceneUnmounting HelpPage']);
  await pass(500);
  expect(heard.sort()).toEqual(['sceneMounted SettingsPage', 'sceneUnmounted HelpPage']);
  expect(afterNavigate.mock.calls.map(([{ page }, hasLeft]) => `${page} ${hasLeft}`).sort()).toEqual([
    'HelpPage false',
    'HelpPage true',
    'SettingsPage false',
  ]);
});

test('a page has a back button of its own only if it asks for one and there is a way back', async () => {
  const { navigateTo } = await open({ duration: 0 });
  await navigateTo({ page: 'SettingsPage' });
  expect(screen.queryByText('Return')).toBeNull();
  await navigateTo({ page: 'MyAccountPage' });
  fireEvent.press(screen.getByText('Return'));
  await pass(10);
  expect(scenes()).toEqual(['SettingsPage']);
  await navigateTo({ page: 'MyAccountPage', reset: true });
  expect(screen.queryByText('Return')).toBeNull();
});

test('navigating to the page that is shown keeps it mounted', async () => {
  const { navigateTo } = await open();
  await navigateTo({ page: 'HelpPage', reset: true });
  await pass(500);
  expect(mounted.mock.calls).toEqual([['HelpPage']]);
});

test('Back during a slide ends on one page that follows the store', async () => {
  const { navigateTo, updateStore } = await open();
  await navigateTo({ page: 'SettingsPage' });
  await pass(20);
  fireEvent.press(screen.getByText('Back'));
  await pass(0);
  await pass(500);
  expect(scenes(true)).toEqual(['HelpPage']);
  await updateStore({ ui: { intentParams: { filter: 'new' } } });
  screen.getByText('held: new');
  expect(screen.queryByText('Back', { includeHiddenElements: true })).toBeNull();
});

test('a page that was left takes no second step', async () => {
  await open();
  const button = screen.getByText('HelpPage');
  fireEvent.press(button);
  const first = saving;
  saving = createResolvable();
  fireEvent.press(button);
  first.resolve();
  await pass(0);
  saving.resolve();
  await pass(0);
  await pass(500);
  expect(scenes(true)).toEqual(['SettingsPage']);
});

test('the header bar follows its page', async () => {
  const { app, navigateTo } = await open({ duration: 0 });
  await navigateTo({ page: 'SettingsPage' });
  screen.getByRole('heading', { name: 'My Account' });
  fireEvent.press(screen.getByTestId('openSideMenu'));
  expect(app.toggleSideMenu).toHaveBeenLastCalledWith();

  onBack.mockResolvedValueOnce(false);
  fireEvent.press(screen.getByText('Back'));
  await pass(10);
  expect(scenes()).toEqual(['SettingsPage']);

  fireEvent.press(screen.getByText('SettingsPage'));
  expect(screen.queryByText('Back')).toBeNull();
  saving.resolve();
  await pass(10);
  expect(scenes()).toEqual(['MyAccountPage']);
  expect(screen.queryByTestId('headerBar')).toBeNull();
});

test("a step's caption stands in place of the title while the step is visible", async () => {
  const step = { caption: 'account_setup' as const, visible: jest.fn(async () => true) };
  pageFactory('UserAvatarPage', { navigation: { enrollment: { title: 'Picture', step } } }, ({ Parent }) => Parent);
  const { navigateTo } = await renderPage({ flow: 'enrollment', page: 'UserAvatarPage' });
  screen.getByText('Account Setup');
  step.visible.mockResolvedValue(false);
  await navigateTo({ flow: 'account', page: 'HelpPage' });
  await navigateTo({ flow: 'enrollment', page: 'UserAvatarPage' });
  screen.getByText('Picture');
});

test('each input that gets the focus is kept clear of the keyboard, and the page stays where it is dragged', async () => {
  let focused = { bottom: 480 };
  replaceFacility(keyboard, { measureFocusedInput: (_view, onMeasured) => onMeasured(focused.bottom, focused) });
  await open({ keyboardState: { height: 300, screenY: 500, duration: 250 } });
  const scrollView = screen.UNSAFE_getByType(ScrollView);
  const scrollTo: jest.Mock<void, [object]> = scrollView.instance.scrollTo;
  const focus = async (bottom: number) => {
    focused = { bottom };
    await pass(300);
    return scrollTo.mock.calls.splice(0).flat();
  };
  expect(await focus(480)).toEqual([]);
  expect(await focus(620)).toEqual([{ x: 0, y: 260, animated: true }]);
  fireEvent.scroll(scrollView, { nativeEvent: { contentOffset: { y: 260 } } });
  expect(await focus(510)).toEqual([{ x: 0, y: 410, animated: true }]);

  expect(await focus(490)).toEqual([]);
  fireEvent(scrollView, 'scrollBeginDrag');
  focused.bottom = 700;
  await pass(300);
  expect(scrollTo).not.toHaveBeenCalled();
});
