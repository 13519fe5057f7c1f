import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs, StoreUpdate } from '#/component/store-binding';
import { isVisitCanceled } from '#/core/domain/visit-states';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { UserCard } from '#/ui/people/user-card/user-card';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VisitNotificationPreferencesModal } from '#/ui/visits/dialogs/visit-notification-preferences-modal/visit-notification-preferences-modal';
import { visitConfirmationSuccessStyles } from './visit-confirmation-success-styles';

const entry = {
  area: 'requestForm',
  title: { term: 'confirmation_success' },
  hasSideMenu: false,
  about: 'visit',
  next: ({ state, selectors }) => {
    const visit = selectors.getCurrentVisit(state);
    return visit?.scheduled_at || isVisitCanceled(visit) ? { flow: 'patientHome', reset: true } : { flow: 'visit' };
  },
} satisfies PageEntry;

export const VisitConfirmationSuccessPage = pageFactory(
  'VisitConfirmationSuccessPage',
  { styles: visitConfirmationSuccessStyles, navigation: { requestVisit: entry, editVisit: entry } },
  ({ Parent }) =>
    class VisitConfirmationSuccessPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          visit: selectors.getCurrentVisit(state),
          provider: selectors.getCurrentVisitProvider(state),
          canBeNotified: ['sms', 'voice'].some((kind) => selectors.getChannelOfKind(state, kind)?.is_active),
        };
      }

      override storeWillUpdateState(update: StoreUpdate<this>): void {
        super.storeWillUpdateState(update);
        const { state, selectors, componentState } = update;
        if (selectors.getCurrentUser(state) && isVisitCanceled(componentState.visit))
          this.runHandler(this.navigateNext);
      }

      async next(): Promise<void> {
        const { visit, canBeNotified } = this.getState();
        if (visit?.scheduled_at) {
          this.triggerAnalyticsEvent({ action: 'selected', actionTarget: 'visitScheduled', targetType: 'button' });
        } else if (!canBeNotified) {
          this.showComplaint(this.langTerm('please_select_at_least_one_notification_method'));
          return;
        }
        await this.navigateNext();
      }

      renderScheduledVisitView(time: string): ReactNode {
        const line = this.style('line');
        const date = this.writeDate(time, 'booking');
        return (
          <>
            <Icon icon="stopwatch" containerStyle={this.style('stopwatchContainer')} style={this.style('stopwatch')} />
            <AdvancedText style={line}>{this.langTerm('visit_successfully_scheduled_with', '{term}:')}</AdvancedText>
            <UserCard user={this.getState('provider')} />
            <AdvancedText style={line}>{this.langTerm('at_date', { date })}</AdvancedText>
            <AdvancedText style={line}>{this.langTerm('please_log_in_x_minutes_before_your_visit')}</AdvancedText>
          </>
        );
      }

      renderSeeNowView(): ReactNode {
        return (
          <VisitNotificationPreferencesModal
            inline
            hasBorder={false}
            defaultSizeConstraints={false}
            buttons={[]}
            onAwaitingStateChange={this.proxyAwaitingStates}
          />
        );
      }

      override render(): ReactNode {
        const time = this.getState('visit')?.scheduled_at;
        return super.render(
          <ContainerView layoutContext="main">
            <View style={this.style('content')}>
              {time ? this.renderScheduledVisitView(time) : this.renderSeeNowView()}
            </View>
            <NavigationButtons vertical>
              <Button
                eventID="doneVisitConfirmation"
                caption={this.langTerm(time ? 'done' : 'okay')}
                disabled={this.isWaiting('data')}
                onPress={this.next}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
