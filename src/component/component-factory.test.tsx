import { act, screen } from '@testing-library/react-native';
import { createRef, Profiler, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { releaseFrozenUpdates } from '#/framework/component/redraws';
import { countRegistryEntries } from '#/framework/component/registry';
import type { InstanceOf, PropsOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { componentFactory, mixinFactory, mixinFactoryFor } from './component-factory';
import type { ComponentProps } from './component-props';
import type { ResolveArgs, StoreUpdate } from './store-binding';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const labelStyles = ombrixStyleFactory(() => ({ GAP: 4, text: { color: 'red', margin: 1 } }));
const badgeStyles = ombrixStyleFactory(() => ({ text: { color: 'blue' }, frame: { padding: 2 } }), labelStyles);

interface LabelProps extends ComponentProps {
  caption: string | null;
  log?: (...entry: unknown[]) => void;
}

const Label = componentFactory(
  'Label',
  ({ Parent }) =>
    class Label extends Parent {
      declare readonly props: LabelProps;
      static defaultProps = { caption: 'Label' } satisfies Partial<LabelProps>;
      static resolvableProps = ['caption'] as const;
      override styleSheet = labelStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ count: 0 }),
          sideBar: Boolean(args.state.ui.sideBarIsOpen),
        };
      }

      onPropUpdated_caption(caption: string, old: string) {
        this.callProvidedCallback('log', 'caption', caption, old);
      }

      onStateUpdated_count(count: number, old: number, initial: boolean) {
        this.callProvidedCallback('log', 'count', count, old, initial);
      }

      describe(): string {
        return `${this.props.caption} ${this.getState('count')} ${this.getState().sideBar}`;
      }

      override render(children?: ReactNode): ReactNode {
        this.props.log?.('render');
        return (
          <View>
            <Text style={this.style('text')}>{this.describe()}</Text>
            {this.getChildren(children)}
          </View>
        );
      }
    },
);

const Openable = mixinFactory(
  'Openable',
  ({ Parent }) =>
    class Openable extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ open: false }) };
      }

      toggle(): void {
        this.setState(({ open }) => ({ open: !open }));
      }
    },
);

const Loud = mixinFactoryFor<{ describe(): string }>()(
  'Loud',
  ({ Parent }) =>
    class Loud extends Parent {
      shout(): string {
        return this.getState('open') ? this.describe().toUpperCase() : '';
      }
    },
  Openable,
);

interface BadgeProps extends LabelProps {
  mark: string;
}

const Badge = componentFactory(
  'Badge',
  ({ Parent }) =>
    class Badge extends Parent {
      declare readonly props: BadgeProps;
      static defaultProps = { mark: '!' } satisfies Partial<BadgeProps>;
      override styleSheet = badgeStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), mark: this.props.mark };
      }

      override storeWillUpdateState({ componentState, _componentState }: StoreUpdate<this>) {
        if (componentState.sideBar && !_componentState.sideBar) this.setState({ count: 99, open: false });
      }

      override describe(): string {
        return super.describe() + this.getState('mark');
      }

      override render(): ReactNode {
        return super.render(<Text style={this.style('frame', { margin: this.styleProp('GAP') })}>{this.shout()}</Text>);
      }
    },
  { parent: Label, mixins: [Openable, Loud] },
);

const Plain = componentFactory(
  'Plain',
  ({ Parent }) =>
    class Plain extends Parent {
      read() {
        const { count, open } = this.getState();
        return { count, open };
      }
    },
  { parent: Label, mixins: [Openable] },
);

