import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { toDialAddress } from '#/core/domain/contact-details';
import { getUserPhoneNumber } from '#/core/domain/users';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { toMailAddress } from '#/phone/links/share';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { UserCard } from '#/ui/people/user-card/user-card';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';

const patientNextPageStyles = ombrixStyleFactory((theme) => ({
  descriptionHeadLine: { fontSize: theme.FONT_SIZE_XMEDIUM, textAlign: 'center', padding: theme.DEFAULT_PADDING },
  patientCard: { paddingHorizontal: theme.DEFAULT_PADDING },
  contactLinks: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: theme.DEFAULT_PADDING / 2,
    marginTop: theme.DEFAULT_PADDING / 2,
  },
}));

/** Between visits: the patient who has waited longest. */
export const PatientNextPage = pageFactory(
  'PatientNextPage',
  {
    styles: patientNextPageStyles,
    mixins: [VideoChatActions],
    navigation: {
      visit: {
        area: 'visit',
        title: { term: 'success_title' },
        hasSideMenu: false,
        next: { flow: 'providerHome' },
        shouldMount: ({ direction, state, selectors }) =>
          direction === 'back' || Boolean(selectors.getNextActiveVisit(state)),
      },
    },
  },
  ({ Parent }) =>
    class PatientNextPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getNextActiveVisit(state);
        return { ...super.resolveState(args), visit, patient: selectors.getPatientFromVisit(state, visit) };
      }

      async onStartVisit(): Promise<void> {
        const visit = this.getState('visit');
        if (visit) await this.startVisit(visit);
      }

      onCall(): Promise<unknown> {
        return this.openURL(toDialAddress(getUserPhoneNumber(this.getState('patient'), false)));
      }

      onEmail(): Promise<unknown> {
        const to = this.getState('patient')?.email;
        return this.openURL(toMailAddress({ to, subject: this.langTerm('question_from_your_doctor') }));
      }

      onWaitingRoomPress(): Promise<unknown> {
        return this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage' });
      }

      renderExtraInfo(): ReactNode {
        const patient = this.getState('patient');
        const phone = getUserPhoneNumber(patient);
        return (
          <View style={this.style('contactLinks')}>
            {phone ? <Link eventID="call" caption={phone} onPress={this.onCall} /> : null}
            {patient?.email ? <Link eventID="email" caption={patient.email} onPress={this.onEmail} /> : null}
          </View>
        );
      }

      override render(): ReactNode {
        const isStarting = this.isWaiting('data', 'transition');
        return super.render(
          <ContainerView layoutContext="main">
            <AdvancedText role="heading" style={this.style('descriptionHeadLine')}>
              {this.langTerm('next_patient_waiting_to_start_visit')}
            </AdvancedText>
            <UserCard
              size="large"
              user={this.getState('patient')}
              extraInfo={this.renderExtraInfo()}
              style={this.style('patientCard')}
            />
            <View style={this.style('filler')} />
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('start_next_visit')}
                eventID="startVisit"
                disabled={isStarting}
                onPress={this.onStartVisit}
              />
              <Button
                type="link"
                caption={this.langTerm('return_to_waiting_room')}
                eventID="returnWaitingRoom"
                disabled={isStarting}
                onPress={this.onWaitingRoomPress}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
