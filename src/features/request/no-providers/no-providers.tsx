import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import { lastOf } from '#/core/utils/lists';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { buildContactMessage } from './contact-message';
import { noProvidersStyles } from './no-providers-styles';

/** Tells that nobody can see the patient, and where to turn instead. */
export const NoProviders = componentFactory(
  'NoProviders',
  ({ Parent }) =>
    class NoProviders extends Parent {
      override styleSheet = noProvidersStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<{ noProviderExternalUrl?: string }>({ noProviderExternalUrl: undefined }),
          currentPractice: selectors.getCurrentPractice(state),
          currentUser: selectors.getCurrentUser(state),
          isSubscriptionEnabled: selectors.getPracticePreferenceValue(state, 'subscriptions_enabled', false),
          noProviderVerbiage: selectors.getVerbiageValue(state, 'no_providers_available', ''),
          lastExpiredSubscriptionPlanUrl: selectors.getLastExpiredSubscriptionPlanUrl(state),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        if (!this.getState('isSubscriptionEnabled')) return;
        this.runHandler(async () => this.setState({ noProviderExternalUrl: await this.findExternalUrl() }));
      }

      async findExternalUrl(): Promise<string | undefined> {
        const { lastExpiredSubscriptionPlanUrl, currentUser, currentPractice } = this.getState();
        if (lastExpiredSubscriptionPlanUrl) return lastExpiredSubscriptionPlanUrl;
        const planID = lastOf(currentUser?.subscriptions)?.subscription_plan_id;
        if (!planID) return undefined;
        const plan = await this.runDataAction('getSubscriptionPlan', currentPractice?.id, planID);
        return plan.external_url_when_exhausted ?? undefined;
      }

      getSubscriptionPlanAction(practiceID: ID | undefined, planID: ID) {
        return this.ombrixAPI('getSubscriptionPlan', { practiceID, planID });
      }

      override render(): ReactNode {
        const { noProviderVerbiage, currentPractice, noProviderExternalUrl } = this.getState();
        const message =
          noProviderVerbiage || buildContactMessage(this.getCurrentLocale(), currentPractice, noProviderExternalUrl);
        return (
          <View style={this.style('container', this.props.style)} testID="noProviders">
            <Icon icon="search-documents" style={this.style('icon')} />
            <AdvancedText role="heading" style={this.style('heading')}>
              {this.langTerm('no_providers_are_currently_available')}
            </AdvancedText>
            {message ? (
              <VerbiageView verbiage={message} autoHeight bodyStyle={this.styleProp('MESSAGE_RULES')} />
            ) : null}
          </View>
        );
      }
    },
);
