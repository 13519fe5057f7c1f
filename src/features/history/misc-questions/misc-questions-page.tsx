import type { ReactNode } from 'react';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { ButtonDefinitions } from '#/ui/toolkit/buttons/buttons-helper';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { MiscQuestionsForm } from '../misc-questions-form/misc-questions-form';
import { inHistoryFlows, SectionPage } from '../section-page';

const flows = inHistoryFlows('questions', 'PharmacySearchPage', { title: { term: 'misc_questions' } });

/** The practice's questionnaire, which closes the health history. */
export const MiscQuestionsPage = pageFactory(
  'MiscQuestionsPage',
  {
    mixins: [SectionPage],
    navigation: { ...flows, visitHistory: { ...flows.visitHistory, area: 'visitHistory' } },
  },
  ({ Parent }) =>
    class MiscQuestionsPage extends Parent {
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
