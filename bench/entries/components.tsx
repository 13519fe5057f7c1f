import { type ReactNode, useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import { countRegistryEntries } from '#/framework/component/registry';
import { launcher } from '#/phone/device/launch';
import type { StoreState } from '#/store/data-store';
import { WatchedStore } from './watched-store';

const NUMBERS = Array.from({ length: 1000 }, (_, index) => index);
const STYLES = {
  row: { flexDirection: 'row', padding: 8, borderBottomWidth: 1, borderColor: '#dddddd' },
  caption: { fontSize: 14, color: '#333333' },
} as const;

const store = new WatchedStore();
const context = { store, theme: new Theme() };
const rowStyles = ombrixStyleFactory(() => STYLES);
const getCaption = (state: StoreState) => state.data.session.selectedState;

interface RowProps extends ComponentProps {
  number: number;
}

const StyledRow = componentFactory(
  'StyledRow',
  ({ Parent }) =>
    class StyledRow extends Parent {
      declare readonly props: RowProps;
      override styleSheet = rowStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), caption: getCaption(args.state) };
      }

      override render(): ReactNode {
        return (
          <View style={this.style('row')}>
            <Text style={this.style('caption')}>{`${this.props.number} ${this.getState('caption')}`}</Text>
          </View>
        );
      }
    },
);

/** Holds what could outlive it. */
const WaitingRow = componentFactory(
  'WaitingRow',
  ({ Parent }) =>
    class WaitingRow extends Parent {
      override componentMounted(): void {
        super.componentMounted();
        this.delay(() => {}, 3_600_000);
        this.createReferenceInstantiationHook(`absent${this.props.number}`, () => {});
      }
    },
  StyledRow,
);

function PlainRow({ number, caption }: { number: number; caption: unknown }) {
  return (
    <View style={STYLES.row}>
      <Text style={STYLES.caption}>{`${number} ${String(caption)}`}</Text>
    </View>
  );
}

/** Plain React's cheapest way: one subscription, and properties from there. */
function PlainRows() {
  const [caption, setCaption] = useState(getCaption(store.getState()));
  useEffect(() => store.subscribe((state) => setCaption(getCaption(state))), []);
  return NUMBERS.map((number) => <PlainRow key={number} number={number} caption={caption} />);
}

const CONTENTS = {
  nothing: () => null,
  plain: PlainRows,
  styled: () => NUMBERS.map((number) => <StyledRow key={number} number={number} />),
  waiting: () => NUMBERS.map((number) => <WaitingRow key={number} number={number} id={`row${number}`} />),
};

export type Content = keyof typeof CONTENTS;

/** The page's global `stage`. */
export interface Stage {
  show(content: Content): void;
  countRegistryEntries(): number;
}

launcher.launch('Components', () => {
  const [content, show] = useState<Content>('nothing');
  const Shown = CONTENTS[content];
  useEffect(() => void Object.assign(globalThis, { stage: { show, countRegistryEntries } satisfies Stage }), []);
  return (
    <QVContext value={context}>
      <View testID={content}>
        <Shown />
      </View>
    </QVContext>
  );
});
