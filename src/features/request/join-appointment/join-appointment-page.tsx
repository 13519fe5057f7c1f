import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { UserCard } from '#/ui/people/user-card/user-card';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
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
        openTo: 'patients',
        about: 'visit',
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
          // The text names the patient.
          subject: undefined,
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
