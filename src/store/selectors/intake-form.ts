import { isQuestionShown, pairAnswers } from '#/core/domain/questions';
import type { AnswerRecord, QuestionRecord } from '#/core/records/question';
import { listOf, NONE } from '#/core/utils/lists';
import { isFilled, isRecord } from '#/core/utils/records';
import { getCurrentVisitType } from '../models/visit-types';
import type { StoreState } from '../template';
import { createSelector } from '../toolkit/create-selector';

export interface IntakeQuestion extends QuestionRecord {
  kind: string;
  isReason: boolean;
}

/** The name under which the reason for the visit is stored, whatever its question is called. */
const REASON = 'reason';

/** One question alone is the reason: the answer to a second would take its place in the health document. */
function markReason(questions: readonly QuestionRecord[]): IntakeQuestion[] {
  const reason = questions.find(({ kind, name, isReason = name === REASON }) => isReason && kind !== 'message');
  return questions.map((question) => {
    const isReason = question === reason;
    return { ...question, ...(isReason && { name: REASON }), isReason, kind: question.kind || 'text' };
  });
}

function readResponse(answer: AnswerRecord | undefined): unknown {
  return isRecord(answer?.response) ? answer.response.response : answer?.response;
}

/** What the current visit type asks a patient, each question with the session's earlier answer as its `value`. */
export const getCurrentVisitIntakeForm = createSelector(
  [
    (state: StoreState) => getCurrentVisitType(state)?.active_intake_form,
    (state: StoreState) => state.data.session.visit.questions,
  ],
  (form, answers): IntakeQuestion[] => {
    if (!form) return NONE;
    const all = [...listOf(form.reasons), ...listOf(form.descriptions)].filter(isFilled);
    const questions = markReason(all.filter((question) => isQuestionShown(question)));
    const { own } = pairAnswers(questions, answers);
    return questions.map((question, index) => {
      const response = readResponse(own[index]);
      return isFilled(response) ? { ...question, value: response } : question;
    });
  },
);
