import type { IntentParams } from '#/core/records/ui';

const NAMES = new Set(['areaMode', 'areaSubMode', 'visitHistory']);

/** The intent parameters that become a page's properties. Anybody can write a link, so a page must expect each of these. */
export function toLinkProps(params: IntentParams): IntentParams {
  return Object.fromEntries(Object.entries(params).filter(([name]) => NAMES.has(name)));
}
