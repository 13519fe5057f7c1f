import { createRef, type ReactElement, type ReactNode } from 'react';
import { View } from 'react-native';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { toText } from '#/core/utils/text';
import { AbandonRequest } from '#/features/request/abandon-request';
import type { InstanceOf } from '#/framework/component/types';
import type { EntryArgs } from '#/navigation/route-entry';
import type { IntakeQuestion } from '#/store/selectors/intake-form';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import type { FieldPropsFormatter, QuestionFieldProps } from '#/ui/fields/dynamic-field-list/question-types';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { ATTACHMENT_LIMIT_MB, AttachmentsFragment } from '#/ui/visits/attachments-fragment/attachments-fragment';
import { checkPatient } from '#/ui/visits/request-patient';
import { checkEligibility, stayOnFailure } from '../entry-checks';
import { restoreShownChoices } from '../shown-choices';
import { getRequestQuestionAnswers, type RequestAnswers, toFieldName, toFormQuestion } from './intake-answers';
import { visitDetailsStyles } from './visit-details-styles';

/** The characters that fit on the one line inside a field of a narrow phone. */
const LONGEST_INNER_CAPTION = 34;
const KINDS_WITHOUT_INNER_CAPTION = new Set<unknown>([
  'boolean',
  'checkbox',
  'gender',
  'hidden',
  'radio-options',
  'rating',
]);

const entry = {
  pageType: 'visit-details',
  area: 'requestForm',
  title: { term: 'whats_wrong_title' },
  next: { page: 'GeneralAllergiesQuestionPage' },
  openTo: 'enrolled',
  about: 'request',
} satisfies PageEntry;

function afterConfirmingDetails({ state, selectors }: EntryArgs): RouteRequest {
  const picksTime =
    selectors.getCurrentVisitScheduledTimeCanSelect(state) || !selectors.getCurrentVisit(state)?.scheduled_at;
  return { page: picksTime ? 'ScheduleVisitPage' : 'GeneralAllergiesQuestionPage' };
}

/** A question that would be cut off inside its field stands above it. */
function placeCaption(props: QuestionFieldProps): QuestionFieldProps {
  const isCutOff = toText(props.caption).length > LONGEST_INNER_CAPTION && !KINDS_WITHOUT_INNER_CAPTION.has(props.kind);
  return isCutOff ? { ...props, caption: null, captionAbove: true } : props;
}

const toFormQuestions = (questions: IntakeQuestion[]) =>
  questions.map((question, index) => ({ ...toFormQuestion(question), name: toFieldName(question, index) }));

