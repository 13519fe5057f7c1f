/*
 * Picks the entries that a typed filter asks for: commas part the alternatives, and colons part a
 * name from the tests on props that must all hold.
 */
import { get } from '#/core/utils/records';

export interface FilterableEntry {
  typeName: string;
  props: object;
}

function matches({ typeName, props }: FilterableEntry, term: string): boolean {
  // ":multiline" gives an empty name, which every type name includes, and one test.
  const [name = '', ...tests] = term.split(/\s*:\s*/);
  const passes = (test: string) => (test.startsWith('!') ? !get(props, test.slice(1)) : Boolean(get(props, test)));
  return typeName.toLowerCase().includes(name) && tests.every(passes);
}

/** The entries that a filter such as "date,checkbox:error:!disabled" lets through, each with a key of its own. */
export function selectEntries<Entry extends FilterableEntry>(entries: readonly Entry[], filter = '') {
  const terms = filter
    .toLowerCase()
    .split(/\s*,\s*/)
    .filter(Boolean);
  // Counts only entries let through: 'Disabled Field' is TextField-3-default unfiltered, but
  // TextField-default under "text:disabled".
  const counts = new Map<string, number>();
  return entries
    .filter((entry) => terms.length === 0 || terms.some((term) => matches(entry, term)))
    .map((entry) => {
      const count = (counts.get(entry.typeName) ?? 0) + 1;
      counts.set(entry.typeName, count);
      return { entry, demoKey: `${entry.typeName}${count > 1 ? `-${count}` : ''}-default` };
    });
}
