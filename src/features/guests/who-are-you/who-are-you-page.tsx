import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { getDefaultTOS, getPracticeTOS } from '#/core/domain/consent';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { hashString } from '#/core/utils/digest';
import { buildTOSAgreementsComponents } from '#/ui/fields/agreements/tos-agreements';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { GuestPage } from '../guest-page';

interface GuestForm {
  firstName: string;
  lastName: string;
  email: string;
  mobilePhone: string | null;
}

const whoAreYouPageStyles = ombrixStyleFactory(() => ({
  header: { height: 110, alignItems: 'center', justifyContent: 'center' },
  headerText: { textAlign: 'center' },
}));

/** The guest as the app knows them. They have no id of the server's, and no account. */
function describeGuest({ firstName, lastName, email, mobilePhone }: GuestForm) {
  const full_name = `${firstName} ${lastName}`;
  return {
    id: hashString(email).toUpperCase(),
    email,
    first_name: firstName,
    middle_name: null,
    last_name: lastName,
    full_name,
    full_name_with_prefix: full_name,
    role: 'patient',
    phone_home: mobilePhone,
    phone_cell: mobilePhone,
    guest: true,
  };
}

/** Whoever has followed a quick visit's link tells who they are, and then waits in the visit to be let in. */
export const WhoAreYouPage = pageFactory(
  'WhoAreYouPage',
  {
    styles: whoAreYouPageStyles,
    mixins: [GuestPage],
    navigation: {
      whoAreYou: {
        area: 'quickVisit',
        title: { term: 'about_you' },
        next: { flow: 'visit', reset: true },
        firstInFlow: true,
        authorizationRequired: false,
      },
    },
  },
  ({ Parent }) =>
    class WhoAreYouPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          practice: selectors.getCurrentVisitPractice(state) ?? selectors.getCurrentPractice(state),
          currentUser: selectors.getCurrentUser(state),
          isSignedIn: Boolean(selectors.getMasterUserID(state)),
          obfuscatedID: selectors.getCurrentVisitObfuscatedID(state),
        };
      }

      async joinQuickVisitAction(obfuscatedID: string | null, fieldData: GuestForm): Promise<void> {
        const { user_data } = await this.ombrixAPI('joinQuickVisit', { obfuscatedID, fieldData });
        if (!user_data?.token) throw new Error(this.langTerm('error_generic_error_message'));
        const { token, channel } = user_data;
        const app = this.getApp();
        await app.loadPractice(this.getState('practice')?.handle ?? app.getCurrentPracticeHandle());
        await app.enterAsGuest({ token, channel, user: describeGuest(fieldData) });
      }

      async done(): Promise<void> {
        const fieldData = await this.getFormData<GuestForm>();
        if (this.isWaiting('joinQuickVisit')) return;
        await this.runNamedAction('joinQuickVisit', this.getState('obfuscatedID'), fieldData);
        await this.navigateNext();
      }

      override render(): ReactNode {
        const { currentUser, isSignedIn, practice } = this.getState();
        const isWaiting = this.isWaiting('joinQuickVisit');
        return super.render(
          <ContainerView layoutContext="main">
            <View style={this.style('header')}>
              <AdvancedText style={this.style('headerText')}>
                {this.langTerm('quick_visit_enter_your_information')}
              </AdvancedText>
            </View>
            <Form ref={this.setFormReference}>
              <TextField
                field="firstName"
                caption={this.langTerm('first_name')}
                value={currentUser?.first_name}
                validate="required"
              />
              <TextField
                field="lastName"
                caption={this.langTerm('last_name')}
                value={currentUser?.last_name}
                validate="required"
              />
              <EmailField
                field="email"
                caption={this.langTerm('email')}
                value={currentUser?.email}
                validate="required,email"
              />
              <PhoneField
                field="mobilePhone"
                caption={this.langTerm('mobile_phone')}
                value={currentUser?.phone_cell}
                validate="phone"
              />
              {buildTOSAgreementsComponents([getDefaultTOS(this), getPracticeTOS(this, practice)])}
            </Form>
            <NavigationButtons vertical>
              <Button
                eventID="youNext"
                caption={this.langTerm('next')}
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={this.done}
              />
              {isSignedIn && this.renderCancelButton()}
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
