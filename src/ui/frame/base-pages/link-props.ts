import type { IntentParams } from '#/core/records/ui';
import { isSafeKey } from '#/core/utils/records';

const STRUCTURE = /^(children|key|ref|id|routeInfo|pageID|layoutContext|removeContexts|noNavigatorStateFreezes)$/;
const STYLE = /^style$|Style$|ContextRoot$/;
const CALLBACK = /^(on|render|get|should)[A-Z]/;

/** The intent parameters that may become a page's properties. Anybody can write a link, so it brings only data. */
export function toLinkProps(params: IntentParams): IntentParams {
  const isData = (name: string, value: unknown) =>
    isSafeKey(name) && typeof value !== 'function' && ![STRUCTURE, STYLE, CALLBACK].some((kind) => kind.test(name));
  return Object.fromEntries(Object.entries(params).filter(([name, value]) => isData(name, value)));
}
