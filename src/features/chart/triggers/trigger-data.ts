/*
 * Gathers the values that a trigger definition asks for into one record, under the receiver's
 * names. Each requested key is first translated from its older name, then looked up in a key map,
 * whose sources name paths into the context and may shape what is found there. A key that the map
 * doesn't know is read as a path of its own, from a copy of the context without its secrets. The
 * forms in the map have to cope with undefined, since a path that leads nowhere gives just that.
 */
import { calculateAge } from '#/core/domain/age';
import type { AddressRecord } from '#/core/records/address';
import type { HealthDocument } from '#/core/records/health-record';
import type { PracticeRecord } from '#/core/records/practice';
import type { PrescriptionRecord } from '#/core/records/prescription';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { listOf } from '#/core/utils/lists';
import { get, isFilled, isRecord, isSafeKey, type PlainRecord, set } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import { selectFirst, toNumber } from '#/core/utils/values';
import { readEntries, readResponses } from '../chart-document';
import { getAttachmentLink } from './attachment-link';

export interface TriggerDataEntry {
  /** A data key, an older name of one, or a dotted path into the context. */
  key: string;
  /** What the receiver calls the value; a dotted name nests it. */
  foreign_key: string;
}

/** An entry of the practice preference `triggers`. */
export interface TriggerDefinition {
  name: string;
  label?: string;
  /** Where it is offered; "activevisit:chart" in the chart. */
  kind?: string;
  url?: string;
  method?: string;
  content_type?: string | null;
  /** In which form the receiver reads the data; see trigger-request. */
  version?: number | string | null;
  /**
   * Comes from a stored preference, so it may hold nulls or incomplete entries; `readDataEntries`
   * drops them.
   */
  data?: (TriggerDataEntry | null)[] | null;
}

/**
 * The member names are the first steps of the paths in the key map and in practices' definitions.
 * Renaming one makes those paths find nothing, without a type error.
 */
export interface TriggerContext {
  config: { zemloxEndpoint: string };
  currentUser: UserRecord;
  patient: UserRecord;
  patientAddress?: AddressRecord;
  patientPHI: HealthDocument;
  practice: PracticeRecord;
  prescriptions: readonly PrescriptionRecord[];
  trigger: TriggerDefinition;
  visit: VisitRecord;
  visitPHI: HealthDocument;
}

interface DataSource {
  /** Into the context. */
  paths: readonly string[];
  /** Without it, the first path's value is sent as it is stored. */
  form?(...values: unknown[]): unknown;
}

export type TriggerKeyMap = Readonly<Record<string, DataSource>>;

const stored = (path: string): DataSource => ({ paths: [path] });
/**
 * The values reach `selectFirst` in the order of the paths, so the preferred path comes first: the
 * cell phone before the home phone.
 */
const firstOf = (...paths: string[]): DataSource => ({ paths, form: selectFirst });
const formed = (path: string, form: (value: unknown) => unknown): DataSource => ({ paths: [path], form });

/**
 * Makes a list of anything: null and undefined give an empty one, a single value a list of one,
 * and an array keeps its filled elements.
 */
const elementsOf = (value: unknown): unknown[] => (value == null ? [] : [value].flat()).filter(isFilled);
/**
 * Joins the lists, drops repeated entries and then the answer "none". From `['none', 'pollen']`
 * and `['pollen', '', 'penicillin']` it makes `['pollen', 'penicillin']`; a lone "none" leaves an
 * empty list.
 */
const withoutNone = (...lists: unknown[]) =>
  [...new Set(lists.flatMap(elementsOf))].filter((entry) => entry !== 'none');

/** Intake answers lie a level deeper than the reason's. */
const unwrap = (response: unknown): unknown => (isRecord(response) ? response.response : response);
/**
 * Also takes undefined, which gives an answer with neither label nor response;
 * `visit_request_questions` relies on that to hold the reason's place.
 */
const toAnswer = (entry: unknown) => ({ label: get(entry, 'label'), response: unwrap(get(entry, 'response')) });

/**
 * A note typed by hand gives one pair of label and value. A note made from a template gives a pair
 * for each of its answers instead of its text, and only the signature carries its time.
 */
function describeChart(chart: unknown): PlainRecord[] {
  return readEntries({ chart }).flatMap((entry): PlainRecord[] => {
    if (!entry.generated_from_dynamic_template_id) return [{ label: entry.label, value: entry.value }];
    return readResponses(entry).map(({ name, label, response, timestamp }) => ({
      label,
      value: response,
      ...(name === 'esignature' && { timestamp }),
    }));
  });
}

function linkAttachments(endpoint: unknown, user: unknown, visit: unknown, attachments: unknown): string {
  const access_key = get(user, 'vault_access_key', '');
  const vault_secret_key = get(user, 'vault_secret_key', '');
  const vault_id = get(visit, 'vault_id', '');
  // Without an endpoint or either key no link can be signed, so the value is an empty text instead
  // of a failure.
  if (!endpoint || !access_key || !vault_secret_key) return '';
  return elementsOf(attachments)
    .map((file) =>
      getAttachmentLink(toText(endpoint), {
        access_key,
        vault_secret_key,
        vault_id,
        blob_id: get(file, 'blob_id', ''),
      }),
    )
    .join(',');
}

