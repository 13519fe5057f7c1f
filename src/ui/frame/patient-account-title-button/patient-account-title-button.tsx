import { createRef, type ReactNode } from 'react';
import { type GestureResponderEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { isDependentUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { StyleValue } from '#/framework/theme/style';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { type MenuEntry, PopupMenu } from '#/ui/toolkit/overlays/popup-menu/popup-menu';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

export interface PatientAccountTitleButtonProps extends ComponentProps {
  containerStyle?: StyleValue;
  /** False keeps the menu as it is. */
  onPress?: (event?: GestureResponderEvent) => unknown;
}

export const patientAccountTitleButtonStyles = ombrixStyleFactory(
  'ui/frame/patient-account-title-button/patient-account-title-button',
  (theme) => ({
    container: { alignItems: 'flex-end', minHeight: 38, minWidth: 300, maxWidth: '100%' },
    title: { flexDirection: 'row', alignItems: 'center' },
    titleText: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_LARGE, flexShrink: 1 },
    arrow: { fontSize: theme.FONT_SIZE_SMALL, paddingLeft: theme.DEFAULT_PADDING / 2 },
    arrowActive: { color: theme.MAIN_COLOR, fontSize: 0.9 * theme.FONT_SIZE_SMALL },
    menu: { minWidth: 250, maxWidth: 300, maxHeight: 410 },
    item: { height: 68 },
    itemText: { flexGrow: 1, flexShrink: 1, paddingHorizontal: theme.DEFAULT_PADDING / 2 },
    relation: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR },
    footer: { borderTopWidth: theme.ONE_PIXEL, borderTopColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  }),
);

const nameOf = (user: UserRecord | undefined) => user?.full_name_with_prefix || user?.full_name || '';

/** Names the account that is shown, and leads to the family's others. */
export const PatientAccountTitleButton = componentFactory(
  'PatientAccountTitleButton',
  ({ Parent }) =>
    class PatientAccountTitleButton extends Parent {
      declare readonly props: PatientAccountTitleButtonProps;
      override styleSheet = patientAccountTitleButtonStyles;
      private readonly anchor = createRef<View>();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ popupVisible: false }),
          currentUser: selectors.getCurrentUser(state),
          accounts: selectors.getGuarantorAndDependents(state),
        };
      }

      togglePopup(visible?: boolean): void {
        this.setState(({ popupVisible }) => ({ popupVisible: visible ?? !popupVisible }));
      }

      onMenuClose(): void {
        this.togglePopup(false);
      }

      async onSelectPatient(userID: ID): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionCurrentUserID(userID));
      }

      async onAddDependent(): Promise<void> {
        this.togglePopup(false);
        await this.navigateTo({ flow: 'addDependentMyAccount' });
      }

      onPressAccountTitleButton(event?: GestureResponderEvent): void {
        if (this.callProvidedCallback('onPress', event) === false) return;
        event?.stopPropagation?.();
        this.togglePopup();
      }

      renderMenuItemCaption(account: UserRecord): ReactNode {
        return (
          <View style={this.style('itemText')}>
            <AdvancedText numberOfLines={1}>{nameOf(account)}</AdvancedText>
            <AdvancedText style={this.style('relation')}>
              {isDependentUser(account) ? 'Dependent' : 'Self'}
            </AdvancedText>
          </View>
        );
      }

      getMenuItems(accounts: readonly UserRecord[], currentID: ID | undefined): MenuEntry[] {
        return accounts
          .map((account, position) => ({ account, order: 120 + 10 * position }))
          .filter(({ account }) => account.id !== currentID)
          .map(({ account, order }, index) => ({
            order,
            testID: `patientMenuItem${index + 1}`,
            style: this.style('item'),
            renderItem: () => this.renderMenuItemCaption(account),
            onPress: () => this.onSelectPatient(account.id),
          }));
      }

      renderPopupFooter(): ReactNode {
        return (
          <View style={this.style('footer')}>
            <Button
              type="link"
              leftIcon="plus"
              testID="addDependent"
              caption={this.langTerm('add_dependent')}
              onPress={this.onAddDependent}
            />
          </View>
        );
      }

      override render(): ReactNode {
        const { currentUser, accounts, popupVisible } = this.getState();
        return (
          <View ref={this.anchor} collapsable={false} style={this.style('container', this.props.containerStyle)}>
            {popupVisible && (
              <PopupMenu
                renderInline={false}
                items={this.memoize(this.getMenuItems, accounts, currentUser?.id)}
                anchor={this.anchor.current}
                anchorPosition={{ right: 'right', top: 'bottom' }}
                containerStyle={this.style('menu')}
                renderFooter={this.renderPopupFooter}
                onClose={this.onMenuClose}
              />
            )}
            <Touchable
              role="button"
              aria-expanded={popupVisible}
              testID="patientAccountTitleButton"
              style={this.style('title')}
              onPress={this.onPressAccountTitleButton}
            >
              <AdvancedText numberOfLines={2} style={this.style('titleText')}>
                {this.langTerm('fullnames_account', { fullName: nameOf(currentUser) })}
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
