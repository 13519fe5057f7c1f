import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import { loginResponseHandler } from '#/component/login-response-handler';
import type { ResolveArgs } from '#/component/store-binding';
import { getMediaAsset } from '#/core/assets';
import { settings } from '#/core/config/settings';
import { type Consent, getAddPracticeTOS } from '#/core/domain/consent';
import { isDependentUser } from '#/core/domain/roles';
import { filterToUnique } from '#/core/utils/lists';
import { whileAddingProviders, whileEnrolling } from '#/features/enrollment/select-practice/practice-choice-entries';
import { buildPlainTOSAgreements, buildTOSAgreementsComponents } from '#/ui/fields/agreements/tos-agreements';
import { Form } from '#/ui/fields/form/form';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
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
        return {
          ...super.resolveState(args),
          ...this.getState({ imageLoading: false }),
          selectedPractice: selectors.getSelectedPractice(state),
          currentUser: selectors.getCurrentUser(state),
          masterUser: selectors.getMasterUser(state),
        };
      }

      private getAgreement(): Consent {
        return getAddPracticeTOS(this, this.getState('selectedPractice'), this.getCurrentLocale());
      }

      async createTermsAgreementAction(): Promise<void> {
        const { selectedPractice, currentUser, masterUser } = this.getState();
        const { name } = await this.ombrixAPI('addPracticeConsent', {
          practiceID: selectedPractice?.id,
          userID: currentUser?.id,
          masterUserID: masterUser?.id,
          consent: buildPlainTOSAgreements(this.getAgreement()),
        });
        const terms_agreements = filterToUnique([...(currentUser?.terms_agreements ?? []), name]);
        await this.getStore().multiDispatchUpdate({ data: { users: [{ id: currentUser?.id, terms_agreements }] } });

        const asDependent = isDependentUser(currentUser) && { userID: masterUser?.id, dependentID: currentUser?.id };
        const account = await this.ombrixAPI('getUser', { ...asDependent, forceProfileCompleteness: true });
        await loginResponseHandler(this, account, { setCurrentUser: false, resetSession: false });
      }

      async addPractice(): Promise<void> {
        await this.validateFormData();
        await this.runAction('createTermsAgreement');
        await this.navigateNext();
      }

      imageLoadStart(): void {
        this.setState({ imageLoading: true });
      }

      imageLoadEnd(): void {
        this.setState({ imageLoading: false });
      }

      private renderLogo(): ReactNode {
        const { selectedPractice, imageLoading } = this.getState();
        const uri = selectedPractice?.logo;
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
