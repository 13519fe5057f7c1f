/*
 * Shows the logo of the chosen practice with its terms, and records the patient's consent on
 * continue. addPractice validates the form, runs the action and then navigates. The action sends
 * the consent, adds the agreement to the user in the store and fetches the account anew, so the
 * rest of the app sees the added practice. The same getAgreement feeds the form and the request.
 */
import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import { loginResponseHandler } from '#/app/application/login-response-handler';
import { buildPlainTOSAgreements, buildTOSAgreementsComponents } from '#/app/components/agreements/tos-agreements';
import { Button } from '#/app/components/button/button';
import { ContainerView } from '#/app/components/container-view/container-view';
import { Form } from '#/app/components/form/form';
import { LoadingSpinner } from '#/app/components/loading-spinner/loading-spinner';
import { NavigationButtons } from '#/app/components/navigation-buttons/navigation-buttons';
import { whileAddingProviders, whileEnrolling } from '#/app/pages/enrollment/select-practice/practice-choice-entries';
import { pageFactory } from '#/app/pages/page-factory';
import { getMediaAsset } from '#/core/assets';
import type { ResolveArgs } from '#/core/component/store-binding';
import { settings } from '#/core/config/settings';
import { type Consent, getAddPracticeTOS } from '#/core/domain/consent';
import { isDependentUser } from '#/core/domain/roles';
import { filterToUnique } from '#/core/utils/lists';
import { practiceConfirmPageStyles } from './practice-confirm-page-styles';

/** The patient consents to the practice that was chosen, which adds it to the account. */
export const PracticeConfirmPage = pageFactory(
  'PracticeConfirmPage',
  {
    styles: practiceConfirmPageStyles,
    navigation: {
      enrollment: { ...whileEnrolling, title: { term: 'confirm' } },
      practiceOrgs: { ...whileAddingProviders, title: { term: 'confirm' } },
    },
  },
  ({ Parent }) =>
    class PracticeConfirmPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        // imageLoading is seeded with false through getState; the image's load events change it
        // from then on.
        return {
          ...super.resolveState(args),
          ...this.getState({ imageLoading: false }),
          selectedPractice: selectors.getSelectedPractice(state),
          currentUser: selectors.getCurrentUser(state),
          masterUser: selectors.getMasterUser(state),
        };
      }

      /**
       * Built afresh on each call from the selected practice and the current locale, so the text
       * shown and the consent sent come from the same source.
       */
      private getAgreement(): Consent {
        return getAddPracticeTOS(this, this.getState('selectedPractice'), this.getCurrentLocale());
      }

      /**
       * The steps depend on their order: the API's answer holds the name of the agreement that
       * goes into the store, and the account is fetched once the consent is recorded, so that it
       * can reflect it.
       */
      async createTermsAgreementAction(): Promise<void> {
        const { selectedPractice, currentUser, masterUser } = this.getState();
        // Both ids are sent, since the current user may be a dependent whose account belongs to
        // the master user.
        const { name } = await this.ombrixAPI('addPracticeConsent', {
          practiceID: selectedPractice?.id,
          userID: currentUser?.id,
          masterUserID: masterUser?.id,
          consent: buildPlainTOSAgreements(this.getAgreement()),
        });
        // A user without agreements starts from an empty list. Consenting twice adds no duplicate:
        // ['a'] with the name 'a' stays ['a'].
        const terms_agreements = filterToUnique([...(currentUser?.terms_agreements ?? []), name]);
        await this.getStore().multiDispatchUpdate({ data: { users: [{ id: currentUser?.id, terms_agreements }] } });

        // False for a user who isn't a dependent, and spreading false adds nothing to the request.
        // For a dependent, userID is the master user and dependentID the current one.
        const asDependent = isDependentUser(currentUser) && { userID: masterUser?.id, dependentID: currentUser?.id };
        const account = await this.ombrixAPI('getUser', { ...asDependent, forceProfileCompleteness: true });
        // Takes the account in through the handler used for logins, but with setCurrentUser and
        // resetSession off, as this happens in the middle of a running enrollment.
        await loginResponseHandler(this, account, { setCurrentUser: false, resetSession: false });
      }

      /**
       * Each step waits for the one before. If validation rejects, no consent is sent, and if the
       * action rejects, the page isn't left.
       */
      async addPractice(): Promise<void> {
        await this.validateFormData();
        await this.runAction('createTermsAgreement');
        await this.navigateNext();
      }

      /**
       * Also fires for the bundled logo, which is why renderLogo checks for a uri before it shows
       * the spinner.
       */
      imageLoadStart(): void {
        this.setState({ imageLoading: true });
      }

      imageLoadEnd(): void {
        this.setState({ imageLoading: false });
      }

      private renderLogo(): ReactNode {
        const { selectedPractice, imageLoading } = this.getState();
        // A missing or empty logo falls back to the bundled image, and the label then names the
        // product instead of the practice.
        const uri = selectedPractice?.logo;
        // Boolean(uri) matters for an empty string: left as it is, it would become a child of the
        // View, and React Native accepts strings only inside a Text.
        return (
          <View style={this.style('logoArea')}>
            <Image
              source={uri ? { uri } : getMediaAsset('ombrix-logo')}
              aria-label={uri ? selectedPractice.name : settings.productName}
              resizeMode="contain"
              style={this.style('logo')}
              onLoadStart={this.imageLoadStart}
              onLoadEnd={this.imageLoadEnd}
            />
            {Boolean(uri) && imageLoading && <LoadingSpinner containerStyle={this.style('logoSpinner')} />}
          </View>
        );
      }

      /**
       * The form reference must be set for validateFormData to reach the agreement fields.
       */
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            {this.renderLogo()}
            <Form ref={this.setFormReference}>{buildTOSAgreementsComponents(this.getAgreement(), 'text')}</Form>
            <NavigationButtons vertical>
              <Button caption={this.langTerm('continue')} eventID="addPractice" onPress={this.addPractice} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