export const VisitDetailsPage = pageFactory(
  'VisitDetailsPage',
  {
    styles: visitDetailsStyles,
    mixins: [AbandonRequest],
    navigation: {
      requestVisit: entry,
      scheduleVisit: { ...entry, firstInFlow: true, next: { page: 'ScheduleVisitPage' } },
      confirmVisit: {
        ...entry,
        firstInFlow: true,
        next: afterConfirmingDetails,
        about: 'visit',
        willMount: stayOnFailure((args) => checkEligibility(args, args.selectors.getCurrentVisitPatientID(args.state))),
      },
      editVisit: entry,
    },
  },
  ({ Parent }) =>
    class VisitDetailsPage extends Parent {
      private readonly attachmentsFragment = createRef<InstanceOf<typeof AttachmentsFragment>>();
      private visitID: ID | undefined;
      /** Whom the answers are about. */
      private patientID: ID | null | undefined;
      /** Whoever opens the form again may have come from the summary, where another patient can be chosen. */
      private isReopened = false;
      /** How often an answer was changed, and how often by the time of the latest save. */
      private changes = 0;
      private savedChanges = 0;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ waitingAttachment: false }),
          visit: selectors.getCurrentVisit(state),
          guarantor: selectors.getMasterUser(state),
          visitPHIDoc: selectors.getCurrentVisitHealthRecord(state),
          visitTypeID: selectors.getCurrentVisitTypeID(state),
          questions: selectors.getCurrentVisitIntakeForm(state),
          attachments: selectors.getCurrentVisitAttachments(state),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.visitID = this.getState('visit')?.id;
        this.patientID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitPatientID(state));
        this.isReopened = this.getStore(({ state }) => Boolean(state.data.session.visit.questions));
      }

      override componentUnmounting(): void {
        this.keepDraft();
        super.componentUnmounting();
      }

      /** Another phone's answers may come late, as when the request is resumed from here. */
      onStateUpdated_questions(questions: IntakeQuestion[], _former: unknown, initial: boolean): void {
        if (initial || this.changes > 0) return;
        this.setFormData(
          Object.fromEntries(toFormQuestions(questions).map(({ name, value }) => [name, value ?? null])),
        );
      }

      private hasUnsavedAnswers(): boolean {
        return this.changes !== this.savedChanges;
      }

      /** The form begins with it when it opens again, and the summary lists it. */
      private keepDraft(): void {
        const answers = this.hasUnsavedAnswers() ? this.readDraft() : undefined;
        if (answers) void this.getStore(({ dispatch, actions }) => dispatch(actions.setSessionVisitQuestions(answers)));
      }

      onStartUpload(): void {
        this.attachmentsFragment.current?.openDialog();
      }

      onUploadStarted(): void {
        this.setState({ waitingAttachment: true });
      }

      onUploadEnded(): void {
        this.setState({ waitingAttachment: false });
      }

      /** The steps before this one have made the visit, so the way back is to give it up. */
      override onBack(): boolean {
        const visit = this.getState('visit');
        if (!visit || !isVisitPendingSubmission(visit)) return true;
        if (this.getNavigationService().getLastRoute({}).page === 'VisitConfirmationPage') {
          this.runHandler(this.returnToSummary);
        } else {
          this.offerToAbandon(visit, { flow: 'requestVisit', page: 'ChoosePatientPage' });
        }
        return false;
      }

      /** Doesn't wait for the vault. The request does, before it is handed in. */
      private async returnToSummary(): Promise<void> {
        await this.validateFormData();
        this.keepDraft();
        void this.getAPI().zemloxAPI.writeUnwrittenChanges();
        await this.navigateBack();
      }

      async next(): Promise<void> {
        const visit = this.getState('visit');
        if (!visit) return;
        let uploads: Promise<boolean>[];
        do {
          if (this.hasBeenLeft()) return;
          // The summary must show every picture that is filed, and a lost one must not go unnoticed.
          uploads = this.attachmentsFragment.current?.getRunningUploads() ?? [];
          await this.saveAnswers(visit);
          if ((await Promise.all(uploads)).includes(false)) return;
          // The form stays open meanwhile.
        } while (uploads.length > 0 || this.hasUnsavedAnswers());
        await this.navigateNext();
      }

      private async saveAnswers(visit: VisitRecord): Promise<void> {
        const answers = getRequestQuestionAnswers(this.getState('questions'), await this.getFormData());
        const { changes } = this;
        await this.runNamedAction('submitVisit', visit, answers);
        this.savedChanges = changes;
      }

      private getVault(visit: VisitRecord) {
        return { vaultAccessToken: this.getState('guarantor')?.vault_access_token, vaultID: visit.vault_id };
      }

      private getAnswersRecord(visit: VisitRecord) {
        return this.getState('visitPHIDoc') ?? { ...this.getVault(visit), documentID: visit.health_doc_id };
      }

      /** What stands in the form. Nothing once the visit has been requested: the provider reads those answers. */
      private readDraft(): RequestAnswers | undefined {
        const { selectors, getState } = this.getStore();
        const visit = selectors.getCurrentVisit(getState());
        if (!visit || visit.id !== this.visitID || !isVisitPendingSubmission(visit)) return undefined;
        if (selectors.isVisitPassedOn(getState(), visit, this.patientID)) return undefined;
        if (!this.getReference('form')) return undefined;
        return getRequestQuestionAnswers(this.getState('questions'), this.getFormData(false));
      }

      /** The phone may end the app at any time, as while its camera is open. */
      private async keepTypedAnswers(): Promise<void> {
        const { visit } = this.getState();
        const answers = this.readDraft();
        if (!visit || !answers) return;
        const options = { localUpdateOnly: true, awaitingState: false } as const;
        await this.updateHealthDocument(this.getAnswersRecord(visit), answers, options).catch(() => {});
      }

      /** Once the field has taken the new value. */
      private onAnswer(): void {
        this.changes += 1;
        this.delay(this.keepTypedAnswers, 0, 'keepTypedAnswers');
      }

      private formatQuestion(...[question, index, format]: Parameters<FieldPropsFormatter>): QuestionFieldProps {
        const { value, ...props } = placeCaption(format(question, index));
        // Only where the field starts: what is saved late must not take the place of what was typed since.
        return { ...props, defaultValue: value, onChange: this.onAnswer };
      }

      async submitVisitAction(visit: VisitRecord, answers: RequestAnswers): Promise<void> {
        // Whatever is typed from now on is newer than these answers.
        void this.keepTypedAnswers();
        const seen = this.getState('visitPHIDoc')?.document ?? undefined;
        const earlier = this.getStore(({ state }) => state.data.session.visit.questions);
        const services = { app: this.getApp(), store: this.getStore() };
        // A change of patient takes the document into another vault.
        await (this.isReopened ? restoreShownChoices(services, visit) : checkPatient(services, visit));

        const { attachments, visitTypeID } = this.getState();
        if (attachments.length > 0)
          await this.ombrixAPI('addVisitAttachments', { ...this.getVault(visit), visitID: visit.id, attachments });

        const written = await this.updateHealthDocument(this.getAnswersRecord(visit), answers, { seen });
        if (!written) throw new Error(this.langTerm('error_generic_error_message'));
        await this.getStore(({ state, selectors, dispatch, actions }) => {
          // Whoever has left the form since has put newer answers there.
          const isLatest =
            selectors.getCurrentVisit(state)?.id === visit.id && state.data.session.visit.questions === earlier;
          return isLatest ? dispatch(actions.setSessionVisitQuestions({ ...answers, visitTypeID })) : undefined;
        });
      }

      override renderPageHeaderBar(): ReactElement | null {
        return super.renderPageHeaderBar({ onBack: this.onBack });
      }

      renderAttachments(): ReactNode {
        const isUploading = this.getState('waitingAttachment');
        return (
          <View style={this.style('attachments')}>
            <AdvancedText role="heading" style={this.style('attachmentsHeading')}>
              {this.langTerm('attachments')}
            </AdvancedText>
            <AttachmentsFragment
              ref={this.attachmentsFragment}
              showUploadControls={false}
              onUploadStarted={this.onUploadStarted}
              onUploadEnded={this.onUploadEnded}
            />
            <Button
              eventID="uploadAttachment"
              testID="uploadAttachment"
              theme="white"
              leftIcon="attachment"
              caption={this.langTerm('add_attachment')}
              waiting={isUploading}
              disabled={isUploading}
              style={this.style('addAttachment')}
              onPress={this.onStartUpload}
            />
            <AdvancedText style={this.style('sizeNote')}>
              {this.langTerm('attachment_limit_can_not_exceed', { limit: ATTACHMENT_LIMIT_MB })}
            </AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        const fields = this.memoize(toFormQuestions, this.getState('questions'));
        return super.render(
          <>
            <DynamicFieldList
              fieldPropsFormatter={this.formatQuestion}
              externalCaptionContainerStyle={this.style('questionContainer')}
              fields={fields}
              formRef={this.setFormReference}
            />
            {this.renderAttachments()}
            <NavigationButtons vertical>
              <Button
                eventID="visitDetailsNext"
                testID="visitDetailsNext"
                caption={this.langTerm('continue')}
                onPress={this.next}
              />
            </NavigationButtons>
          </>,
        );
      }
    },
);
