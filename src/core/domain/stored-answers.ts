import { DEFAULT_DATE_FORMAT, getDateWithFormat } from '#/core/dates/dates';
import { dayjs } from '#/core/dates/dayjs';
import type { QuestionRecord } from '#/core/records/question';

// Answers to a practice's questions are stored as people read them, so a date is stored as a text in the question's format.

type AskedQuestion = Pick<QuestionRecord, 'kind' | 'format' | 'value'>;

const DATE_AND_TIME_FORMAT = 'MM/DD/YYYY hh:mma';
const INSTANT = /^\d{4}-\d\d-\d\dT[\d:.]+Z$/;
/** From the midnight of nearly every time zone, this leads to the same day in UTC. */
const HOURS_INTO_DAY = 13;

const isDate = ({ kind }: AskedQuestion) => String(kind).toLowerCase() === 'date';

/** A value that reads as no date stays as it is. */
function rewriteDate(value: unknown, from: string, to: string): unknown {
  const date = typeof value === 'string' || dayjs.isDayjs(value) ? getDateWithFormat(value, from) : undefined;
  return date?.isValid() ? date.format(to) : value;
}

/** What a field gives, as it is stored. */
export function toStoredAnswer(question: AskedQuestion, entered: unknown): unknown {
  if (isDate(question)) return rewriteDate(entered, DEFAULT_DATE_FORMAT, question.format || DEFAULT_DATE_FORMAT);
  return dayjs.isDayjs(entered) ? entered.format(DATE_AND_TIME_FORMAT) : entered;
}

/** The stored answer as people read it. A date may have been stored as the instant of its midnight at the patient's. */
export function readStoredAnswer(question: AskedQuestion): unknown {
  const { value, format } = question;
  if (!isDate(question) || typeof value !== 'string' || !INSTANT.test(value)) return value;
  return dayjs
    .utc(value)
    .add(HOURS_INTO_DAY, 'hour')
    .format(format || DEFAULT_DATE_FORMAT);
}

/** The stored answer as its field takes it: the reverse of `toStoredAnswer`. */
export function toFieldValue(question: AskedQuestion): unknown {
  const answer = readStoredAnswer(question);
  return isDate(question) ? rewriteDate(answer, question.format || DEFAULT_DATE_FORMAT, DEFAULT_DATE_FORMAT) : answer;
}
