import { pairAnswers } from '#/core/domain/questions';
import type { AnswerRecord, IntakeAnswers, QuestionRecord } from '#/core/records/question';
import { get, isFilled, isRecord } from '#/core/utils/records';
import { guessBooleanFromString } from '#/core/utils/values';
import { formatAddress } from '#/core/validation/formatters';
import { type Locale, langTerm } from '#/locales/terms';

export type AnsweredQuestion = QuestionRecord & AnswerRecord;

/** The form's questions, then the answers to those that have left the form since: they are still the patient's words. */
export function withFormerQuestions(
  questions: readonly QuestionRecord[],
  answers: IntakeAnswers | null,
): AnsweredQuestion[] {
  const { others } = pairAnswers(questions, answers);
  return [...questions, ...others.filter(({ response }) => isFilled(response))];
}

/** An answer is a text, a number, a chosen option, an address, or a list of these. */
export function answerToText(answer: unknown): string {
  if (Array.isArray(answer)) return answer.map(answerToText).filter(Boolean).join(', ');
  // What an address field notes beside the address is not for reading.
  if (isRecord(answer) && 'verified' in answer) return formatAddress(answer);
  if (isRecord(answer)) return answerToText(answer.response ?? answer.label ?? answer.value ?? Object.values(answer));
  return ['string', 'number', 'boolean'].includes(typeof answer) ? String(answer).trim() : '';
}

/** An option without a value of its own is stored by its place. */
function findOption({ options }: QuestionRecord, chosen: string): unknown {
  const entries = Object.entries(options ?? []);
  return entries.find(([place, option]) => answerToText(get(option, 'value') || place) === chosen)?.[1];
}

/** The answer as it is read in that language; empty for none. */
export function describeAnswer(question: AnsweredQuestion, locale: Locale): string {
  const text = answerToText(question.value) || answerToText(question.response);
  if (!text) return '';
  switch (String(question.kind).toLowerCase()) {
    case 'boolean':
    case 'checkbox':
      return langTerm(locale, guessBooleanFromString(text) ? 'yes' : 'no');
    case 'gender':
      return text === 'male' || text === 'female' ? langTerm(locale, text) : text;
    case 'options':
    case 'radio-options':
      return answerToText(get(findOption(question, text), 'label')) || text;
    default:
      return text;
  }
}
