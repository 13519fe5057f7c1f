import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { isHistoricalVisit } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { isFilled } from '#/core/utils/records';
import { toNumber } from '#/core/utils/values';
import { RatingField } from '#/ui/fields/rating/rating-field';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { VisitAttendeesFragment } from '#/ui/visits/visit-attendees-fragment/visit-attendees-fragment';
import { type AnsweredQuestion, describeAnswer, withFormerQuestions } from './answered-questions';
import { visitInfoFragmentStyles } from './visit-info-fragment-styles';

export interface VisitInfoFragmentProps extends BaseProps {
  /** The session's visit unless given. Another one shows once its owner has loaded its health document. */
  visit?: VisitRecord;
  /** Leaves the survey out. */
  hideRating?: boolean;
}

/** What is known of a visit: the intake answers, the survey and, for the session's, the attendees. */
export const VisitInfoFragment = componentFactory(
  'VisitInfoFragment',
  ({ Parent }) =>
    class VisitInfoFragment extends Parent {
      declare readonly props: VisitInfoFragmentProps;
      override styleSheet = visitInfoFragmentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const sessionVisit = selectors.getCurrentVisit(state);
        const visit = this.props.visit ?? sessionVisit;
        const isSessionVisit = visit?.id === sessionVisit?.id;
        return {
          ...super.resolveState(args),
          visit,
          isSessionVisit,
          questions: selectors.getCurrentVisitIntakeForm(state),
          answers: state.data.session.visit.questions,
          // The session's answers are those of another visit, perhaps of another patient.
          ownDocument: isSessionVisit ? undefined : selectors.getVisitHealthRecord(state, visit)?.document,
        };
      }

      private renderAnswer(question: AnsweredQuestion): ReactNode {
        const text = describeAnswer(question, this.getCurrentLocale());
        if (question.kind === 'rating') {
          return (
            <RatingField
              viewOnly
              caption={question.label}
              value={toNumber(text)}
              size={this.styleProp('STAR_SIZE')}
              inputWrapperStyle={this.style('ratingField')}
            />
          );
        }
        return (
          <AdvancedText style={this.style('answer', (!text || question.kind === 'boolean') && 'italicText')}>
            {text || this.langTerm('patient_no_response_given')}
          </AdvancedText>
        );
      }

      renderQuestions(questions: readonly (AnsweredQuestion | null)[]): ReactNode {
        return questions
          .filter(isFilled)
          .filter(({ kind }) => kind !== 'message')
          .map((question, index) => (
            <View key={index} style={this.style('question', index === 0 && 'firstQuestion')}>
              <AdvancedText style={this.style('caption')}>{question.label}</AdvancedText>
              {this.renderAnswer(question)}
            </View>
          ));
      }

      renderVisitSurvey(survey: readonly AnsweredQuestion[]): ReactNode {
        return (
          <View>
            <AdvancedText role="heading" style={this.style('headerText')}>
              {this.langTerm('visit_survey')}
            </AdvancedText>
            {this.renderQuestions(survey)}
            {survey.length === 0 && (
              <AdvancedText style={this.style('answer')}>{this.langTerm('the_survey_was_not_taken')}</AdvancedText>
            )}
          </View>
        );
      }

      override render(): ReactNode {
        const { visit, isSessionVisit, questions, answers, ownDocument } = this.getState();
        if (!visit) return null;
        if (!isSessionVisit && !ownDocument)
          return <LoadingSpinner size="large" containerStyle={this.style('loadingSpinner')} />;
        const asked = ownDocument
          ? withFormerQuestions([], [ownDocument.reason, ownDocument.description].flat().filter(isFilled))
          : withFormerQuestions(questions, answers);
        return (
          <View>
            {this.renderQuestions(visit.kind === 'quick' ? asked.filter(({ name }) => name === 'reason') : asked)}
            {!this.props.hideRating &&
              isHistoricalVisit(visit) &&
              this.renderVisitSurvey(Array.isArray(visit.visit_survey) ? visit.visit_survey : [])}
            {isSessionVisit && <VisitAttendeesFragment key={visit.id} showTitle showTime={false} />}
          </View>
        );
      }
    },
);