/** Without an amount in the currency's smallest unit, what the visit was charged counts. */
function formatCopay(amount: unknown, charged: unknown): string {
  // A `fractional` of 1250 with 100 subunits gives 12.50. Without a filled amount the charge's
  // `price` is taken, then its `amount`: a price of 40 gives "40.00", and no charge at all "0.00".
  const price = isFilled(amount)
    ? Number(get(amount, 'fractional', 0)) / Number(get(amount, 'currency.subunit_to_unit', 1))
    : toNumber(get(charged, 'price') ?? get(charged, 'amount'));
  return price.toFixed(2);
}

/**
 * Names are compared exactly, and whatever isn't listed is sent. A new internal field of a
 * prescription has to be added here to be held back.
 */
const INTERNAL_PRESCRIPTION_FIELDS = new Set([
  'free_text_type',
  'rx_cui',
  'dispense_unit_id',
  'lexi_synonym_type_id',
  'lexi_drug_syn_id',
  'from_api',
  'pharmacy_id',
  'is_dme',
  'visit_id',
  'id',
  'dosespot_prescription_id',
]);

const describePrescription = (prescription: unknown) =>
  Object.fromEntries(Object.entries(Object(prescription)).filter(([name]) => !INTERNAL_PRESCRIPTION_FIELDS.has(name)));

const NUMBER_WORDS = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten'];

/**
 * Makes one key for each number word, while the index passed on counts from zero:
 * `visit_chart_note_one` reads `visitPHI.chart.0.value` and `visit_chart_note_five` reads
 * `visitPHI.chart.4.value`. There are words for ten at most.
 */
function numbered(name: string, count: number, toSource: (index: number) => DataSource): TriggerKeyMap {
  return Object.fromEntries(
    NUMBER_WORDS.slice(0, count).map((word, index) => [`${name}_${word}`, toSource(index)] as const),
  );
}

/**
 * The keys are what practices write in their definitions, so a renamed key needs its old name in
 * `ALIASES`. The values reach `form` in the order of `paths`.
 */
export const TRIGGER_KEY_MAP: TriggerKeyMap = {
  patient_id: stored('patient.id'),
  patient_first_name: stored('patient.first_name'),
  patient_last_name: stored('patient.last_name'),
  patient_full_name: stored('patient.full_name'),
  patient_email: stored('patient.email'),
  patient_dob: stored('patient.dob'),
  patient_age: formed('patient.dob', (dob) => calculateAge(dob as UserRecord['dob'])),
  patient_phone: firstOf('patient.phone_cell', 'patient.phone_home'),
  patient_phone_home: stored('patient.phone_home'),
  patient_phone_cell: stored('patient.phone_cell'),
  patient_gender: stored('patient.gender'),
  patient_address: formed('patientAddress', (address) =>
    [get<string>(address, 'line1'), get<string>(address, 'line2')].filter(isFilled).join('\r\n'),
  ),
  patient_city: stored('patientAddress.city'),
  patient_state: stored('patientAddress.state'),
  patient_zip: stored('patientAddress.zip'),
  current_user_default_user_provider_uid: stored('currentUser.user_providers.0.uid'),
  current_user_first_name: stored('currentUser.first_name'),
  current_user_last_name: stored('currentUser.last_name'),
  current_user_full_name: stored('currentUser.full_name'),
  phh_allergies: {
    paths: ['patientPHI.phh.allergies_general', 'patientPHI.phh.allergies_medications'],
    form: withoutNone,
  },
  phh_conditions: formed('patientPHI.phh.conditions', withoutNone),
  phh_medications: formed('patientPHI.phh.medications', withoutNone),
  phh_procedures: formed('patientPHI.phh.procedures', withoutNone),
  phh_family_history: formed('patientPHI.phh.family_history', withoutNone),
  phh_questions: formed('patientPHI.phh.questions', (questions) =>
    elementsOf(questions).map((question) => ({ label: get(question, 'label'), response: get(question, 'value') })),
  ),
  physician_id: formed('visit.preferred_physician_id', toText),
  insurance_provider: firstOf('patientPHI.insurance.trading_partner_name', 'patientPHI.insurance.provider'),
  insurance_policy_holder: firstOf('patientPHI.insurance.patient', 'patientPHI.insurance.policy_holder'),
  insurance_policy_holder_name: stored('patientPHI.insurance.policy_holder_name'),
  insurance_policy_number: firstOf('patientPHI.insurance.identification_number', 'patientPHI.insurance.policy_number'),
  insurance_group_number: stored('patientPHI.insurance.group_number'),
  insurance_group_name: stored('patientPHI.insurance.group_name'),
  visit_id: formed('visit.id', toText),
  obfuscated_id: stored('visit.obfuscated_id'),
  visit_request_questions: {
    paths: ['visitPHI.reason', 'visitPHI.description'],
    // The reason comes first even where there is none.
    form: (reason, description) => [toAnswer(elementsOf(reason)[0]), ...elementsOf(description).map(toAnswer)],
  },
  visit_chart_questions: formed('visitPHI.chart', describeChart),
  ...numbered('visit_chart_note', 5, (index) => stored(`visitPHI.chart.${index}.value`)),
  ...numbered('visit_intake_description', 10, (index) => formed(`visitPHI.description.${index}.response`, unwrap)),
  visit_attachments: {
    paths: ['config.zemloxEndpoint', 'currentUser', 'visit', 'visit.attachments'],
    form: linkAttachments,
  },
  visit_submitted_at: stored('visit.submitted_at'),
  visit_started_at: stored('visit.started_at'),
  visit_completed_at: firstOf('visit.visit_completed_at', 'visit.completed_at'),
  visit_paid: formed('visit.state', (state) => state === 'paid'),
  visit_copay: { paths: ['visit.copayAmount', 'visit.copay'], form: formatCopay },
  prescriptions: formed('prescriptions', (prescriptions) => elementsOf(prescriptions).map(describePrescription)),
};

