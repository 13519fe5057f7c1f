import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PasswordField } from '#/ui/fields/password/password-field';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { GuestPage } from '../guest-page';
import { askToJoin, askToSignIn, followAnswer, type GuestDetails, getRefusalStatus, readInvitation } from '../joining';
import { joinOnArrival } from './join-on-arrival';

const attendeeJoinPageStyles = ombrixStyleFactory((theme) => ({
  button: { alignSelf: 'center', width: '50%', marginTop: theme.DEFAULT_PADDING },
}));

/** An invited guest gives the name, or the password, with which they ask to join the visit. */
export const AttendeeJoinPage = pageFactory(
  'AttendeeJoinPage',
  {
    styles: attendeeJoinPageStyles,
    mixins: [GuestPage],
    navigation: {
      attendee: {
        title: { term: 'welcome_guest' },
        firstInFlow: true,
        authorizationRequired: false,
        hasSideMenu: false,
        next: { page: 'AttendeeWaitingPage', reset: true },
        willMount: joinOnArrival,
      },
    },
  },
  ({ Parent }) =>
    class AttendeeJoinPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          hasToken: Boolean(readInvitation(state.ui.intentParams).token),
          user: selectors.getMasterUser(state),
        };
      }

      async joinAttendeeAction(details: GuestDetails): Promise<RouteRequest> {
        const app = this.getApp();
        const store = this.getStore();
        const invitation = readInvitation(store.getState().ui.intentParams);
        try {
          const answer = await askToJoin({ app }, { ...details, ...invitation });
          return await followAnswer({ app, store }, invitation, answer);
        } catch (error) {
          if (getRefusalStatus(error) === 'login') return askToSignIn({ app, store });
          throw error;
        }
      }

      async onSaveAttendee(): Promise<void> {
        const details = await this.getFormData<GuestDetails>();
        if (this.isWaiting('joinAttendee')) return;
        const route = await this.runNamedAction('joinAttendee', details);
        // Also for who has gone back meanwhile: the session is the guest's by now, and the page was somebody else's.
        await this.getNavigationService().navigateTo(route);
      }

      override render(): ReactNode {
        const { hasToken, intentParams, user } = this.getState();
        const isWaiting = this.isWaiting();
        const pageTitle = this.langTerm(hasToken ? 'enter_information_join_visit' : 'confirm_information_join_visit');
        const pageDescription = user && this.langTerm('signed_in_as', { name: user.full_name || user.email });
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...this.getPageHeaderProps({ pageTitle, pageDescription })} />
            <Form ref={this.setFormReference}>
              {hasToken && (
                <TextField
                  field="firstName"
                  testID="firstName"
                  caption={this.langTerm('first_name')}
                  validate="required"
                />
              )}
              {hasToken && (
                <TextField
                  field="lastName"
                  testID="lastName"
                  caption={this.langTerm('last_name')}
                  validate="required"
                />
              )}
              <EmailField
                field="email"
                testID="email"
                caption={this.langTerm('email')}
                value={readInvitation(intentParams).email}
                viewOnly
                validate="required,email"
              />
              {!hasToken && (
                <PasswordField
                  field="password"
                  testID="currentPassword"
                  caption={this.langTerm('password')}
                  validate="required,password"
                />
              )}
            </Form>
            <View style={this.style('button')}>
              <Button
                testID="joinVisit"
                eventID="joinVisit"
                caption={this.langTerm('join')}
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={this.onSaveAttendee}
              />
              {user && this.renderCancelButton()}
            </View>
          </ContainerView>,
        );
      }
    },
);
