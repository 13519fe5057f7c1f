import type { AnswerRecord, IntakeAnswers, QuestionRecord } from '#/core/records/question';
import { isFilled } from '#/core/utils/records';
import { toNumber } from '#/core/utils/values';

/** Every bit that a question's `mask` may have. */
export const ALL_FIELDS = 0xff;

/** Whether a form with this mask has the question. Without a mask either has everything. */
export function isQuestionShown({ mask }: Pick<QuestionRecord, 'mask'>, formMask = ALL_FIELDS): boolean {
  const ownMask = toNumber(mask);
  return !ownMask || !formMask || (ownMask & formMask) !== 0;
}

interface PairedAnswers {
  /** By the questions' places. */
  own: (AnswerRecord | undefined)[];
  /** To questions that are not among the given ones. */
  others: AnswerRecord[];
}

/**
 * Finds each question's own answer. Practices use a name twice, as for "If yes, please explain", or leave it out: then
 * the label decides, and after it the order.
 */
export function pairAnswers(
  questions: readonly Pick<QuestionRecord, 'kind' | 'name' | 'label'>[],
  answers: IntakeAnswers | null,
): PairedAnswers {
  const all = Array.isArray(answers) ? answers : [answers?.reason, answers?.description];
  const others = new Set(all.flat().filter(isFilled));
  const own = questions.map(({ kind, name, label }) => {
    if (kind === 'message') return undefined;
    const named = [...others].filter((answer) => (answer.name || '') === (name || ''));
    const found = named.find((answer) => answer.label === label) ?? (name ? named[0] : undefined);
    if (found) others.delete(found);
    return found;
  });
  return { own, others: [...others] };
}
