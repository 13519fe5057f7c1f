import type { ReactNode } from 'react';
import { View } from 'react-native';
import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { Button } from '#/app/components/button/button';
import { ContainerView } from '#/app/components/container-view/container-view';
import { Icon } from '#/app/components/icon/icon';
import { NavigationButtons } from '#/app/components/navigation-buttons/navigation-buttons';
import { UserCard } from '#/app/components/user-card/user-card';
import { pageFactory } from '#/app/pages/page-factory';
import { requireVisit } from '#/app/pages/require-visit';
import type { ResolveArgs } from '#/core/component/store-binding';
import { isProviderUser } from '#/core/domain/roles';
import { joinAppointmentPageStyles } from './join-appointment-page-styles';

/** Tells a patient that the current visit is starting. Only a link leads here. */
export const JoinAppointmentPage = pageFactory(
  'JoinAppointmentPage',
  {
    styles: joinAppointmentPageStyles,
    navigation: {
      requestVisit: {
        area: 'requestForm',
        title: { term: 'join_appointment' },
        willMount: (args) =>
          isProviderUser(args.selectors.getCurrentUser(args.state))
            ? { flow: 'providerHome', reset: true }
            : requireVisit(args),
      },
    },
  },
  ({ Parent }) =>
    class JoinAppointmentPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          provider: selectors.getCurrentVisitProvider(state),
          patient: selectors.getCurrentVisitPatient(state),
        };
      }

      onJoinVisitNow(): Promise<unknown> {
        return this.navigateTo({ flow: 'requestVisit', page: 'GeneralAllergiesQuestionPage' });
      }

      hideJoinAppointmentView(): Promise<unknown> {
        return this.navigateTo({ flow: 'patientHome', reset: true });
      }

      private renderNotice(): ReactNode {
        const { patient, provider } = this.getState();
        return (
          <View style={this.style('notice')}>
            <View style={this.style('information')}>
              <Icon icon="schedule" style={this.style('noticeIcon')} />
              <AdvancedText style={this.style('noticeText')}>
                {this.langTerm('patients_visit_is_starting', { patientName: patient?.full_name ?? '' })}
              </AdvancedText>
              <AdvancedText style={this.style('noticeText')}>
                {this.langTerm('join_appointment_with_provider', {
                  providerName: provider?.full_name_with_prefix ?? '',
                })}
              </AdvancedText>
            </View>
            <UserCard user={provider} size="large" style={this.style('providerCard')} />
            <NavigationButtons vertical>
              <Button
                eventID="joinVisitNow"
                caption={this.langTerm('join_appointment_now')}
                leftIcon="video-camera"
                onPress={this.onJoinVisitNow}
              />
              <Button
                eventID="joinVisitLater"
                caption={this.langTerm('join_appointment_later')}
                type="link"
                onPress={this.hideJoinAppointmentView}
              />
            </NavigationButtons>
          </View>
        );
      }

      override render(): ReactNode {
        return super.render(<ContainerView layoutContext="main">{this.renderNotice()}</ContainerView>);
      }
    },
);
