import { toFieldValue, toStoredAnswer } from '#/core/domain/stored-answers';
import type { QuestionRecord } from '#/core/records/question';
import { isFilled, isRecord } from '#/core/utils/records';
import { guessBooleanFromString } from '#/core/utils/values';
import type { FieldDefinition } from '#/ui/fields/dynamic-field-list/question-types';
import { answerToText } from '#/ui/visits/visit-info-fragment/answered-questions';

const isBoolean = ({ kind }: QuestionRecord) => String(kind).toLowerCase() === 'boolean';

/** The questions among whatever is stored; nothing can be asked with the rest. */
export function readQuestions(stored: unknown): QuestionRecord[] {
  return Array.isArray(stored) ? stored.filter((question) => isRecord(question)) : [];
}

/** The practice names its questions as it likes, so the form keeps them apart by their places. */
const nameOf = (index: number) => `key-${index + 1}`;

export function toFields(questions: readonly QuestionRecord[]): FieldDefinition[] {
  return questions.map(({ label, ...question }, index) => ({
    ...question,
    value: toFieldValue(question),
    label: answerToText(label),
    id: index + 1,
    name: nameOf(index),
  }));
}

/** The questions as they are stored, each with its answer. One without a field, such as a message, keeps its value. */
export function answerQuestions(
  questions: readonly QuestionRecord[],
  values: Record<string, unknown>,
): QuestionRecord[] {
  return questions.map((question, index) => {
    const name = nameOf(index);
    const value = (name in values ? values[name] : question.value) ?? null;
    if (!isBoolean(question)) return { ...question, value: toStoredAnswer(question, value) };
    return { ...question, value: isFilled(value) ? (guessBooleanFromString(value) ? 'Yes' : 'No') : null };
  });
}
