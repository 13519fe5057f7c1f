import { settings } from '#/core/config/settings';
import type { UserRecord } from '#/core/records/user';
import type { VisitTypeRecord } from '#/core/records/visit-type';
import type { ThemeTable } from '#/core/theme/theme-properties';
import { encodeComponent } from '#/core/utils/url';
import type { Primitive } from '#/core/utils/values';

export type ValueTable = Readonly<Record<string, Primitive>>;

/** Content can put whatever it reads into a link's address, so nothing that grants access may be readable. */
const SECRET_NAME = /token|secret|passw|key(_|$)|login_?url|notification_?channel/i;
/** Anything shorter would be found in harmless texts by chance. */
const SHORTEST_SECRET = 8;

const PUBLIC_NAME = /^(PRACTICE_\w+|(TICKET|KNOWLEDGEBASE)_URL(_ENCODED)?|MASTER_CONTEXT|DEFAULT_PADDING)$/;

/** Whether the value of that name is a person's. That a field of theirs is empty tells something, too. */
export function tellsOfPerson(name: string, table: ValueTable): boolean {
  return name.startsWith('USER_') || (name in table && !PUBLIC_NAME.test(name));
}

/** The values of the `!!KEY!!` placeholders, each also as `KEY_ENCODED` for use in addresses. */
export function getTemplateData(patient?: UserRecord | null, visitType?: VisitTypeRecord | null): ValueTable {
  const values = {
    CURRENT_PATIENT_ID: patient?.id ?? 0,
    CURRENT_PATIENT_FULL_NAME: patient?.full_name || 'Patient',
    CURRENT_VISIT_TYPE_NAME: visitType?.name || 'General',
    TICKET_URL: `${settings.supportSiteURL}/?ticket=1`,
    KNOWLEDGEBASE_URL: `${settings.supportSiteURL}/`,
  };
  const encoded = Object.entries(values).map(([key, value]) => [`${key}_ENCODED`, encodeComponent(String(value))]);
  return { ...values, ...Object.fromEntries(encoded) };
}

function toScalar(value: unknown): Primitive | undefined {
  const plain: unknown = typeof value === 'object' && typeof value?.valueOf === 'function' ? value.valueOf() : value;
  if (typeof plain === 'number') return Number.isFinite(plain) ? plain : undefined;
  return typeof plain === 'string' || typeof plain === 'boolean' ? plain : undefined;
}

/** The filled scalar fields of each source under its prefix, in capitals; never a secret, nor a text that holds one. */
export function prepareDataForCompiler(...sources: { prefix: string; value?: object | null }[]): ValueTable {
  const fields = sources.flatMap(({ prefix, value }) =>
    Object.entries(value ?? {}).map(([name, field]) => ({ name: prefix + name, value: toScalar(field) })),
  );
  const secrets = fields.flatMap(({ name, value }) =>
    SECRET_NAME.test(name) && typeof value === 'string' && value.length >= SHORTEST_SECRET
      ? [value, encodeComponent(value)]
      : [],
  );

  const table: Record<string, Primitive> = {};
  for (const { name, value } of fields) {
    if (!value || SECRET_NAME.test(name) || secrets.some((secret) => String(value).includes(secret))) continue;
    table[name.toUpperCase()] = value;
  }
  return table;
}

export interface ExpressionSources {
  theme: ThemeTable;
  data?: object | null;
  user?: object | null;
  practice?: object | null;
  masterContext?: string;
}

/** The names that brace expressions know besides the theme's. */
export function getExpressionValues({ theme, data, user, practice, masterContext }: ExpressionSources): ValueTable {
  const context = String(masterContext).toUpperCase();
  return {
    ...prepareDataForCompiler(
      { prefix: '', value: data },
      { prefix: 'USER_', value: user },
      { prefix: 'PRACTICE_', value: practice },
    ),
    TICKET_URL: `${settings.supportSiteURL}/support/tickets/new`,
    KNOWLEDGEBASE_URL: `${settings.supportSiteURL}/`,
    MASTER_CONTEXT: context,
    DEFAULT_PADDING: context === 'MODAL' ? theme.DEFAULT_MODAL_PADDING : theme.DEFAULT_PADDING,
  };
}
