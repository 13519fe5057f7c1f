import type { ReactNode } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { StyleValue } from '#/framework/theme/style';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type {
  DataSourceEmptyArgs,
  DataSourceFooterArgs,
  DataSourceRowArgs,
  LoadAnswer,
  LoadRequest,
} from '#/ui/toolkit/lists/data-source/data-source-types';
import { Popup, type PopupProps } from '#/ui/toolkit/overlays/popup/popup';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { arrangeEntries, type GivenEntries, getDefaultTestID, type MenuEntry } from './menu-entries';
import { PopupMenuItem } from './popup-menu-item';
import { popupMenuStyles } from './popup-menu-styles';

export type { MenuEntry };

// The callbacks are methods, so that a host may name its own type of entry.
export interface PopupMenuProps extends Omit<PopupProps, 'internalContainerStyle'> {
  items?: GivenEntries;
  /** False puts the menu into a `Popup` at its `anchor`. */
  renderInline?: boolean;
  /** Draws the content of every entry. */
  renderItem?(entry: MenuEntry, position: number): ReactNode;
  /** Waited for before `onClose`. */
  onItemClick?(event: GestureResponderEvent | undefined, entry: MenuEntry): unknown;
  /** After a completed press, or without arguments when the popup goes away. The menu never hides itself. */
  onClose?(event?: GestureResponderEvent, entry?: MenuEntry): unknown;
  containerStyle?: StyleValue;
  contentContainerStyle?: StyleValue;
  itemContainerStyle?: StyleValue;
  popupStyle?: StyleValue;
  popupInternalContainerStyle?: StyleValue;
  /** Header and footer are drawn only in a popup. */
  renderHeader?(): ReactNode;
  renderFooter?(): ReactNode;
  /** Shows the loading view instead of the menu. */
  shouldRenderLoadingSpinner?: boolean;
  renderDataSourceLoading?(): ReactNode;
  renderEmptyMessage?(record: DataSourceEmptyArgs<MenuEntry>): ReactNode;
  /** Shows only those of `items` whose ids the loader has answered, in that order. */
  responsive?: boolean;
  onDataSourceLoadItems?(
    request: LoadRequest<MenuEntry>,
  ): LoadAnswer<MenuEntry> | undefined | Promise<LoadAnswer<MenuEntry> | undefined>;
  pageSize?: number;
}

/** A short list of choices, which its host may load page by page. */
export const PopupMenu = componentFactory(
  'PopupMenu',
  ({ Parent }) =>
    class PopupMenu extends Parent {
      declare readonly props: PopupMenuProps;
      static defaultProps = { renderInline: true, popupGroup: 'PopupMenu' } satisfies Partial<PopupMenuProps>;
      override styleSheet = popupMenuStyles;

      override getDataSourceItems(): MenuEntry[] {
        return this.memoizeWithCacheID('entries', (items) => arrangeEntries(items, this), [this.props.items]);
      }

      override dataSourceIsResponsive(): boolean {
        return Boolean(this.props.responsive);
      }

      override getDataSourcePageSize(): number {
        return this.props.pageSize || super.getDataSourcePageSize();
      }

      override async onDataSourceLoadItems(
        request: LoadRequest<MenuEntry>,
      ): Promise<LoadAnswer<MenuEntry> | undefined> {
        if (!this.props.onDataSourceLoadItems) return undefined;
        const answer = await this.props.onDataSourceLoadItems(request);
        // Taken as an empty page, it would blank the menu.
        if (!answer) throw new Error('The loader of the menu gave no answer');
        return this.dataSourceLoadedItemsResponse(answer.items, answer.total, answer.totalInSet);
      }

      async onItemClick(event: GestureResponderEvent | undefined, entry: MenuEntry): Promise<void> {
        if ((await entry.onPress?.(event)) === false) return;
        await this.props.onItemClick?.(event, entry);
        await this.props.onClose?.(event, entry);
      }

      onPopupLeaving(): void {
        this.runHandler(() => this.props.onClose?.());
      }

      renderDataSourceLoading(): ReactNode {
        return this.props.renderDataSourceLoading?.();
      }

      override renderDataSourceEmptyList(record: DataSourceEmptyArgs<MenuEntry> = {}): ReactNode {
        if (this.isWaiting('initial', 'refresh')) return this.renderDataSourceLoading();
        return this.props.renderEmptyMessage?.(record);
      }

      override renderDataSourceFooter(options?: DataSourceFooterArgs): ReactNode {
        return super.renderDataSourceFooter({ spinnerSize: 'small', ...options });
      }

      override renderDataSourceRow({ item, index }: DataSourceRowArgs<MenuEntry>): ReactNode {
        return (
          <PopupMenuItem
            item={item}
            testID={item.testID ?? getDefaultTestID(item.caption)}
            style={[this.props.itemContainerStyle, item.style]}
            onClick={this.onItemClick}
          >
            {this.renderItemContent(item, index)}
          </PopupMenuItem>
        );
      }

      renderItemContent(entry: MenuEntry, position: number): ReactNode {
        if (this.props.renderItem) return this.props.renderItem(entry, position);
        if (entry.renderItem) return entry.renderItem(entry, position);
        const captionStyle = this.style(
          'itemCaption',
          !entry.icon && 'itemCaptionWithoutIcon',
          entry.disabled && 'itemCaptionDisabled',
          entry.captionStyle,
        );
        return (
          <>
            {entry.icon && (
              <Icon
                icon={entry.icon}
                style={this.style('itemIcon', entry.iconStyle)}
                containerStyle={this.style('itemIconContainer', entry.iconContainerStyle)}
              />
            )}
            <AdvancedText numberOfLines={1} style={captionStyle}>
              {entry.caption}
            </AdvancedText>
          </>
        );
      }

      renderMenu(children?: ReactNode): ReactNode {
        const { shouldRenderLoadingSpinner, containerStyle, contentContainerStyle, testID } = this.props;
        if (shouldRenderLoadingSpinner) return this.renderDataSourceLoading();
        return (
          <ContainerView role="menu" testID={testID} style={this.style('container', containerStyle)}>
            <ContainerView style={this.style('contentContainer', contentContainerStyle)}>
              {this.getChildren(children, true).length > 0 ? this.getChildren(children) : this.renderDataSource()}
            </ContainerView>
          </ContainerView>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { props } = this;
        if (props.renderInline) return this.renderMenu(children);
        return (
          <Popup
            {...this.safePassProps(props)}
            testID={undefined}
            style={props.popupStyle}
            internalContainerStyle={this.style('popupInternalContainer', props.popupInternalContainerStyle)}
            onLeaving={this.onPopupLeaving}
          >
            {props.renderHeader?.()}
            {this.renderMenu(children)}
            {props.renderFooter?.()}
          </Popup>
        );
      }
    },
  { mixins: [DataSource<MenuEntry>] },
);
