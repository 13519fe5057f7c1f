import type { IntakeAnswers, QuestionRecord } from '#/core/records/question';
import { listOf, NONE } from '#/core/utils/lists';
import { isFilled, isRecord } from '#/core/utils/records';
import { getCurrentVisitType } from '../models/visit-types';
import type { StoreState } from '../template';
import { createSelector } from '../toolkit/create-selector';

export interface IntakeQuestion extends QuestionRecord {
  kind: string;
  isReason: boolean;
}

function responsesByName(answers: IntakeAnswers | null): Map<string | undefined, unknown> {
  const list = Array.isArray(answers) ? answers : [answers?.reason, answers?.description];
  return new Map(
    list
      .flat()
      .filter(isFilled)
      .map(({ name, response }, index) => [name || String(index), isRecord(response) ? response.response : response]),
  );
}

/** The current visit type's questions, each with the session's earlier answer as its `value`. */
export const getCurrentVisitIntakeForm = createSelector(
  [
    (state: StoreState) => getCurrentVisitType(state)?.active_intake_form,
    (state: StoreState) => state.data.session.visit.questions,
  ],
  (form, answers): IntakeQuestion[] => {
    if (!form) return NONE;
    const responses = responsesByName(answers);
    return [...listOf(form.reasons), ...listOf(form.descriptions)].filter(isFilled).map((question) => {
      const response = question.kind === 'message' ? undefined : responses.get(question.name);
      return {
        ...question,
        isReason: question.isReason ?? question.name === 'reason',
        kind: question.kind || 'text',
        value: isFilled(response) ? response : question.value,
      };
    });
  },
);
