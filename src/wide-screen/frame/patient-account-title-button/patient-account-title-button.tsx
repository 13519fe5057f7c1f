import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isDependentUser } from '#/core/domain/roles';
import { getTitledName } from '#/core/domain/users';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { MenuEntry } from '#/ui/toolkit/overlays/popup-menu/popup-menu';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { AccountTitleButton } from '../account-title-button/account-title-button';
import { accountTitleButtonStyles } from '../account-title-button/account-title-button-styles';

export const patientAccountTitleButtonStyles = ombrixStyleFactory(
  (theme) => ({
    container: { alignItems: 'flex-end', minHeight: 38, minWidth: 300, maxWidth: '100%' },
    titleText: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_LARGE },
    arrowActive: { fontSize: 0.9 * theme.FONT_SIZE_SMALL },
    menu: { minWidth: 250, maxWidth: 300, maxHeight: 410 },
    item: { height: 68 },
    itemText: { flexGrow: 1, flexShrink: 1, paddingHorizontal: theme.DEFAULT_PADDING / 2 },
    relation: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR },
    footer: { borderTopWidth: theme.ONE_PIXEL, borderTopColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  }),
  accountTitleButtonStyles,
);

/** Names the account that is shown, and leads to the family's others. */
export const PatientAccountTitleButton = componentFactory(
  'PatientAccountTitleButton',
  ({ Parent }) =>
    class PatientAccountTitleButton extends Parent {
      static defaultProps = { testID: 'patientAccountTitleButton' };
      override styleSheet = patientAccountTitleButtonStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), accounts: args.selectors.getGuarantorAndDependents(args.state) };
      }

      async onSelectPatient(userID: ID): Promise<void> {
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionCurrentUserID(userID));
      }

      async onAddDependent(): Promise<void> {
        this.togglePopup(false);
        await this.navigateTo({ flow: 'addDependentMyAccount' });
      }

      renderMenuItemCaption(account: UserRecord): ReactNode {
        return (
          <View style={this.style('itemText')}>
            <AdvancedText numberOfLines={1}>{getTitledName(account)}</AdvancedText>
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

      override getTitle(): string {
        return this.langTerm('fullnames_account', { fullName: super.getTitle() });
      }

      override getMenuProps() {
        const { accounts, currentUser } = this.getState();
        return {
          items: this.memoize(this.getMenuItems, accounts, currentUser?.id),
          renderFooter: this.renderPopupFooter,
        };
      }
    },
  AccountTitleButton,
);