type Same<A, B> = (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? true : false;
true satisfies Same<ReturnType<InstanceOf<typeof Plain>['read']>, { count: number; open: boolean }>;
true satisfies Same<PropsOf<typeof Badge>['mark'], string | undefined>;

test('a derived component joins the defaults, state, methods and sheets of its parent and mixins', () => {
  const ref = createRef<InstanceOf<typeof Badge>>();
  const { unmount } = renderComponent(<Badge ref={ref} />);
  expect(screen.getByText('Label 0 false!')).toHaveStyle({ color: 'blue', margin: 1 });

  const unbound = ref.current?.toggle;
  act(() => unbound?.());
  expect(screen.getByText('LABEL 0 FALSE!')).toHaveStyle({ padding: 2, margin: 4 });
  expect(ref.current?.toggle).toBe(unbound);
  unmount();
  expect(ref.current).toBeNull();
});

test.each([
  [undefined, 'Label 0 false'],
  [null, 'null 0 false'],
  [() => 'Made', 'Made 0 false'],
])('the caption %p resolves', (caption, text) => {
  renderComponent(<Plain caption={caption} />);
  expect(screen.getByText(text)).toBeOnTheScreen();
});

test('hooks see the first value and each change, and nothing else', () => {
  const ref = createRef<InstanceOf<typeof Label>>();
  const log = jest.fn();
  const { rerender } = renderComponent(<Label ref={ref} log={log} />);
  rerender(<Label ref={ref} log={log} testID="other" />);
  rerender(<Label ref={ref} log={log} caption="New" />);
  act(() => ref.current?.setState({ count: 1 }, () => log('drawn')));
  expect(log.mock.calls.map((call) => call.join())).toEqual([
    'count,0,,true',
    'caption,Label,',
    'render',
    'render',
    'caption,New,Label',
    'render',
    'count,1,0,false',
    'render',
    'drawn',
  ]);
});

test('a store notice draws each component once, in one commit, and keeps what setState owns', async () => {
  const ref = createRef<InstanceOf<typeof Label>>();
  const log = jest.fn();
  const onCommit = jest.fn();
  const { updateStore } = renderComponent(
    <Profiler id="all" onRender={onCommit}>
      <Label log={log} ref={ref}>
        <Label log={log} />
      </Label>
    </Profiler>,
  );
  act(() => ref.current?.setState({ count: 3 }));
  jest.clearAllMocks();
  await updateStore({ ui: { sideBarIsOpen: true } });
  expect(screen.getByText('Label 3 true')).toBeOnTheScreen();
  expect(log).toHaveBeenCalledTimes(2);
  expect(onCommit).toHaveBeenCalledTimes(1);
});

describe('a component is drawn again only for a reason:', () => {
  const log = jest.fn();
  const row = () => <Text>Row</Text>;
  const drawnBy = async (cause: () => unknown) => {
    log.mockClear();
    await cause();
    return log.mock.calls.filter(([kind]) => kind === 'render').length;
  };

  test('a store notice', async () => {
    const Reader = componentFactory(
      'Reader',
      ({ Parent }) =>
        class Reader extends Parent {
          override describe(): string {
            return `Route ${this.getStore().getState().ui.currentRoute?.page}`;
          }
        },
      Label,
    );
    const ref = createRef<InstanceOf<typeof Label>>();
    const { rerender, updateStore } = renderComponent(<Label log={log} ref={ref} />);
    const navigate = (page: 'HelpPage' | 'LoginPage') => updateStore({ ui: { currentRoute: { page } } });

    expect(await drawnBy(() => navigate('HelpPage'))).toBe(0);
    expect(await drawnBy(() => updateStore({ ui: { sideBarIsOpen: true } }))).toBe(1);
    expect(await drawnBy(() => updateStore({ ui: { forceFullUpdateCounter: 1 } }))).toBe(1);
    ref.current?.setStatePassive({ count: 5 });
    expect(await drawnBy(() => navigate('LoginPage'))).toBe(1);
    expect(screen.getByText('Label 5 true')).toBeOnTheScreen();

    rerender(<Reader log={log} />);
    expect(await drawnBy(() => navigate('HelpPage'))).toBe(1);
    expect(screen.getByText('Route HelpPage')).toBeOnTheScreen();
  });

  test.each<[string, (round: number) => object, number]>([
    ['the same properties', () => ({ caption: 'Child' }), 0],
    ['another property', (round) => ({ caption: `Child ${round}` }), 1],
    ['a function that draws for its owner', () => ({ renderRow: row }), 1],
  ])("the parent's drawing, with %s", async (_kind, getProps, drawings) => {
    const element = (round: number) => (
      <Label>
        <Label log={log} {...getProps(round)} />
      </Label>
    );
    const { rerender } = renderComponent(element(1));
    expect(await drawnBy(() => rerender(element(2)))).toBe(drawings);
  });
});

test('what storeWillUpdateState sets outlives the resolution that follows', async () => {
  const { updateStore } = renderComponent(<Badge />);
  await updateStore({ ui: { sideBarIsOpen: true } });
  expect(screen.getByText('Label 99 true!')).toBeOnTheScreen();
});

test('a child may set the state of its parent while it is being drawn', () => {
  const ref = createRef<InstanceOf<typeof Label>>();
  const { rerender } = renderComponent(<Label ref={ref} />);
  const tell = (kind: unknown) => kind === 'caption' && ref.current?.setState({ count: 7 });
  rerender(
    <Label ref={ref}>
      <Label caption="Child" log={tell} />
    </Label>,
  );
  expect(screen.getByText('Label 7 false')).toBeOnTheScreen();
});

test('updates held by a freeze all arrive when it ends', async () => {
  let frozen = true;
  const ref = createRef<InstanceOf<typeof Label>>();
  const context = {
    page: { getComponentID: () => 'page' },
    navigator: {
      currentScene: undefined,
      stateUpdatesAreFrozen: () => frozen,
      updateHeaderBar() {},
      mayGoBack: () => true,
      scrollToPosition() {},
      scrollToView() {},
    },
  };
  const { rerender, updateStore } = renderComponent(
    <Label>
      <Label caption="Inner" ref={ref} />
    </Label>,
    { context },
  );
  act(() => ref.current?.setState({ count: 1 }));
  await updateStore({ ui: { sideBarIsOpen: true } });
  rerender(
    <Label caption="Outer">
      <Label caption="Inner" ref={ref} />
    </Label>,
  );
  expect(screen.getAllByText(/0 false/)).toHaveLength(2);

  frozen = false;
  act(releaseFrozenUpdates);
  expect(screen.getByText('Outer 0 true')).toBeOnTheScreen();
  expect(screen.getByText('Inner 1 true')).toBeOnTheScreen();
});

test('a named delay replaces its like, others are independent, and all ends with the component', async () => {
  const ref = createRef<InstanceOf<typeof Label>>();
  const log = jest.fn();
  const { unmount, updateStore } = renderComponent(<Label id="label" ref={ref} log={log} />);
  const label = ref.current;
  const ran: string[] = [];
  for (const name of ['x', 'x', undefined, undefined]) label?.delay(() => ran.push(name ?? 'free'), 10, name);
  jest.advanceTimersByTime(10);
  expect(ran).toEqual(['x', 'free', 'free']);

  label?.delay(() => ran.push('late'), 10);
  label?.createReferenceInstantiationHook('never', log);
  expect(label?.getComponentReferenceByID('label')).toBe(label);
  unmount();
  label?.delay(() => ran.push('later'), 10);
  await updateStore({ ui: { sideBarIsOpen: true } });
  jest.runAllTimers();
  expect(ran).toHaveLength(3);
  expect(label?.getState('sideBar')).toBe(false);
  expect(countRegistryEntries()).toBe(0);
});

test('a component that replaces another under the same id is found, and hooks wait for it', () => {
  const ref = createRef<InstanceOf<typeof Label>>();
  const hook = jest.fn();
  const { rerender } = renderComponent(<Label ref={ref} />);
  ref.current?.createReferenceInstantiationHook('page', hook);
  rerender(
    <Label ref={ref}>
      <Label id="page" key="a" />
    </Label>,
  );
  rerender(
    <Label ref={ref}>
      <Label id="page" key="b" caption="Second" />
    </Label>,
  );
  expect(hook).toHaveBeenCalledTimes(1);
  expect(ref.current?.getComponentReferenceByID('page')?.props).toMatchObject({ caption: 'Second' });
});

describe('a failing drawing', () => {
  const fail = (): never => {
    throw new Error('broken');
  };
  const Broken = () => fail();

  test.each([
    ['its own', <Label key="a" caption="Ill" log={(kind) => kind === 'render' && fail()} />],
    [
      'of a plain view inside',
      <Label key="a" caption="Ill">
        <Label id="dropped" />
        <Broken />
      </Label>,
    ],
  ])('%s is reported, leaves the rest, and heals', async (_kind, ill) => {
    const silenced = jest.spyOn(console, 'error').mockImplementation(() => {});
    const { app, rerender, unmount } = renderComponent(<Label>{ill}</Label>);
    await act(async () => {});
    expect(app.errors.splice(0)).toEqual([new Error('broken')]);
    expect(screen.getByText('Label 0 false')).toBeOnTheScreen();
    expect(screen.getByText(/An unknown error occurred/)).toBeOnTheScreen();

    rerender(
      <Label>
        <Label key="a" caption="Well" />
      </Label>,
    );
    expect(screen.getByText('Well 0 false')).toBeOnTheScreen();
    unmount();
    expect(countRegistryEntries()).toBe(0);
    silenced.mockRestore();
  });

  test('that keeps failing is not tried for ever', async () => {
    const silenced = jest.spyOn(console, 'error').mockImplementation(() => {});
    const { app, updateStore } = renderComponent(
      <Label>
        <Broken />
      </Label>,
    );
    for (let notice = 0; notice < 6; notice++) await updateStore({ ui: { sideBarIsOpen: true } });
    expect(app.errors.splice(0)).toHaveLength(3);
    silenced.mockRestore();
  });
});

test('layout contexts are collected, restyled and removed, also where a default declares them', () => {
  const Buttons = componentFactory(
    'Buttons',
    ({ Parent }) =>
      class Buttons extends Parent {
        static defaultProps = { layoutContext: 'pageButtons' };
      },
    Label,
  );
  const ref = createRef<InstanceOf<typeof Label>>();
  renderComponent(<Label ref={ref} />);
  const result = ref.current?.processElements(
    <Label layoutContext={{ mobile: 'main' }}>
      <Buttons caption="Buttons" />
      <Text>Kept</Text>
    </Label>,
    {
      removeContexts: { pageButtons: true },
      getElementProps: (_child, props) => (props.layoutContext ? { caption: 'Placed' } : null),
    },
  );
  expect(result?.contexts.pageButtons?.type).toBe(Buttons);
  renderComponent(<View>{result?.contexts.main}</View>);
  expect(screen.getAllByText(/Placed|Kept|Buttons/)).toHaveLength(2);
});
