import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { TypingMemory } from '#/component/typing-memory';
import { isPatientUser } from '#/core/domain/roles';
import { getTitledName } from '#/core/domain/users';
import { OwnAccount } from '#/ui/people/own-account';
import { GenericRow } from '#/ui/toolkit/lists/generic-row/generic-row';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { ACCOUNT_TABS, type AccountTab } from './account-tabs';
import { myAccountPanelStyles } from './my-account-panel-styles';

const OPEN_TAB = 'openTab';

export interface MyAccountPanelProps extends ComponentProps {
  /** The id of the open tab. */
  areaSubMode?: string | null;
  /** A tab was opened, or the list came back. */
  onTabChange?: () => unknown;
}

/** The account area: a list of what the person may look after, and the panel of the entry that is open. */
export const MyAccountPanel = componentFactory(
  'MyAccountPanel',
  ({ Parent }) =>
    class MyAccountPanel extends Parent {
      declare readonly props: MyAccountPanelProps;
      override styleSheet = myAccountPanelStyles;

      getTabs(): readonly AccountTab[] {
        return ACCOUNT_TABS;
      }

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const user = selectors.getCurrentUser(state);
        const shown = user ? this.getTabs().filter((tab) => tab.isShown({ user, state, selectors })) : [];
        return {
          ...super.resolveState(args),
          ...this.getState<{ activeTab: string | undefined }>({ activeTab: undefined }),
          currentUser: user,
          // As text, the list causes a redraw only when it differs.
          shownTabIDs: shown.map(({ id }) => id).join(),
          isFamily: isPatientUser(user) && selectors.getDependents(state, selectors.getMasterUser(state)).length > 0,
          requiresValidatedInsurance: Boolean(
            selectors.getPracticePreferenceValue(state, 'require_validated_insurance', false),
          ),
        };
      }

      /** Without an id the list comes back. One that names no shown tab changes nothing. */
      onPropUpdated_areaSubMode(id: MyAccountPanelProps['areaSubMode'], _former: unknown, initial: boolean): void {
        if (!id ? !initial : this.getShownTabs().some((tab) => tab.id === id)) {
          this.setState({ activeTab: id ?? undefined });
        }
      }

      /** Whoever comes back from another page finds the tab open, with what was typed there. */
      onStateUpdated_activeTab(id: string | undefined): void {
        this.noteTyped(OPEN_TAB, id, null);
      }

      override componentMounted(): void {
        super.componentMounted();
        const id = this.takeBackTyped(OPEN_TAB, null);
        if (typeof id === 'string') this.openTab(id);
      }

      override componentUnmounting(): void {
        // Who has come back before this page had slid out finds the tab open, and it is the new page's by now.
        const isShownAnew = this.getStore(({ state }) => state.ui.currentRoute?.page === 'MyAccountPage');
        if (!isShownAnew) this.storeActiveTab(undefined);
        super.componentUnmounting();
      }

      private getShownTabs(): AccountTab[] {
        const ids = this.getState('shownTabIDs').split(',');
        return this.getTabs().filter(({ id }) => ids.includes(id));
      }

      getActiveTab(): AccountTab | undefined {
        return this.getShownTabs().find(({ id }) => id === this.getState('activeTab'));
      }

      private storeActiveTab(areaSubMode: string | undefined): void {
        const { dispatch, actions, getState } = this.getStore();
        void dispatch(actions.updateUIIntentParams({ ...getState().ui.intentParams, areaSubMode }));
      }

      /** Without an id, the list comes back. */
      openTab(id?: string): void {
        this.setState({ activeTab: id }, () => this.callProvidedCallback('onTabChange'));
        this.storeActiveTab(id);
      }

      renderTabRow(tab: AccountTab): ReactNode {
        const isPatientCard = tab.id === 'personal-info' && isPatientUser(this.getState('currentUser'));
        return (
          <GenericRow
            key={tab.id}
            testID={tab.testID}
            eventID={tab.testID}
            style={this.style('row')}
            onPress={() => this.openTab(tab.id)}
          >
            <View style={this.style('iconBox')}>
              <Icon icon={isPatientCard ? 'profile-card' : tab.icon} style={this.style('icon')} />
            </View>
            <View style={this.style('texts')}>
              <AdvancedText style={this.style('caption')}>{this.langTerm(tab.caption)}</AdvancedText>
              <AdvancedText style={this.style('description')}>{this.langTerm(tab.description)}</AdvancedText>
            </View>
            <Icon icon="chevron-right" style={this.style('arrow')} />
          </GenericRow>
        );
      }

      /** In a family, it must be plain whose account this is. */
      renderList(): ReactNode {
        const { currentUser, isFamily } = this.getState();
        const fullName = getTitledName(currentUser);
        return (
          <ScrollView key="list" style={this.style('container')}>
            {isFamily && (
              <AdvancedText role="heading" style={this.style('person')}>
                {this.langTerm('fullnames_account', { fullName })}
              </AdvancedText>
            )}
            {this.getShownTabs().map(this.renderTabRow)}
          </ScrollView>
        );
      }

      override render(): ReactNode {
        const { currentUser, requiresValidatedInsurance } = this.getState();
        const tab = this.getActiveTab();
        if (!currentUser) return null;
        if (!tab) return this.renderList();

        const key = `${tab.id}/${currentUser.id}`;
        const panel = tab.renderPanel(currentUser, { requiresValidatedInsurance });
        if (tab.fillsScreen) {
          return (
            <View key={key} style={this.style('filling')} testID={`accountPanel-${tab.id}`}>
              {panel}
            </View>
          );
        }
        return (
          <ScrollView
            key={key}
            style={this.style('container')}
            contentContainerStyle={this.style('scrolled')}
            keyboardShouldPersistTaps="handled"
            testID={`accountPanel-${tab.id}`}
          >
            {panel}
          </ScrollView>
        );
      }
    },
  { mixins: [TypingMemory, OwnAccount] },
);
