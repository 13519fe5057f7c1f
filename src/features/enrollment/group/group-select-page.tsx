import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import { type PracticeChoice, PracticeRow } from '#/features/enrollment/practice-row/practice-row';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { GroupChoice } from './group-choice';
import { groupEntry, namePracticeInRequests, practiceTitle } from './group-rules';

/** From so many practices on, the patient searches among them. */
const MANY = 7;
const SHORTEST_SEARCH = 2;

/** Lists the practices that a patient can belong to. */
export const GroupSelectPage = pageFactory(
  'GroupSelectPage',
  {
    mixins: [GroupChoice],
    navigation: {
      enrollment: { ...groupEntry, title: practiceTitle, hasSideMenu: true, next: { page: 'GroupConfirmPage' } },
    },
  },
  ({ Parent }) =>
    class GroupSelectPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ searchTerm: '' }),
          practices: selectors.getPractices(state),
          selectInstructions: selectors.getVerbiageValue(state, 'select_practice_instructions', '').trim(),
        };
      }

      async setSessionSelectedPracticeAction(practiceID: ID): Promise<void> {
        namePracticeInRequests(this.getApp(), practiceID);
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.updateSessionSelectedPracticeID(practiceID));
      }

      async selectPractice({ practice }: PracticeChoice): Promise<void> {
        if (!practice.id) {
          this.showToastError(this.langTerm('group_invalid_practice'));
          return;
        }
        await this.runNamedAction('setSessionSelectedPractice', practice.id);
        await this.navigateTo({ page: 'GroupConfirmPage' });
      }

      async setTargetPracticeAndGoToNextPage(): Promise<void> {
        const { currentPractice, currentUser } = this.getState();
        await this.runNamedAction('setTargetPractice', currentPractice?.id, currentUser?.id);
        await this.navigateTo({ page: 'ChangeTimezonePage', reset: true, toast: this.getSuccessToast() });
      }

      needsSearch(): boolean {
        return this.getState('practices').length >= MANY;
      }

      onSearchTermChange(text: string | null): void {
        this.setState({ searchTerm: text ?? '' });
      }

      getPracticeList(): PracticeRecord[] {
        const { practices, searchTerm } = this.getState();
        const own = practices.filter(({ child_practices }) => !child_practices?.length);
        if (!this.needsSearch()) return own;
        const wanted = searchTerm.toLowerCase();
        return wanted.length < SHORTEST_SEARCH ? [] : own.filter(({ name }) => name?.toLowerCase().includes(wanted));
      }

      private renderList(): ReactNode {
        const found = this.getPracticeList();
        if (found.length === 0 && this.getState('searchTerm').length >= SHORTEST_SEARCH)
          return <MessageRow message={this.langTerm('group_none_found')} />;
        const isBusy = this.isWaiting('setTargetPractice', 'setSessionSelectedPractice');
        return found.map((practice) => (
          <PracticeRow key={practice.id} practice={practice} disabled={isBusy} onSelectPractice={this.selectPractice} />
        ));
      }

      override render(): ReactNode {
        const { selectInstructions, searchTerm } = this.getState();
        const title = this.langTerm(this.needsSearch() ? 'group_search_title' : 'group_select_title');
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...this.getPageHeaderProps({ pageTitle: selectInstructions || title })} />
            {this.needsSearch() && (
              <TextField
                caption={this.langTerm('employer_practice_name')}
                value={searchTerm}
                autoCorrect={false}
                onChange={this.onSearchTermChange}
              />
            )}
            {this.renderList()}
            <NavigationButtons vertical>
              <Button
                type="link"
                eventID="groupNoPractice"
                caption={this.getDeclineCaption()}
                disabled={this.isWaiting('setTargetPractice', 'setSessionSelectedPractice')}
                waiting={this.isWaiting('setTargetPractice')}
                onPress={this.setTargetPracticeAndGoToNextPage}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
