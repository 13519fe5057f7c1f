import type { FormValues } from '#/component/forms';
import { getDateWithFormat } from '#/core/dates/dates';
import { toFieldValue, toStoredAnswer } from '#/core/domain/stored-answers';
import type { AnswerRecord, QuestionRecord } from '#/core/records/question';
import { isFilled } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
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

/** A practice may leave a question's own name out, or use it twice. Under one with points the form would nest the answer. */
export function toFieldName({ name, label }: QuestionRecord, index: number): string {
  return `${index + 1} ${name || toText(label)}`.replace(/\./g, ' ');
}

/** The form's values as the two sections of the visit's health document. */
export function getRequestQuestionAnswers(questions: readonly IntakeQuestion[], values: FormValues): RequestAnswers {
  const answers: RequestAnswers = { reason: {}, description: [] };
  for (const [index, question] of questions.entries()) {
    if (question.kind === 'message') continue;
    const { name, label } = question;
    const response = toResponse(question, values[toFieldName(question, index)]);
    if (question.isReason) answers.reason = { name, label, response };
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
