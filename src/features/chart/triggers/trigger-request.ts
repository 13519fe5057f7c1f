import { toFormData } from '#/core/utils/form-data';
import { get, isFilled, isRecord, type PlainRecord } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import type { NamedValue } from '#/core/utils/url';
import { toNumber } from '#/core/utils/values';
import { readDataEntries, type TriggerDefinition } from './trigger-data';

const FORM = 'application/x-www-form-urlencoded';
const JSON_TYPE = 'application/json';
const QUESTION_LISTS = new Set(['phh_questions', 'visit_request_questions', 'visit_chart_questions']);

function answerToText(item: unknown): string {
  const answer = [get(item, 'response'), get(item, 'value')].find(isFilled);
  return `${get(item, 'label', '')}:${[answer].flat().map(toText).join(',')}`;
}

/** Texts and lists only, and each answer in one line. */
function toLegacyPairs(trigger: TriggerDefinition, data: PlainRecord): NamedValue[] {
  const entries = readDataEntries(trigger);
  return Object.entries(data).flatMap(([name, value]): NamedValue[] => {
    if (typeof value === 'string') return [{ name, value }];
    if (!Array.isArray(value)) return [];
    if (!isRecord(value[0])) return [{ name, value: value.join(', ') }];

    const key = entries.find(({ foreign_key }) => foreign_key === name)?.key ?? '';
    if (QUESTION_LISTS.has(key)) return value.map((item) => ({ name: `${name}[]`, value: answerToText(item) }));
    return value.flatMap((item, index) =>
      Object.entries(Object(item)).map(([member, own]) => ({ name: `${name}[${index}][${member}]`, value: own })),
    );
  });
}

/**
 * Each receiver reads one of three forms, which the trigger's `version` names: 0, and whatever isn't listed here, gives
 * the oldest; 1 a pair for each value, named by its path as `history[0][label]`; 2 the data as they are.
 */
function writeVersion(version: number, trigger: TriggerDefinition, data: PlainRecord): object {
  if (version === 2) return data;
  return version === 1 ? toFormData(data) : toLegacyPairs(trigger, data);
}

/** The request that the definition describes. A given version wins over the definition's. */
export function buildTriggerRequest(trigger: TriggerDefinition, data: PlainRecord, givenVersion?: number) {
  const { method = '', url = '', content_type } = trigger;
  const version = givenVersion ?? toNumber(trigger.version);
  const type = content_type || (version === 0 ? FORM : JSON_TYPE);

  function getBody(): object {
    if (type === FORM) return writeVersion(version === 0 ? 0 : 1, trigger, data);
    // Who asks for JSON without naming a version wants the data as they are.
    const isPlain = type !== JSON_TYPE || version === 0 || (!content_type && version < 0);
    return isPlain ? data : writeVersion(version, trigger, data);
  }
  return { method, url, data: getBody(), headers: { 'Content-Type': type } };
}
