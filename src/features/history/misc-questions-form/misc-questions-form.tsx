import { Fragment, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { readStoredAnswer } from '#/core/domain/stored-answers';
import { canUserModifyData } from '#/core/domain/users';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { QuestionRecord } from '#/core/records/question';
import type { UserRecord } from '#/core/records/user';
import type { StyleValue } from '#/framework/theme/style';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { type ButtonDefinitions, ButtonsHelper, type ButtonsHelperProps } from '#/ui/toolkit/buttons/buttons-helper';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { answerToText, describeAnswer } from '#/ui/visits/visit-info-fragment/answered-questions';
import { getSectionTime, readSection } from '../health-lists';
import { answerQuestions, readQuestions, toFields } from '../questionnaire';
import { SectionEditor } from '../section-editor';
import { miscQuestionsFormStyles } from './misc-questions-form-styles';

export interface MiscQuestionsFormProps extends ComponentProps, ButtonsHelperProps {
  /** The patient; that of the current visit, else the current user, unless given. */
  user?: UserRecord | null;
  /** Shows the form. The host owns the mode: the buttons only ask it for another. */
  editMode?: boolean;
  onEditModeChange?: (editMode: boolean) => unknown;
  /** Follows a save, which otherwise ends the editing. */
  onNext?: () => unknown;
  saveButtonCaption?: string;
  buttonsContainerDirection: 'vertical' | 'horizontal';
  buttonsContainerStyle?: StyleValue;
  formContainerStyle?: StyleValue;
  cancelButtonStyle?: StyleValue;
  saveButtonStyle?: StyleValue;
}

interface AnswersState {
  /** What is stored; nothing until it is loaded. */
  answeredQuestions: readonly QuestionRecord[] | undefined;
}

const NOT_LOADED: AnswersState = { answeredQuestions: undefined };
const SECTION = 'questions';

/** The practice's questionnaire with the patient's answers, which the patient may change. */
export const MiscQuestionsForm = componentFactory(
  'MiscQuestionsForm',
  ({ Parent }) =>
    class MiscQuestionsForm extends Parent {
      declare readonly props: MiscQuestionsFormProps;
      static defaultProps = { buttonsContainerDirection: 'vertical' } satisfies Partial<MiscQuestionsFormProps>;
      override styleSheet = miscQuestionsFormStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const currentUser = selectors.getCurrentUser(state);
        const selectedUser = this.props.user ?? selectors.getCurrentVisitPatient(state) ?? currentUser;
        return {
          ...super.resolveState(args),
          ...this.getState(NOT_LOADED),
          selectedUser,
          patientID: selectedUser?.id,
          questions: selectors.getCurrentPracticeMiscQuestions(state),
          canEdit: canUserModifyData(selectedUser, currentUser),
        };
      }

      onStateUpdated_patientID(_id: ID | undefined): void {
        this.setState(NOT_LOADED);
        void this.loadHealthRecord();
      }

      override getPatient(): UserRecord | null | undefined {
        return this.getState('selectedUser');
      }

      override hasChanges(): boolean {
        return Boolean(this.props.editMode);
      }

      override showStored(document: HealthDocument): void {
        this.setState({
          answeredQuestions: readQuestions(readSection(document, SECTION)),
          updatedAt: getSectionTime(document, SECTION),
        });
      }

      /** Once answered, a patient's questions stay, also when the practice asks others. */
      getQuestions(): readonly QuestionRecord[] {
        const { answeredQuestions, questions } = this.getState();
        return answeredQuestions?.length ? answeredQuestions : this.memoize(readQuestions, questions);
      }

      async saveQuestions(): Promise<void> {
        // Whose form it is, before another patient can take the place.
        const patient = this.getState('selectedUser');
        const answers = answerQuestions(this.getQuestions(), await this.getFormData());
        await this.runTransitionAction('saveAnswers', patient, answers);
        if (this.hasProvidedCallback('onNext')) await this.callProvidedCallback('onNext');
        else this.callProvidedCallback('onEditModeChange', false);
      }

      async saveAnswersAction(patient: UserRecord | undefined, answers: QuestionRecord[]): Promise<void> {
        const seen = { phh: { [SECTION]: this.getQuestions() } };
        const document = await this.saveHistory(patient, () => ({ [SECTION]: answers }), { seen });
        if (this.getState('selectedUser')?.id === patient?.id) this.showStored(document);
      }

      onEdit(): unknown {
        return this.callProvidedCallback('onEditModeChange', true);
      }

      onCancel(): unknown {
        return this.callProvidedCallback('onEditModeChange', false);
      }

      override getButtons(): ButtonDefinitions {
        const { saveButtonCaption, saveButtonStyle, cancelButtonStyle } = this.props;
        const isSaving = this.isWaiting('transition');
        return [
          {
            name: 'cancel',
            type: 'link',
            eventID: 'cancelEditingMedicalRecords',
            testID: 'cancelChanges',
            caption: this.langTerm('cancel'),
            style: this.style('cancelButton', cancelButtonStyle),
            disabled: isSaving,
            onPress: this.onCancel,
          },
          {
            name: 'save',
            eventID: 'updateMedicalRecords',
            testID: 'saveChanges',
            caption: saveButtonCaption ?? this.langTerm('update'),
            style: this.style('saveButton', saveButtonStyle),
            waiting: isSaving,
            disabled: isSaving,
            onPress: this.saveQuestions,
          },
        ];
      }

      private renderForm(): ReactNode {
        return (
          <DynamicFieldList
            externalCaption
            fields={this.memoize(toFields, this.getQuestions())}
            formRef={this.setFormReference}
            disabled={this.isWaiting('transition')}
          />
        );
      }

      private renderText(): ReactNode {
        return (
          <View style={this.style('answers')}>
            {this.getQuestions().map((question, index) => {
              const answer = describeAnswer(
                { ...question, value: readStoredAnswer(question) },
                this.getCurrentLocale(),
              );
              return (
                <Fragment key={index}>
                  <AdvancedText style={this.style('question')}>{answerToText(question.label)}</AdvancedText>
                  <AdvancedText style={this.style('answer', !answer && 'italicText')}>
                    {answer || `${this.langTerm('patient_no_response_given')}.`}
                  </AdvancedText>
                </Fragment>
              );
            })}
          </View>
        );
      }

      private renderTextNavigation(): ReactNode {
        const { buttonsContainerDirection, buttonsContainerStyle } = this.props;
        const { updatedAt } = this.getState();
        return (
          <>
            <NavigationButtons
              vertical={buttonsContainerDirection === 'vertical'}
              style={this.style('buttonsContainer', buttonsContainerStyle)}
            >
              <Button
                eventID="updateMiscQuestions"
                testID="updateMiscQuestions"
                caption={this.langTerm('edit')}
                onPress={this.onEdit}
              />
            </NavigationButtons>
            {updatedAt !== undefined && (
              <AdvancedText style={this.style('updatedAtText')}>{this.describeUpdate(updatedAt)}</AdvancedText>
            )}
          </>
        );
      }

      override render(): ReactNode {
        const { answeredQuestions, loadFailure, canEdit } = this.getState();
        const { editMode, formContainerStyle, style, testID } = this.props;
        if (loadFailure) return <LoadFailure alone message={loadFailure} onRetry={this.loadHealthRecord} />;
        if (!answeredQuestions) return <LoadingSpinner size="large" containerStyle={this.style('spinner')} />;
        return (
          <View style={this.style('container', style)} testID={testID}>
            <View style={this.style('formContainer', formContainerStyle)}>
              {editMode ? this.renderForm() : this.renderText()}
            </View>
            {canEdit && (editMode ? this._renderButtons() : this.renderTextNavigation())}
          </View>
        );
      }
    },
  { mixins: [SectionEditor, ButtonsHelper] },
);
