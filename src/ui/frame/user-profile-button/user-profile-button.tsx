import { createRef, type ReactNode } from 'react';
import { type GestureResponderEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { isPatientUser, isSchedulerUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { links } from '#/phone/links';
import { HelpModal } from '#/ui/frame/help-modal/help-modal';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { type MenuEntry, PopupMenu } from '#/ui/toolkit/overlays/popup-menu/popup-menu';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { RequestVisitButton, type RequestVisitPress } from '#/ui/visits/request-visit-button/request-visit-button';

export interface UserProfileButtonProps extends ComponentProps {
  showAvatar?: boolean;
  /** False keeps the menu as it is. */
  onPress?: (event?: GestureResponderEvent) => unknown;
  /** The help dialog opens. */
  onHelp?: () => unknown;
}

export const userProfileButtonStyles = ombrixStyleFactory(
  'ui/frame/user-profile-button/user-profile-button',
  (theme) => ({
    container: { flexDirection: 'row', alignItems: 'center', minHeight: 48 },
    title: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, paddingLeft: theme.DEFAULT_PADDING / 2 },
    name: { flexShrink: 1 },
    arrow: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR, paddingLeft: theme.DEFAULT_PADDING / 2 },
    arrowActive: { color: theme.MAIN_COLOR },
    menu: { maxHeight: 500 },
    requestVisit: { height: 60 },
    requestVisitButton: { flexGrow: 1, justifyContent: 'center' },
  }),
);

/** The signed-in user's name, which opens a menu of what goes with the account. */
export const UserProfileButton = componentFactory(
  'UserProfileButton',
  ({ Parent }) =>
    class UserProfileButton extends Parent {
      declare readonly props: UserProfileButtonProps;
      override styleSheet = userProfileButtonStyles;
      private readonly anchor = createRef<View>();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ popupVisible: false }),
          currentUser: selectors.getCurrentUser(state),
          pendingVisit: Boolean(selectors.getPendingSubmissionVisit(state)),
        };
      }

      togglePopup(visible?: boolean): void {
        this.setState(({ popupVisible }) => ({ popupVisible: visible ?? !popupVisible }));
      }

      onMenuClose(): void {
        this.togglePopup(false);
      }

      onPress(event?: GestureResponderEvent): void {
        if (this.callProvidedCallback('onPress', event) === false) return;
        event?.stopPropagation?.();
        this.togglePopup();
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
        return links.openURL(`${settings.webAppURL}${path}`);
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

      override render(): ReactNode {
        const { currentUser, popupVisible } = this.getState();
        return (
          <View ref={this.anchor} collapsable={false} style={this.style('container', this.props.style)}>
            {this.props.showAvatar && <UserAvatar user={currentUser} size="small" onPress={() => this.onPress()} />}
            {popupVisible && (
              <PopupMenu
                renderInline={false}
                items={this.memoize(this.getMenuItems, currentUser)}
                anchor={this.anchor.current}
                anchorPosition={{ right: 'right', top: 'bottom' }}
                containerStyle={this.style('menu')}
                onClose={this.onMenuClose}
              />
            )}
            <Touchable
              role="button"
              aria-expanded={popupVisible}
              testID="userProfileButton"
              style={this.style('title')}
              onPress={this.onPress}
            >
              <AdvancedText numberOfLines={2} style={this.style('name')}>
                {currentUser?.full_name_with_prefix || currentUser?.full_name || ''}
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
