import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { FormValues } from '#/component/forms';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { isHistoricalVisit, isVisitActive, isVisitComplete } from '#/core/domain/visit-states';
import type { IconName } from '#/core/icons/icon-map';
import type { ID } from '#/core/records/id';
import type { AnswerRecord } from '#/core/records/question';
import type { UserRecord } from '#/core/records/user';
import { isFilled } from '#/core/utils/records';
import { toNumber } from '#/core/utils/values';
import { type ShareTarget, share } from '#/phone/links/share';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import type {
  DefaultFormatter,
  FieldDefinition,
  QuestionFieldProps,
} from '#/ui/fields/dynamic-field-list/question-types';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { visitSurveyPageStyles } from './visit-survey-page-styles';

const LOWEST_AVERAGE_TO_SHARE = 4;
const TYPED: unknown[] = ['string', 'text'];

/** By position, since a question's own name may hold points, under which a form would nest the answer. */
const toFieldName = (index: number) => `answer${index}`;

/** Asks the patient the practice's own questions about the visit that has just ended. */
export const VisitSurveyPage = pageFactory(
  'VisitSurveyPage',
  {
    styles: visitSurveyPageStyles,
    mixins: [VideoChatActions],
    navigation: {
      visit: {
        pageType: 'enrollment',
        area: 'visit',
        about: 'visit',
        title: { term: 'visit_survey' },
        hasSideMenu: false,
        next: { flow: 'patientHome', reset: true },
        shouldMount: ({ state, selectors }) => {
          const visit = selectors.getCurrentVisit(state);
          // A patient who hangs up gets here before the server has answered.
          return isFilled(selectors.getCurrentVisitSurvey(state)) && (isHistoricalVisit(visit) || isVisitActive(visit));
        },
        beforeNavigateFrom: async ({ state, selectors, store: { actions, multiDispatch } }) => {
          const visit = selectors.getCurrentVisit(state);
          // Only what is over: the way may lead to another visit, or back into the queue after a hold just before the end.
          if (!isVisitComplete(visit) && !visit?.completed_at) return;
          await multiDispatch([actions.resetSessionVisit(), actions.resetSessionCurrentlySelectedVisitID()]);
        },
      },
    },
  },
  ({ Parent }) =>
    class VisitSurveyPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<{ ratingAverage: number; subject: UserRecord | undefined }>({
            ratingAverage: 0,
            // As at the opening: on the way out the session has let go of the visit.
            subject: selectors.getFamilyPatient(state),
          }),
          visitID: selectors.getCurrentVisitID(state),
          visitSurvey: selectors.getCurrentVisitSurvey(state),
        };
      }

      private getResponses(values: FormValues): AnswerRecord[] {
        const questions = this.getState('visitSurvey')?.questions ?? [];
        return questions.map(({ name, label, kind }, index) => ({
          name,
          label,
          kind,
          response: values[toFieldName(index)] ?? null,
        }));
      }

      /** An unanswered rating counts as none of five. */
      onRatingChange(): void {
        const ratings = this.getResponses(this.getFormData(false)).filter(({ kind }) => kind === 'rating');
        const sum = ratings.reduce((stars, { response }) => stars + toNumber(response), 0);
        this.setState({ ratingAverage: sum / ratings.length });
      }

      async doShare(target: ShareTarget): Promise<void> {
        const message =
          this.getState('visitSurvey')?.social_share_message || this.langTerm('i_just_had_a_great_doctors_visit');
        await share
          .to(target, { message, url: settings.shareURL })
          .catch((error: unknown) => this.showToastError(error));
      }

      async submit(): Promise<void> {
        const responses = this.getResponses(await this.getFormData());
        const { visitID, visitSurvey } = this.getState();
        if (visitID && visitSurvey?.id && responses.some(({ response }) => isFilled(response))) {
          await this.runTransitionAction('saveVisitSurvey', visitID, visitSurvey.id, responses);
        }
        await this.navigateNext();
      }

      async saveVisitSurveyAction(visitID: ID, visitSurveyID: ID, data: AnswerRecord[]) {
        const visit = this.getStore(({ state, selectors }) => selectors.getVisit(state, visitID));
        // The hanging up may not have reached the server, which takes ratings only of a visit that is over.
        if (visit && isVisitActive(visit))
          await this.getAPI().withinSession(this.endVisitAction(visit).catch(() => {}));
        return this.ombrixAPI('saveVisitSurvey', { visitID, visitSurveyID, data });
      }

      fieldPropsFormatter(question: FieldDefinition, index: number, format: DefaultFormatter): QuestionFieldProps {
        return {
          ...format(question, index),
          field: toFieldName(index),
          externalCaption: question.label,
          externalCaptionStyle: this.style('questionCaption'),
          ...(question.kind === 'rating' && { onChange: this.onRatingChange }),
          ...(TYPED.includes(question.kind) && { wrapperStyle: this.style('typedAnswer') }),
        };
      }

      private renderShareButton(target: ShareTarget, icon: IconName, color: string): ReactNode {
        return (
          <IconButton
            eventID={target}
            icon={icon}
            aria-label={this.langTerm(target)}
            activeColor={color}
            inactiveColor={color}
            onPress={() => this.doShare(target)}
          />
        );
      }

      override render(): ReactNode {
        const { visitSurvey, ratingAverage } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            <View style={this.style('message')}>
              <VerbiageView
                autoHeight
                verbiage={visitSurvey?.message}
                bodyStyle={{ '> *': this.style('pageTitleText', 'zeroPadding') }}
              />
            </View>
            <DynamicFieldList
              externalCaption
              fields={visitSurvey?.questions}
              formRef={this.setFormReference}
              disabled={this.isWaiting('transition')}
              fieldContainerStyle={this.style('surveyQuestion')}
              fieldPropsFormatter={this.fieldPropsFormatter}
            />
            {visitSurvey?.social && ratingAverage >= LOWEST_AVERAGE_TO_SHARE && (
              <View style={this.style('shareRow')}>
                {this.renderShareButton('twitter', 'twitter', this.styleProp('TWITTER_COLOR'))}
                {this.renderShareButton('facebook', 'facebook', this.styleProp('FACEBOOK_COLOR'))}
                {this.renderShareButton('email', 'mail', this.styleProp('MAIN_COLOR'))}
              </View>
            )}
            <NavigationButtons vertical>
              <Button caption={this.langTerm('done')} eventID="visitNext" onPress={this.submit} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
