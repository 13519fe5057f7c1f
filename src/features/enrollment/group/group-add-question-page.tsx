import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { GroupChoice } from './group-choice';
import { groupEntry, practiceTitle } from './group-rules';

const styles = ombrixStyleFactory((theme) => ({
  GROUND: theme.MAIN_COLOR,
  ICON_COLOR: theme.contrastColor(theme.MAIN_COLOR),
  addButton: { alignSelf: 'center' },
}));

/** Asks whether the patient has an employer group or a primary practice to link to. */
export const GroupAddQuestionPage = pageFactory(
  'GroupAddQuestionPage',
  {
    styles,
    mixins: [GroupChoice],
    navigation: {
      enrollment: {
        ...groupEntry,
        title: practiceTitle,
        hasSideMenu: true,
        next: { page: 'ChangeTimezonePage', reset: true },
      },
    },
  },
  ({ Parent }) =>
    class GroupAddQuestionPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const text = (name: string) => args.selectors.getPracticeVerbiageValue(args.state, name, '').trim();
        return {
          ...super.resolveState(args),
          addInstructions: text('add_practice_instructions'),
          addButtonLabel: text('add_practice_plus_button_label'),
          declineButtonLabel: text('add_practice_decline_button_label'),
        };
      }

      onDecline(): void {
        const { currentPractice, currentUser } = this.getState();
        this.showConfirmModal({
          title: this.langTerm('are_you_sure'),
          message: this.langTerm('group_urgent_care_only', { practiceName: currentPractice?.name ?? '' }),
          onConfirm: () => this.runHandler(() => this.keepPractice(currentPractice?.id, currentUser?.id)),
        });
      }

      private async keepPractice(practiceID: ID | undefined, userID: ID | undefined): Promise<void> {
        await this.runTransitionAction('setTargetPractice', practiceID, userID);
        await this.waitOn('transition', () => this.navigateNext({ toast: this.getSuccessToast() }));
      }

      onAddPress(): Promise<unknown> {
        return this.navigateTo({ page: 'GroupSelectPage' });
      }

      override render(): ReactNode {
        const { currentPractice, addInstructions, addButtonLabel, declineButtonLabel } = this.getState();
        const header = this.getPageHeaderProps({
          pageIcon: 'user',
          pageTitle: addInstructions || this.langTerm('group_add_title'),
          pageDescription: this.langTerm('group_add_description', { practiceName: currentPractice?.name ?? '' }),
        });
        const isLeaving = this.isWaiting('transition');
        const [color, ground] = [this.styleProp('ICON_COLOR'), this.styleProp('GROUND')];
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            {this.isWaiting('data') ? (
              <LoadingSpinner size="large" />
            ) : (
              <IconButton
                icon="plus"
                eventID="addProviderOrGroup"
                caption={addButtonLabel || this.langTerm('group_add_provider_or_group')}
                activeColor={color}
                inactiveColor={color}
                activeBackgroundColor={ground}
                inactiveBackgroundColor={ground}
                captionColor={ground}
                containerStyle={this.style('addButton')}
                onPress={this.onAddPress}
              />
            )}
            <NavigationButtons vertical>
              <Button
                isAside
                eventID="groupNoProvider"
                caption={declineButtonLabel || this.getDeclineCaption()}
                disabled={isLeaving}
                waiting={isLeaving}
                onPress={this.onDecline}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
