import { getDateWithFormat } from '#/core/dates/dates';
import { toFieldValue, toStoredAnswer } from '#/core/domain/stored-answers';
import type { AnswerRecord } from '#/core/records/question';
import { get, isFilled } from '#/core/utils/records';
import { guessBooleanFromString } from '#/core/utils/values';
import type { IntakeQuestion } from '#/store/selectors/intake-form';

export interface RequestAnswers {
  reason: AnswerRecord;
  description: AnswerRecord[];
}

function toResponse(question: IntakeQuestion, value: unknown): unknown {
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  return toStoredAnswer(question, value) ?? (question.kind === 'date' ? '' : value);
}

/** The question with its earlier answer as its field takes it: the reverse of how an answer is stored. */
export function toFormQuestion(question: IntakeQuestion): IntakeQuestion {
  const { kind, value } = question;
  if (!isFilled(value)) return question;
  const isBoolean = kind === 'checkbox' || kind === 'boolean';
  return { ...question, value: isBoolean ? guessBooleanFromString(value) : toFieldValue(question) };
}

/** The form's values as the two sections of the visit's health document. */
export function getRequestQuestionAnswers(questions: readonly IntakeQuestion[], values: object): RequestAnswers {
  const answers: RequestAnswers = { reason: {}, description: [] };
  for (const question of questions) {
    if (question.kind === 'message') continue;
    const { name, label } = question;
    const response = toResponse(question, name ? get(values, name) : undefined);
    if (question.isReason) answers.reason = { name: 'reason', label, response };
    else answers.description.push({ name, label, response: { response } });
  }
  return answers;
}

/** Whether the form would refuse to go on with this answer. What was kept while it was typed may be half a date. */
export function lacksAnswer(question: IntakeQuestion): boolean {
  const { kind, required, value } = question;
  if (kind === 'hidden' || kind === 'message') return false;
  if (isFilled(value)) return kind === 'date' && !getDateWithFormat(String(toFieldValue(question))).isValid();
  return required !== 'false' && Boolean(required ?? true);
}
