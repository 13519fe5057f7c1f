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
      /** Since the answers were saved. */
      private hasTyped = false;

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
      }

      override componentUnmounting(): void {
        // The form begins with them when it opens again.
        const answers = this.hasTyped ? this.readDraft() : undefined;
        if (answers) void this.getStore(({ dispatch, actions }) => dispatch(actions.setSessionVisitQuestions(answers)));
        super.componentUnmounting();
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
        this.offerToAbandon(visit, { flow: 'requestVisit', page: 'ChoosePatientPage' });
        return false;
      }

      async next(): Promise<void> {
        const visit = this.getState('visit');
        if (!visit) return;
        // The summary must show every picture that is filed, and a lost one must not go unnoticed.
        const uploads = this.attachmentsFragment.current?.getRunningUploads();
        await this.saveAnswers(visit);
        if (uploads?.length) {
          if ((await Promise.all(uploads)).includes(false)) return;
          // The form stayed open meanwhile.
          await this.saveAnswers(visit);
        }
        await this.navigateNext();
      }

      private async saveAnswers(visit: VisitRecord): Promise<void> {
        if (this.hasBeenLeft()) return;
        const answers = getRequestQuestionAnswers(this.getState('questions'), await this.getFormData());
        this.hasTyped = false;
        await this.runNamedAction('submitVisit', visit, answers).catch((error: unknown) => {
          this.hasTyped = true;
          throw error;
        });
      }

      private getVault(visit: VisitRecord) {
        return { vaultAccessToken: this.getState('guarantor')?.vault_access_token, vaultID: visit.vault_id };
      }

      private getAnswersRecord(visit: VisitRecord) {
        return this.getState('visitPHIDoc') ?? { ...this.getVault(visit), documentID: visit.health_doc_id };
      }

      /** What stands in the form. Nothing once the visit has been requested: the provider reads those answers. */
      private readDraft(): RequestAnswers | undefined {
        const visit = this.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
        if (!visit || visit.id !== this.visitID || !isVisitPendingSubmission(visit)) return undefined;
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
        this.hasTyped = true;
        this.delay(this.keepTypedAnswers, 0, 'keepTypedAnswers');
      }

      private formatQuestion(...[question, index, format]: Parameters<FieldPropsFormatter>): QuestionFieldProps {
        return { ...placeCaption(format(question, index)), onChange: this.onAnswer };
      }

      async submitVisitAction(visit: VisitRecord, answers: RequestAnswers): Promise<void> {
        // A change of patient takes the document into another vault.
        if (this.isCurrentFlow('editVisit'))
          await restoreShownChoices({ app: this.getApp(), store: this.getStore() }, visit);

        const { attachments, visitTypeID } = this.getState();
        if (attachments.length > 0)
          await this.ombrixAPI('addVisitAttachments', { ...this.getVault(visit), visitID: visit.id, attachments });

        const written = await this.updateHealthDocument(this.getAnswersRecord(visit), answers);
        if (!written) throw new Error(this.langTerm('error_generic_error_message'));
        await this.getStore(({ state, selectors, dispatch, actions }) => {
          const isStillCurrent = selectors.getCurrentVisit(state)?.id === visit.id;
          return isStillCurrent ? dispatch(actions.setSessionVisitQuestions({ ...answers, visitTypeID })) : undefined;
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
