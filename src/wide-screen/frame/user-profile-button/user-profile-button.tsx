import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { isPatientUser, isSchedulerUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { HelpModal } from '#/ui/frame/help-modal/help-modal';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import type { MenuEntry } from '#/ui/toolkit/overlays/popup-menu/popup-menu';
import { RequestVisitButton, type RequestVisitPress } from '#/ui/visits/request-visit-button/request-visit-button';
import { AccountTitleButton, type AccountTitleButtonProps } from '../account-title-button/account-title-button';
import { accountTitleButtonStyles } from '../account-title-button/account-title-button-styles';

export interface UserProfileButtonProps extends AccountTitleButtonProps {
  showAvatar?: boolean;
  /** The help dialog opens. */
  onHelp?: () => unknown;
}

export const userProfileButtonStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flexDirection: 'row', alignItems: 'center', minHeight: 48 },
    title: { flexShrink: 1, paddingLeft: theme.DEFAULT_PADDING / 2 },
    arrow: { color: theme.GREY04_COLOR },
    menu: { maxHeight: 500 },
    requestVisit: { height: 60 },
    requestVisitButton: { flexGrow: 1, justifyContent: 'center' },
  }),
  accountTitleButtonStyles,
);

/** The signed-in user's name, which opens a menu of what goes with the account. */
export const UserProfileButton = componentFactory(
  'UserProfileButton',
  ({ Parent }) =>
    class UserProfileButton extends Parent {
      declare readonly props: UserProfileButtonProps;
      static defaultProps = { testID: 'userProfileButton' };
      override styleSheet = userProfileButtonStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          pendingVisit: Boolean(selectors.getPendingSubmissionVisit(state)),
        };
      }

      onPress(): void {
        this.onPressAccountTitleButton();
      }

      async onStartVisit({ nextRoute }: RequestVisitPress): Promise<void> {
        if (nextRoute) return;
        this.togglePopup(false);
        await this.navigateTo({ flow: 'requestVisit', reset: true });
      }

      openHelp(): void {
        this.callProvidedCallback('onHelp');
        this.findApp()?.pushModal(<HelpModal />);
      }

      private openWebPage(path: string): Promise<void> {
        return this.openURL(`${settings.webAppURL}${path}`);
      }

      renderRequestVisitButton(): ReactNode {
        return (
          <RequestVisitButton
            pendingVisit={this.getState('pendingVisit')}
            style={this.style('requestVisitButton')}
            onPress={this.onStartVisit}
          />
        );
      }

      getMenuItems(user: UserRecord | undefined): MenuEntry[] {
        const isPatient = isPatientUser(user);
        const isOutsideEnrollment = () =>
          !/^(enrollment|intake)/i.test(this.getNavigationService().getCurrentFlow() ?? '');
        const outside = (entry: MenuEntry): MenuEntry => ({ ...entry, shouldShow: isOutsideEnrollment });
        return [
          outside({
            order: 100,
            icon: 'user',
            caption: this.langTerm('my_account'),
            testID: 'myAccountMenuItem',
            onPress: () => this.navigateTo({ flow: 'account', page: 'MyAccountPage' }),
          }),
          ...(isPatient
            ? [
                outside({
                  order: 110,
                  icon: 'calendar-upcoming',
                  caption: this.langTerm('upcoming_visits'),
                  testID: 'upcomingVisitsMenuItem',
                  onPress: () => this.navigateTo({ flow: 'patientHome', page: 'UpcomingVisitPage', force: true }),
                }),
                outside({
                  order: 120,
                  icon: 'clock',
                  caption: this.langTerm('visit_history'),
                  testID: 'visitHistoryMenuItem',
                  onPress: () => this.navigateTo({ flow: 'visitHistory', page: 'VisitHistoryPage' }),
                }),
                outside({
                  order: 210,
                  testID: 'requestVisitMenuItem',
                  disabled: true,
                  style: this.style('requestVisit'),
                  renderItem: this.renderRequestVisitButton,
                }),
              ]
            : []),
          {
            order: 130,
            icon: 'imac-webcam',
            caption: this.langTerm('equipment_test'),
            testID: 'equipmentTestMenuItem',
            shouldShow: () => !isSchedulerUser(user) && isOutsideEnrollment(),
          },
          {
            order: 170,
            icon: 'admin',
            caption: this.langTerm('admin'),
            testID: 'adminMenuItem',
            shouldShow: () => user?.has_admin_role === true,
            onPress: () => this.openWebPage('/admin'),
          },
          {
            order: 180,
            icon: 'tessor',
            caption: this.langTerm('tessor'),
            testID: 'tessorMenuItem',
            shouldShow: () => user?.can_analyze === true,
            onPress: () => this.openWebPage('/analyze'),
          },
          {
            order: 190,
            icon: 'help',
            caption: this.langTerm('help'),
            testID: 'helpMenuItem',
            onPress: this.openHelp,
          },
          {
            order: 200,
            icon: 'logout-door',
            caption: this.langTerm('logout'),
            testID: 'logoutMenuItem',
            onPress: () => this.userLogout(),
          },
        ];
      }

      override getMenuProps() {
        return { items: this.memoize(this.getMenuItems, this.getState('currentUser')) };
      }

      override render(): ReactNode {
        const { currentUser } = this.getState();
        return super.render(
          this.props.showAvatar && <UserAvatar user={currentUser} size="small" onPress={this.onPress} />,
        );
      }
    },
  AccountTitleButton,
);
