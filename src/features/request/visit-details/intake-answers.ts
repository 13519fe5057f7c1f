import { DEFAULT_DATE_FORMAT, getDateWithFormat } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';
import type { AnswerRecord } from '#/core/records/question';
import { get, isFilled } from '#/core/utils/records';
import { guessBooleanFromString } from '#/core/utils/values';
import type { IntakeQuestion } from '#/store/selectors/intake-form';

const DATE_AND_TIME_FORMAT = 'MM/DD/YYYY hh:mma';

export interface RequestAnswers {
  reason: AnswerRecord;
  description: AnswerRecord[];
}

/** A value that reads as no date stays as it is. */
function rewriteDate(value: unknown, from: string, to: string): unknown {
  const date = typeof value === 'string' || dayjs.isDayjs(value) ? getDateWithFormat(value, from) : undefined;
  return date?.isValid() ? date.format(to) : value;
}

function toResponse({ kind, format }: IntakeQuestion, value: unknown): unknown {
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  if (kind === 'date') return rewriteDate(value, DEFAULT_DATE_FORMAT, format || DEFAULT_DATE_FORMAT) ?? '';
  return dayjs.isDayjs(value) ? value.format(DATE_AND_TIME_FORMAT) : value;
}

/** The question with its earlier answer as its field takes it: the reverse of how an answer is stored. */
export function toFormQuestion(question: IntakeQuestion): IntakeQuestion {
  const { kind, format, value } = question;
  if (!isFilled(value)) return question;
  if (kind === 'checkbox' || kind === 'boolean') return { ...question, value: guessBooleanFromString(value) };
  if (kind === 'date' && format) return { ...question, value: rewriteDate(value, format, DEFAULT_DATE_FORMAT) };
  return question;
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

/** Whether the form would refuse to go on without an answer to this question. */
export function lacksAnswer({ kind, required, value }: IntakeQuestion): boolean {
  const isRequired = required !== 'false' && Boolean(required ?? true);
  return isRequired && kind !== 'hidden' && kind !== 'message' && !isFilled(value);
}
