import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { ChartQuestion, ChartTemplate } from '#/core/records/practice';
import type { AnswerRecord } from '#/core/records/question';
import { listOf } from '#/core/utils/lists';
import { get, isRecord } from '#/core/utils/records';
import { toText } from '#/core/utils/text';

// What the chart keeps in the visit's health document: the complaint in `reason`, the notes in `chart`, and what was
// added after the chart was closed in `notes`. Anybody may have written these, so nothing about them is certain.

/** One answer of a form template. */
export interface TemplateResponse {
  label?: string;
  name?: string;
  response?: unknown;
  /** When it was signed. */
  timestamp?: string;
}

/** The note on one chart question, which it is found by: the entry's label is the question's. */
export interface ChartEntry {
  label: string;
  name?: string;
  template_id?: ID | null;
  links_to_patient_details?: boolean;
  value?: string | null;
  own_summary_page?: unknown;
  /** Set when the note was made with a form template, which alone changes it. */
  generated_from_dynamic_template_id?: ID | null;
  concise_template_responses?: TemplateResponse[];
}

export interface AddendumNote {
  visit_id?: ID;
  posted_at: string;
  text: string;
}

const isOf = (entry: unknown, label: string | undefined) => get(entry, 'label') === label;

export function readEntries(document: HealthDocument | undefined): ChartEntry[] {
  return listOf(document?.chart).filter(
    (entry): entry is ChartEntry => isRecord(entry) && typeof entry.label === 'string',
  );
}

export function findEntry(document: HealthDocument | undefined, label: string | undefined): ChartEntry | undefined {
  return readEntries(document).find((entry) => entry.label === label);
}

export function readResponses(entry: ChartEntry | undefined): TemplateResponse[] {
  return listOf(entry?.concise_template_responses).filter(isRecord);
}

/** The template that wrote the note, or whose text it is. */
export function getEntryTemplateID(entry: ChartEntry | undefined): ID | undefined {
  return entry?.generated_from_dynamic_template_id ?? entry?.template_id ?? undefined;
}

/** Whether the note holds at most a template's text, or a search for one. */
export function isWithoutWords(entry: ChartEntry | undefined, templateText: string): boolean {
  const text = toText(entry?.value).trim();
  return text === templateText.trim() || text === '' || text.startsWith('#');
}

/** For `updateHealthDocument`: puts the note in the place of the question's former one. Others stay as they are. */
export const withEntry =
  (entry: ChartEntry) =>
  ({ chart }: HealthDocument) => ({ chart: [...listOf(chart).filter((old) => !isOf(old, entry.label)), entry] });

export const withoutEntry =
  (label: string | undefined) =>
  ({ chart }: HealthDocument) => ({ chart: listOf(chart).filter((old) => !isOf(old, label)) });

/** Once, however often the change is tried. */
export const withAddendum =
  (note: AddendumNote) =>
  ({ notes }: HealthDocument) => {
    const isSame = (old: unknown) => get(old, 'posted_at') === note.posted_at && get(old, 'text') === note.text;
    return { notes: [...listOf(notes).filter((old) => !isSame(old)), note] };
  };

export function readAddenda(document: HealthDocument | undefined): AddendumNote[] {
  return listOf(document?.notes).filter(
    (note): note is AddendumNote => isRecord(note) && typeof note.text === 'string' && note.text !== '',
  );
}

function getReason({ reason }: HealthDocument): AnswerRecord | undefined {
  return [reason].flat().find(isRecord);
}

export function readComplaint(document: HealthDocument = {}): string {
  const response = getReason(document)?.response;
  const text = isRecord(response) ? response.response : response;
  return typeof text === 'string' ? text : '';
}

/** `question` is the intake question that the complaint answers, where it is known. */
export const withComplaint =
  (response: string, question?: AnswerRecord) =>
  (document: HealthDocument): { reason: AnswerRecord } => {
    const { name, label } = question ?? getReason(document) ?? {};
    return { reason: { ...(name && { name }), ...(label && { label }), response } };
  };

export const isFormTemplate = (template: unknown): boolean => get(template, 'kind') === 'robust';

/** A template without a text would only empty the note. */
function isUsable(template: unknown): boolean {
  const output = get(template, 'output');
  return isFormTemplate(template) || (typeof output === 'string' && output.trim() !== '');
}

/** The practice's chart questions, without what a practice can get wrong. */
export function readChartQuestions(questions: unknown): ChartQuestion[] {
  return listOf(questions).flatMap((question) => {
    if (!isRecord(question) || question.kind === 'message') return [];
    const { label } = question;
    if (typeof label !== 'string' || label === '') return [];
    return [{ ...question, label, templates: listOf(question.templates).filter(isUsable) as ChartTemplate[] }];
  });
}

export function findTemplate(question: ChartQuestion | undefined, id: ID | undefined): ChartTemplate | undefined {
  return question?.templates?.find((template) => String(template.id) === String(id));
}
