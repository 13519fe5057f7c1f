import { isDate } from '#/core/dates/dates';
import { type DateInput, dayjs } from '#/core/dates/dayjs';
import type { ChartTemplate, TemplateQuestionConfig } from '#/core/records/practice';
import { listOf } from '#/core/utils/lists';
import { get, isRecord } from '#/core/utils/records';
import { regExpEscape, toText } from '#/core/utils/text';
import { guessBooleanFromString } from '#/core/utils/values';
import { isSupportedType } from '#/ui/fields/dynamic-field-list/question-kinds';
import type { TemplateResponse } from '../chart-document';

/** A question of a form template that a form can ask. */
export interface TemplateField {
  kind: string;
  config: TemplateQuestionConfig & { name: string };
}

interface FieldValue {
  /** The answer as the form shows it. */
  response: unknown;
  /** What the note says; nothing for a missing answer. */
  value: unknown;
}

const DATE_FORMATS: Record<string, string> = { date: 'MM/DD/YYYY', datetime: 'MM/DD/YYYY hh:mma' };

export function readTemplateFields(template: ChartTemplate | undefined): TemplateField[] {
  return listOf(template?.questions).filter(
    (question): question is TemplateField =>
      isRecord(question) &&
      question.kind !== 'message' &&
      isSupportedType(question.kind) &&
      isRecord(question.config) &&
      typeof question.config.name === 'string',
  );
}

/** The names of the form's fields. The second question of one name needs its own, or its answer would replace the first. */
export function nameAnswers(fields: readonly TemplateField[]): string[] {
  const names = fields.map(({ config }) => config.name);
  return names.map((name, index) => (names.indexOf(name) === index ? name : `${name} ${index + 1}`));
}

const yesLabel = ({ yes_label }: TemplateQuestionConfig) => yes_label || 'Yes';
const noLabel = ({ no_label }: TemplateQuestionConfig) => no_label || 'No';

/** A yes or no was stored by its label, which need not read as either. */
export function readStoredAnswer({ kind, config }: TemplateField, responses: readonly TemplateResponse[]): unknown {
  const response = responses.find(({ name }) => name === config.name)?.response;
  if (kind !== 'boolean' || response == null || response === '') return response;
  if (response === yesLabel(config)) return true;
  if (response === noLabel(config)) return false;
  if (guessBooleanFromString(response)) return true;
  // The label may have been changed since. Taken for a no, a former yes would turn into one with the next save.
  return /^(no|n|false|f|off|0)$/i.test(toText(response)) ? false : undefined;
}

function getFieldValue(
  kind: string,
  answer: unknown,
  config: TemplateQuestionConfig,
  now: DateInput = Date.now(),
): FieldValue {
  if (answer == null || answer === '') return { response: answer, value: undefined };
  if (kind === 'boolean') {
    return guessBooleanFromString(answer)
      ? { response: yesLabel(config), value: config.yes_output ?? yesLabel(config) }
      : { response: noLabel(config), value: config.no_output ?? noLabel(config) };
  }
  if (kind === 'esignature') {
    return { response: answer, value: `${toText(answer)}\n${dayjs(now).format('MM/DD/YYYY h:mm A')}` };
  }
  const written = isDate(answer) ? dayjs(answer).format(DATE_FORMATS[kind]) : answer;
  return { response: written, value: written };
}

function toNoteText(value: unknown): string {
  return isRecord(value) ? Object.values(value).filter(Boolean).map(toNoteText).join(', ') : String(value);
}

/** Puts each value in the place of its token, such as `~cough~`: the first open one, and never inside another value. */
function fillPattern(pattern: string, values: readonly (readonly [name: string, text: string])[]): string {
  if (values.length === 0) return pattern;
  const tokens = values.map(([name]) => regExpEscape(`~${name}~`)).join('|');
  const open = [...values];
  return pattern.replace(new RegExp(tokens, 'g'), (token) => {
    const place = open.findIndex(([name]) => `~${name}~` === token);
    const [value] = place < 0 ? [] : open.splice(place, 1);
    return value ? value[1] : token;
  });
}

/** The note that the answers make, and the answers as they are kept beside it. */
export function fillTemplate(
  template: ChartTemplate,
  answers: object,
  { missing, now = Date.now() }: { missing: string; now?: DateInput },
): { text: string; responses: TemplateResponse[] } {
  const texts: [name: string, text: string][] = [];
  const fields = readTemplateFields(template);
  const answerNames = nameAnswers(fields);
  const responses = fields.map(({ kind, config }, index): TemplateResponse => {
    const { response, value } = getFieldValue(kind, get(answers, answerNames[index] ?? ''), config, now);
    texts.push([config.name, value == null ? missing : toNoteText(value)]);
    const { label, name } = config;
    return { label, name, response, ...(kind === 'esignature' && { timestamp: dayjs(now).format() }) };
  });
  const pattern = template.output || responses.map(({ label, name }) => `${label ?? name}: ~${name}~`).join('\n');
  return { text: fillPattern(pattern, texts), responses };
}

/** Whether somebody of this name may sign with the typed text: letter case and extra blanks don't matter. */
export function isSignatureOf(fullName: string, typed: unknown): boolean {
  const withSingleBlanks = (text: string) => text.toLowerCase().replace(/\s+/g, ' ');
  return typeof typed === 'string' && withSingleBlanks(typed.trim()) === withSingleBlanks(fullName);
}
