import type { Branding } from '#/core/theme/theme-properties';
import { safeJSONParse } from '#/core/utils/json';
import { isRecord } from '#/core/utils/records';

/** The build's branding record, from its JSON text. An unreadable one counts as empty. */
export function parseBrandingRecord(text: string | undefined): Branding {
  const record = safeJSONParse(text);
  if (!isRecord(record)) return {};
  return record.version || record.VERSION
    ? { ...record, SILHOUETTE_LOGO: record.LOGO || record.logo }
    : { ...record, silhouetteLogo: record.logo };
}
