import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { toDialAddress } from '#/core/domain/contact-details';
import { getUserPhoneNumber } from '#/core/domain/users';
import type { UserRecord } from '#/core/records/user';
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
        return {
          ...super.resolveState(args),
          ...this.getState<{ called?: UserRecord }>({ called: undefined }),
          visit,
          patient: selectors.getPatientFromVisit(state, visit),
        };
      }

      /** Whoever is being called no longer waits, but stays in view. */
      private getPatient(): UserRecord | undefined {
        const { called, patient } = this.getState();
        return called ?? patient;
      }

      async onStartVisit(): Promise<void> {
        const { visit, patient } = this.getState();
        if (!visit) return;
        this.setState({ called: patient });
        try {
          await this.startVisit(visit);
        } finally {
          this.setState({ called: undefined });
        }
      }

      onCall(): Promise<unknown> {
        return this.openURL(toDialAddress(getUserPhoneNumber(this.getPatient(), false)));
      }

      onEmail(): Promise<unknown> {
        const to = this.getPatient()?.email;
        return this.openURL(toMailAddress({ to, subject: this.langTerm('question_from_your_doctor') }));
      }

      onWaitingRoomPress(): Promise<unknown> {
        return this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage' });
      }

      renderExtraInfo(): ReactNode {
        const patient = this.getPatient();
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
        // The patient may have canceled, or a colleague may have taken them.
        const isNobodyLeft = !this.getState('visit') && !isStarting;
        return super.render(
          <ContainerView layoutContext="main">
            <AdvancedText role="heading" style={this.style('descriptionHeadLine')}>
              {this.langTerm(isNobodyLeft ? 'provider_waiting_room_no_visits' : 'next_patient_waiting_to_start_visit')}
            </AdvancedText>
            {!isNobodyLeft && (
              <UserCard
                size="large"
                user={this.getPatient()}
                extraInfo={this.renderExtraInfo()}
                style={this.style('patientCard')}
              />
            )}
            <View style={this.style('filler')} />
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('start_next_visit')}
                eventID="startVisit"
                disabled={isStarting || isNobodyLeft}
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