/** What older definitions call some data keys. */
const ALIASES = new Map([
  ['patient.phone', 'patient_phone'],
  ['patient.address', 'patient_address'],
  ['patient.address.city', 'patient_city'],
  ['patient.address.state', 'patient_state'],
  ['patient.address.zip', 'patient_zip'],
  ['visitPHI.chart', 'visit_chart_questions'],
  ['visit.attachments', 'visit_attachments'],
  ['visit.copay', 'visit_copay'],
]);

/** A definition names any path, and its receiver is no part of our service. */
const SECRET_NAME = /token|secret|password|keys?$|notification_channel$/i;

/** Unlike `get` it tells a stored null, which is sent, from a missing value, which is not. */
function readPath(source: unknown, path: string): unknown {
  return path.split('.').reduce((holder: unknown, name) => {
    // Only own members count, so a path can't reach inherited ones such as `toString`. Indexes are
    // own members of an array, which lets `visitPHI.description.0.response` work. Once a step
    // fails, the remaining ones stay undefined.
    const isMember = typeof holder === 'object' && holder !== null && isSafeKey(name) && Object.hasOwn(holder, name);
    return isMember ? Reflect.get(holder, name) : undefined;
  }, source);
}

function withoutSecrets(value: unknown): unknown {
  // A held back element becomes undefined but keeps its place, so an index in a path still points
  // to the same element as in the stored list.
  if (Array.isArray(value)) return value.map(withoutSecrets);
  if (!isRecord(value)) return value;
  // A preference is a record of its own, with its name inside.
  if ('owner_type' in value && SECRET_NAME.test(String(value.name))) return undefined;
  // Tests the names at each level and builds new records, leaving the context untouched.
  // `vault_secret_key` is dropped wherever it lies, while `first_name` stays.
  const open = Object.entries(value).filter(([name]) => !SECRET_NAME.test(name));
  return Object.fromEntries(open.map(([name, member]) => [name, withoutSecrets(member)]));
}

function readValue(key: string, keyMap: TriggerKeyMap, context: TriggerContext): unknown {
  const dataKey = ALIASES.get(key) ?? key;
  // Looks at own keys only; otherwise a key such as "toString" would find the function that every
  // object inherits and take it for a source.
  const source = Object.hasOwn(keyMap, dataKey) ? keyMap[dataKey] : undefined;
  if (source) {
    // Mapped sources read the full context, because the attachment links need the user's vault
    // keys for signing. A new source must therefore not hand out a record that contains secrets.
    const values = source.paths.map((path) => readPath(context, path));
    return source.form ? source.form(...values) : values[0];
  }
  // Uses the key as it was written, not its alias. The secrets are removed before the path is
  // followed, so a path straight to one finds nothing, just as a path to its parent comes without
  // it.
  return readPath(withoutSecrets(context), key);
}

/**
 * Also used when the request is written, to find the data key behind a receiver's name; both sides
 * thus see the same entries.
 */
export const readDataEntries = ({ data }: TriggerDefinition): TriggerDataEntry[] =>
  listOf(data).filter(
    (entry): entry is TriggerDataEntry => typeof entry?.key === 'string' && typeof entry.foreign_key === 'string',
  );

/** The values that the definition asks for, under the names that it gives them. */
export function collectTriggerData(context: TriggerContext, keyMap = TRIGGER_KEY_MAP): PlainRecord {
  const data: PlainRecord = {};
  for (const { key, foreign_key } of readDataEntries(context.trigger)) {
    // Entries are set in the order of the definition, so where two share a name the later one is
    // written last.
    set(data, foreign_key, readValue(key, keyMap, context));
  }
  return data;
}
