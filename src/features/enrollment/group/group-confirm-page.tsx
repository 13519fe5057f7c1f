import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import type { UserPayload } from '#/api/translators/users';
import type { ResolveArgs } from '#/component/store-binding';
import { getDefaultTOS, getPracticeTOS } from '#/core/domain/consent';
import type { ID } from '#/core/records/id';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { buildTOSAgreementsComponents } from '#/ui/fields/agreements/tos-agreements';
import { Form } from '#/ui/fields/form/form';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { GroupChoice } from './group-choice';
import { groupEntry, namePracticeInRequests } from './group-rules';

const groupConfirmPageStyles = ombrixStyleFactory((theme) => ({
  choice: { alignItems: 'center', padding: theme.DEFAULT_PADDING },
  logo: { width: 200, height: 120 },
  notice: { textAlign: 'center', padding: theme.DEFAULT_PADDING },
}));

/** Shows the chosen practice, and makes the patient belong to it. */
export const GroupConfirmPage = pageFactory(
  'GroupConfirmPage',
  {
    styles: groupConfirmPageStyles,
    mixins: [GroupChoice],
    navigation: {
      enrollment: {
        ...groupEntry,
        hasSideMenu: false,
        next: { page: 'ChangeTimezonePage', reset: true },
        // The choice named another practice in every request. Whoever leaves without confirming still has the former.
        beforeNavigateFrom: ({ app, store, selectors }) =>
          namePracticeInRequests(app, selectors.getCurrentPracticeID(store.getState())),
      },
    },
  },
  ({ Parent }) =>
    class GroupConfirmPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ imageLoading: false }),
          selectedPractice: args.selectors.getSelectedPractice(args.state),
        };
      }

      override async setTargetPracticeAction(practiceID: ID | undefined, userID: ID | undefined): Promise<UserPayload> {
        const answer = await super.setTargetPracticeAction(practiceID, userID);
        namePracticeInRequests(this.getApp(), practiceID);
        const { multiDispatch, getState, selectors } = this.getStore();
        // The former practice's people go. The answer may lack the patient's family, which stays.
        const { currentUser, ...collections } = answer;
        const users = [...selectors.getGuarantorAndDependents(getState()), ...(answer.users ?? [])];
        await multiDispatch({
          set: { data: { users } },
          update: { data: { ...collections, session: { currentPracticeID: practiceID } } },
        });
        return answer;
      }

      async setTargetPractice(): Promise<void> {
        const { selectedPractice, currentUser } = this.getState();
        if (this.hasTerms()) await this.validateFormData();
        await this.runTransitionAction('setTargetPractice', selectedPractice?.id, currentUser?.id);
        await this.navigateNext({ toast: this.getSuccessToast() });
      }

      onSelectDifferent(): Promise<unknown> {
        return this.canNavigateBack() ? this.navigateBack() : this.navigateTo({ page: 'GroupSelectPage' });
      }

      onLoadStart(): void {
        this.setState({ imageLoading: true });
      }

      onLoadEnd(): void {
        this.setState({ imageLoading: false });
      }

      private hasTerms(): boolean {
        const practice = this.getState('selectedPractice');
        return Boolean(practice?.handle && practice.custom_terms);
      }

      private renderLogo(): ReactNode {
        const { selectedPractice, currentPractice, imageLoading } = this.getState();
        const practice = selectedPractice?.logo ? selectedPractice : currentPractice;
        if (!practice?.logo) return null;
        return (
          <View style={this.style('choice')}>
            <AdvancedText>{this.langTerm('group_you_have_selected')}</AdvancedText>
            <Image
              source={{ uri: practice.logo }}
              aria-label={practice.name}
              resizeMode="contain"
              style={this.style('logo')}
              onLoadStart={this.onLoadStart}
              onLoadEnd={this.onLoadEnd}
            />
            {imageLoading && <LoadingSpinner />}
          </View>
        );
      }

      override render(): ReactNode {
        const isLeaving = this.isWaiting('transition');
        const terms = this.hasTerms() && [getDefaultTOS(this), getPracticeTOS(this, this.getState('selectedPractice'))];
        return super.render(
          <ContainerView layoutContext="main">
            {this.renderLogo()}
            <AdvancedText numberOfLines={2} style={this.style('notice')}>
              {this.langTerm('group_insurance_needed')}
            </AdvancedText>
            {terms && <Form ref={this.setFormReference}>{buildTOSAgreementsComponents(terms, 'default')}</Form>}
            <NavigationButtons vertical>
              <Button
                eventID="setTargetPractice"
                caption={this.langTerm('proceed')}
                disabled={isLeaving}
                waiting={isLeaving}
                onPress={this.setTargetPractice}
              />
              <Button
                type="link"
                eventID="selectDifferentOption"
                caption={this.langTerm('select_different_option')}
                disabled={isLeaving}
                onPress={this.onSelectDifferent}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
