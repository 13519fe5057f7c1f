import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { canUserModifyData } from '#/core/domain/users';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import type { ButtonDefinitions } from '#/ui/toolkit/buttons/buttons-helper';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { questionsShouldMountFactory } from '../chart-sections';
import { MiscQuestionsForm } from '../misc-questions-form/misc-questions-form';

const entry = {
  pageType: 'account',
  title: { term: 'misc_questions' },
  hasSideMenu: false,
  about: 'patient',
} satisfies PageEntry;

const requestEntry = {
  ...entry,
  area: 'requestForm',
  openTo: 'enrolled',
  about: 'request',
  next: { page: 'PharmacySearchPage' },
  shouldMount: questionsShouldMountFactory('questions'),
} satisfies PageEntry;

/** The practice's questionnaire, which closes the health history. */
export const MiscQuestionsPage = pageFactory(
  'MiscQuestionsPage',
  {
    navigation: {
      account: { ...entry, area: 'account' },
      requestVisit: requestEntry,
      scheduleVisit: requestEntry,
      confirmVisit: requestEntry,
      editVisit: requestEntry,
      providerHome: { ...entry, area: 'waitingRoom' },
      visitHistory: { ...entry, area: 'visitHistory' },
      visit: { ...entry, area: 'visit' },
    },
  },
  ({ Parent }) =>
    class MiscQuestionsPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const selectedUser = selectors.getChartPatient(state);
        return {
          ...super.resolveState(args),
          selectedUser,
          editMode: canUserModifyData(selectedUser, selectors.getCurrentUser(state)),
        };
      }

      onNext(): Promise<unknown> {
        return this.isCurrentFlow('account') ? this.navigateBack() : this.navigateNext();
      }

      /** The form's own save button, under another name, before the way back. */
      getButtons(own: ButtonDefinitions): ButtonDefinitions {
        const save = own.find((button) => button && button.name === 'save') || {};
        return [
          {
            ...save,
            name: 'continue',
            eventID: 'updateMiscQuestions',
            testID: 'next',
            caption: this.langTerm('continue'),
          },
          {
            name: 'back',
            type: 'link',
            eventID: 'back',
            testID: 'goBack',
            caption: this.langTerm('back'),
            disabled: save.disabled,
            onPress: () => this.navigateBack(),
          },
        ];
      }

      override render(): ReactNode {
        const { selectedUser, editMode } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            <MiscQuestionsForm user={selectedUser} editMode={editMode} buttons={this.getButtons} onNext={this.onNext} />
          </ContainerView>,
        );
      }
    },
);
