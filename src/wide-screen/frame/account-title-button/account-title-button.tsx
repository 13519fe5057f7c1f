import { createRef, type ReactNode } from 'react';
import { type GestureResponderEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getTitledName } from '#/core/domain/users';
import type { StyleValue } from '#/framework/theme/style';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { PopupMenu, type PopupMenuProps } from '#/ui/toolkit/overlays/popup-menu/popup-menu';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { accountTitleButtonStyles } from './account-title-button-styles';

export interface AccountTitleButtonProps extends ComponentProps {
  containerStyle?: StyleValue;
  /** False keeps the menu as it is. */
  onPress?: (event?: GestureResponderEvent) => unknown;
}

/** The current account's name with an arrow, which opens a menu. */
export const AccountTitleButton = componentFactory(
  'AccountTitleButton',
  ({ Parent }) =>
    class AccountTitleButton extends Parent {
      declare readonly props: AccountTitleButtonProps;
      override styleSheet = accountTitleButtonStyles;
      private readonly anchor = createRef<View>();

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ popupVisible: false }),
          currentUser: args.selectors.getCurrentUser(args.state),
        };
      }

      togglePopup(visible?: boolean): void {
        this.setState(({ popupVisible }) => ({ popupVisible: visible ?? !popupVisible }));
      }

      onMenuClose(): void {
        this.togglePopup(false);
      }

      onPressAccountTitleButton(event?: GestureResponderEvent): void {
        if (this.callProvidedCallback('onPress', event) === false) return;
        event?.stopPropagation?.();
        this.togglePopup();
      }

      getTitle(): string {
        return getTitledName(this.getState('currentUser'));
      }

      getMenuProps(): Pick<PopupMenuProps, 'items' | 'renderFooter'> {
        return { items: [] };
      }

      override render(children?: ReactNode): ReactNode {
        const { popupVisible } = this.getState();
        return (
          <View
            ref={this.anchor}
            collapsable={false}
            style={this.style('container', this.props.style, this.props.containerStyle)}
          >
            {this.getChildren(children)}
            {popupVisible && (
              <PopupMenu
                {...this.getMenuProps()}
                renderInline={false}
                anchor={this.anchor.current}
                anchorPosition={{ right: 'right', top: 'bottom' }}
                containerStyle={this.style('menu')}
                onClose={this.onMenuClose}
              />
            )}
            <Touchable
              role="button"
              aria-expanded={popupVisible}
              testID={this.props.testID}
              style={this.style('title')}
              onPress={this.onPressAccountTitleButton}
            >
              <AdvancedText numberOfLines={2} style={this.style('titleText')}>
                {this.getTitle()}
              </AdvancedText>
              <Icon
                icon={popupVisible ? 'arrow-up' : 'arrow-down'}
                style={this.style('arrow', popupVisible && 'arrowActive')}
              />
            </Touchable>
          </View>
        );
      }
    },
);
