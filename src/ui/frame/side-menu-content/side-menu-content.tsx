import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { isPatientUser, isProviderUser } from '#/core/domain/roles';
import { AvailabilitySwitch } from '#/ui/people/availability-switch/availability-switch';
import { UserInfo } from '#/ui/people/user-info/user-info';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { Belated } from '#/ui/toolkit/indicators/loading-spinner/belated';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Paper } from '#/ui/toolkit/overlays/paper/paper';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { RequestVisitButton, type RequestVisitPress } from '#/ui/visits/request-visit-button/request-visit-button';
import { sideMenuContentStyles } from './side-menu-content-styles';
import { collectSideMenuItems, type MenuItem } from './side-menu-items';

export interface SideMenuContentProps extends BaseProps {
  onClose?: () => unknown;
  /** May answer other items to show. */
  onGetSideMenuItems?: (items: MenuItem[]) => MenuItem[] | null | undefined;
}

const REQUEST_VISIT: RouteRequest = { flow: 'requestVisit', reset: true };
const QUICK_VISIT: RouteRequest = { flow: 'createQuickVisit', reset: true };
const CHOOSE_PATIENT: RouteRequest = { flow: 'requestVisit', page: 'ChoosePatientPage', reset: true };
const UPDATE_AVATAR: RouteRequest = { flow: 'account', page: 'UserAvatarPage' };

/** What the side menu's drawer shows. Its items come from the pages' route entries (`sideMenuItem`). */
export const SideMenuContent = componentFactory(
  'SideMenuContent',
  ({ Parent }) =>
    class SideMenuContent extends Parent {
      declare readonly props: SideMenuContentProps;
      override styleSheet = sideMenuContentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          currentUser: selectors.getCurrentUser(state),
          practice: selectors.getCurrentPractice(state),
          familyAccounts: selectors.getPracticePreferenceValue(state, 'family_accounts', false),
          quickVisitsEnabled: selectors.getPreferenceValue(state, 'quickvisits_enabled', false),
          disallowAvailabilityToggling: selectors.getPreferenceValue(state, 'disallow_availability_toggling', false),
          pendingVisit: Boolean(selectors.getPendingSubmissionVisit(state)),
          inEnrollment: state.ui.currentRoute?.flow === 'enrollment',
          // An item may depend on anything in the store; as text, the items cause a redraw only when they differ.
          itemsText: JSON.stringify(collectSideMenuItems(this.getStore())),
        };
      }

      override async navigateTo(route: RouteRequest): Promise<unknown> {
        this.closeSideMenu();
        return this.waitOn('page', () => super.navigateTo(route));
      }

      closeSideMenu(): void {
        this.callProvidedCallback('onClose');
      }

      logout(): Promise<void> {
        this.closeSideMenu();
        return this.userLogout();
      }

      onRequestVisit({ nextRoute }: RequestVisitPress): Promise<unknown> | undefined {
        return nextRoute ? undefined : this.navigateTo(REQUEST_VISIT);
      }

      /** From a part of the page that is shown, its entry leads to the page's beginning. */
      private openPage({ flow, page }: MenuItem): Promise<unknown> {
        const { currentRoute, intentParams } = this.getStore(({ state }) => state.ui);
        if (currentRoute?.flow !== flow || currentRoute?.page !== page) return this.navigateTo({ flow, page });
        const { areaSubMode, ...urlParams } = intentParams;
        return this.navigateTo({ flow, page, urlParams });
      }

      onItemPress(item: MenuItem): void {
        this.runHandler(() => (item.onPress ? item.onPress(item) : this.openPage(item)));
      }

      getSideMenuItems(): MenuItem[] {
        const items: MenuItem[] = [
          ...collectSideMenuItems(this.getStore()),
          { order: 99, icon: 'logout-door', title: { term: 'logout' }, linkArrow: false, onPress: this.logout },
        ];
        return this.props.onGetSideMenuItems?.(items) ?? items;
      }

      renderVisitButton(): ReactNode {
        const { currentUser, inEnrollment, pendingVisit, quickVisitsEnabled } = this.getState();
        if (!currentUser || inEnrollment) return null;
        const look = { theme: 'dark', leftIcon: 'video-camera' } as const;

        if (isPatientUser(currentUser)) {
          return <RequestVisitButton {...look} pendingVisit={pendingVisit} onPress={this.onRequestVisit} />;
        }
        if (!quickVisitsEnabled || !isProviderUser(currentUser)) return null;
        return (
          <Button
            {...look}
            eventID="requestVisit"
            testID="quickVisit"
            caption={this.langTerm('quick_visit')}
            onPress={() => this.navigateTo(QUICK_VISIT)}
          />
        );
      }

      renderOnCallRow(): ReactNode {
        const { currentUser, disallowAvailabilityToggling } = this.getState();
        if (!currentUser || isPatientUser(currentUser) || disallowAvailabilityToggling) return null;
        return (
          <View style={this.style('row', 'borderedRow', 'onCallRow')}>
            <AdvancedText style={this.style('title')}>{this.langTerm('on_call_title')}</AdvancedText>
            <View>
              <AvailabilitySwitch theme="available" />
            </View>
          </View>
        );
      }

      renderItem(item: MenuItem, index: number, items: MenuItem[]): ReactNode {
        const title = this.formatVerbiageProp(item.title);
        return (
          <Touchable
            key={index}
            testID={`sideMenuItem-${item.page ?? item.icon}`}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('row', (index === 0 || index === items.length - 1) && 'borderedRow')}
            onPress={() => this.onItemPress(item)}
          >
            <Icon icon={item.icon} style={this.style('icon')} containerStyle={this.style('iconArea')} />
            <View style={this.style('titleArea')}>
              <AdvancedText style={this.style('title')}>{title}</AdvancedText>
              {item.linkArrow !== false && (
                <Icon icon="chevron-right" style={this.style('arrow')} containerStyle={this.style('iconArea')} />
              )}
            </View>
          </Touchable>
        );
      }

      /** The menu has closed by then, and the former page tells nothing of what the next one waits for. */
      renderWaiting(): ReactNode {
        return (
          <Paper style={this.style('waiting')} pointerEvents="none" autoClose={false}>
            <Belated>
              <LoadingSpinner size="large" testID="pageWaiting" />
            </Belated>
          </Paper>
        );
      }

      override render(): ReactNode {
        const { currentUser, practice, familyAccounts, inEnrollment } = this.getState();
        return (
          <ScrollView
            testID="sideMenu"
            style={this.style('container', this.props.style)}
            contentContainerStyle={this.style('content')}
          >
            <View style={this.style('header')}>
              <UserInfo
                user={currentUser}
                practice={practice}
                multipleUsers={familyAccounts}
                disabled={inEnrollment}
                onChangeUser={isPatientUser(currentUser) ? () => this.navigateTo(CHOOSE_PATIENT) : undefined}
                onUpdateAvatar={() => this.navigateTo(UPDATE_AVATAR)}
              />
              {this.renderVisitButton()}
            </View>
            {this.renderOnCallRow()}
            <View role="navigation">{this.getSideMenuItems().map(this.renderItem)}</View>
            {this.isWaiting('page') && this.renderWaiting()}
          </ScrollView>
        );
      }
    },
);
