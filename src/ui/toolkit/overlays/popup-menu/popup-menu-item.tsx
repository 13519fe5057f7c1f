import type { ReactNode } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { KEEPS_FOCUS, Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import type { MenuEntry } from './menu-entries';
import { popupMenuStyles } from './popup-menu-styles';

export interface PopupMenuItemProps extends ComponentProps {
  item: MenuEntry;
  onClick?: (event: GestureResponderEvent | undefined, item: MenuEntry) => unknown;
}

/** The pressable row around one entry of a `PopupMenu`. */
export const PopupMenuItem = componentFactory(
  'PopupMenuItem',
  ({ Parent }) =>
    class PopupMenuItem extends Parent {
      declare readonly props: PopupMenuItemProps;
      override styleSheet = popupMenuStyles;

      onClick(event?: GestureResponderEvent): void {
        const { item } = this.props;
        if (item.disabled) return;
        event?.preventDefault?.();
        event?.stopPropagation?.();
        this.runHandler(() => this.callProvidedCallback('onClick', event, item));
      }

      override render(children?: ReactNode): ReactNode {
        const { item, style, testID } = this.props;
        return (
          <Touchable
            {...KEEPS_FOCUS}
            role="menuitem"
            aria-selected={item.selected}
            disabled={item.disabled}
            testID={testID}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('item', item.disabled && 'itemDisabled', style)}
            onPress={this.onClick}
          >
            {this.getChildren(children)}
          </Touchable>
        );
      }
    },
);
