import { Fragment, type ReactElement, type ReactNode, type Ref } from 'react';
import {
  FlatList,
  InteractionManager,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  SectionList,
  View,
} from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { InstanceOf } from '#/framework/component/types';
import { END_THRESHOLD } from '../near-end';
import { getListItemID, type ListProps, type ListSection } from './list-props';
import { listStyles } from './list-styles';

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

const FIRST_ROWS = 14;
/** Rows stay mounted for this many heights of the list: five above, five below. */
const WINDOW_SIZE = 11;
const SEPARATOR_HEIGHT = 1;
const BATCH_MS = 50;

// Without a deadline further rows wait until the browser is idle, which a busy one never is while a wheel turns.
if (Platform.OS === 'web') InteractionManager.setDeadline(BATCH_MS);

const toItemKey = (item: unknown, position: number | string) =>
  `list-item-${position}-${getListItemID(item) ?? position}`;

/** The platform's lists take an element, where a renderer may answer any node. */
const toElement = (node: ReactNode) => (node ? <Fragment key="content">{node}</Fragment> : null);

const ListOfAnything = componentFactory(
  'List',
  ({ Parent }) =>
    class List extends Parent {
      declare readonly props: ListProps<unknown>;
      override styleSheet = listStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isScrolled: false }) };
      }

      private noteScrolling(): void {
        if (!this.getState('isScrolled') && this.props.data?.length) this.setState({ isScrolled: true });
      }

      onScrollBeginDrag(event: ScrollEvent): void {
        this.noteScrolling();
        this.props.onScrollBeginDrag?.(event);
      }

      /** A browser tells of no drag, and a wheel starts none. */
      onBrowserScroll(event: ScrollEvent): void {
        this.noteScrolling();
        this.props.onScroll?.(event);
      }

      onEndReached({ distanceFromEnd }: { distanceFromEnd: number }): void {
        this.runHandler(() => this.props.onEndReached?.({ distanceFromEnd }));
      }

      onRefresh(): void {
        this.runHandler(() => this.props.onRefresh?.());
      }

      getItemLayout(_data: unknown, index: number) {
        const { itemHeight = 0, renderSeparator } = this.props;
        const length = itemHeight + (renderSeparator ? SEPARATOR_HEIGHT : 0);
        return { length, offset: length * index, index };
      }

      /** Stays the same component, also where the owner passes a new function at each drawing. */
      renderSeparator(): ReactNode {
        return this.props.renderSeparator?.();
      }

      private renderSimpleItems(items: readonly unknown[], keyPrefix = ''): ReactNode {
        return items.map((item, index) => (
          <Fragment key={toItemKey(item, keyPrefix + index)}>
            <View style={this.style('item')}>{this.props.renderItem({ item, index, key: keyPrefix + index })}</View>
            {index < items.length - 1 && this.renderSeparator()}
          </Fragment>
        ));
      }

      private renderSimpleSection(section: ListSection<unknown>, position: number): ReactNode {
        return (
          <Fragment key={`list-section-${position}`}>
            {this.props.renderSectionHeader?.({ section })}
            {this.renderSimpleItems(section.data, `${position}-`)}
          </Fragment>
        );
      }

      private renderSimpleView(): ReactNode {
        const { props } = this;
        return (
          <View style={this.style('list', props.style)} testID={props.testID}>
            {props.renderHeader?.()}
            {props.grouped ? props.data?.map(this.renderSimpleSection) : this.renderSimpleItems(props.data ?? [])}
            {!props.data?.length && props.renderEmpty?.()}
            {props.renderFooter?.()}
          </View>
        );
      }

      private getScrollingProps() {
        const { id, data, grouped, renderHeader, renderFooter, renderEmpty, renderSectionHeader, ...props } =
          this.props;
        return {
          scrollsToTop: false,
          windowSize: WINDOW_SIZE,
          ...props,
          style: this.style('list', 'scrollingList', props.style),
          keyExtractor: toItemKey,
          // New at each drawing, so that the rows follow their owner's state.
          renderItem: ({ item, index }: { item: unknown; index: number }) =>
            toElement(props.renderItem({ item, index, key: toItemKey(item, index) })),
          ListHeaderComponent: toElement(renderHeader?.()),
          ListFooterComponent: toElement(renderFooter?.()),
          ListEmptyComponent: !data?.length && renderEmpty ? <View>{renderEmpty()}</View> : null,
          ItemSeparatorComponent: props.renderSeparator && this.renderSeparator,
          initialNumToRender: props.initialNumToRender || FIRST_ROWS,
          refreshing: props.refreshing ?? false,
          onRefresh: props.onRefresh && this.onRefresh,
          onEndReachedThreshold: props.onEndReachedThreshold ?? END_THRESHOLD,
          // Withheld, not filtered: the view reports an end only once, so a dropped report would never come again.
          onEndReached: this.getState('isScrolled') ? this.onEndReached : undefined,
          // A browser would take the focus away at every scroll, also at one that code has made.
          ...(Platform.OS === 'web'
            ? { onScroll: this.onBrowserScroll, keyboardDismissMode: undefined }
            : { onScrollBeginDrag: this.onScrollBeginDrag }),
        };
      }

      override render(): ReactNode {
        const { props } = this;
        if (props.simpleView) return this.renderSimpleView();
        if (props.grouped) {
          return (
            <SectionList<unknown, ListSection<unknown>>
              {...this.getScrollingProps()}
              sections={props.data ?? []}
              renderSectionHeader={({ section }) => toElement(props.renderSectionHeader?.({ section }))}
            />
          );
        }
        return (
          <FlatList
            {...this.getScrollingProps()}
            data={props.data ?? []}
            getItemLayout={props.itemHeight ? this.getItemLayout : undefined}
          />
        );
      }
    },
);

export type ListInstance = InstanceOf<typeof ListOfAnything>;

/** A flat or grouped list that keeps only the rows near the screen mounted. To scroll it needs a bounded parent. */
export const List: <Item>(props: ListProps<Item> & { ref?: Ref<ListInstance> }) => ReactElement = ListOfAnything;
