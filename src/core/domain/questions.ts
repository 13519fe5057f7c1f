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

type AskedQuestion = Pick<QuestionRecord, 'kind' | 'name' | 'label'>;

interface PairedAnswers {
  /** By the questions' places. */
  own: (AnswerRecord | undefined)[];
  /** To questions that are not among the given ones. */
  others: AnswerRecord[];
}

/**
 * Finds each question's own answer. Practices use a name twice, as for "If yes, please explain", or leave it out: then
 * the label decides. A label may have been worded anew since, so what is left goes by name and order.
 */
export function pairAnswers(questions: readonly AskedQuestion[], answers: IntakeAnswers | null): PairedAnswers {
  const all = Array.isArray(answers) ? answers : [answers?.reason, answers?.description];
  const others = new Set(all.flat().filter(isFilled));
  const take = ({ kind, name }: AskedQuestion, isOwn: (answer: AnswerRecord) => boolean) => {
    if (kind === 'message') return undefined;
    const found = [...others].find((answer) => (answer.name || '') === (name || '') && isOwn(answer));
    if (found) others.delete(found);
    return found;
  };
  const labelled = questions.map((question) => take(question, ({ label }) => label === question.label));
  const own = questions.map(
    (question, index) => labelled[index] ?? (question.name ? take(question, () => true) : undefined),
  );
  return { own, others: [...others] };
}
