import type { AnswerRecord, IntakeAnswers, QuestionRecord } from '#/core/records/question';
import { isFilled, isRecord } from '#/core/utils/records';

export type AnsweredQuestion = QuestionRecord & AnswerRecord;

/** The form's questions, then the answers to those that have left the form since: they are still the patient's words. */
export function withFormerQuestions(
  questions: readonly QuestionRecord[],
  answers: IntakeAnswers | null,
): AnsweredQuestion[] {
  const all = Array.isArray(answers) ? answers : [answers?.reason, answers?.description];
  const isFormer = ({ name, response }: AnswerRecord) =>
    isFilled(response) && !questions.some((question) => question.name === name);
  return [...questions, ...all.flat().filter(isFilled).filter(isFormer)];
}

/** An answer is a text, a number, a chosen option, or a list of these. */
export function answerToText(answer: unknown): string {
  if (Array.isArray(answer)) return answer.map(answerToText).filter(Boolean).join(', ');
  if (isRecord(answer)) return answerToText(answer.response ?? answer.label ?? answer.value ?? Object.values(answer));
  return ['string', 'number', 'boolean'].includes(typeof answer) ? String(answer).trim() : '';
}
