/** One check of a validator specification such as "required(message:City required),zipCode". */
export interface SpecificationEntry {
  name: string;
  args: Record<string, string>;
}

const ENTRY_PATTERN = /^\s*(\w+)\s*(?:\(((?:\\[\s\S]|[^\\)])*)\)\s*)?(?:,|$)/;
const ARGUMENT_PATTERN = /(?:\\[\s\S]|[^\\,])+/g;

/** Makes any text safe as an argument's value. Every builder of a specification passes what it inserts through here. */
export function escapeValidatorValue(text: string): string {
  return text.replace(/[\\,:)]/g, '\\$&');
}

function unescapeValue(text: string): string {
  return text.replace(/\\([\\,:()])/g, '$1');
}

function parseArguments(text: string, specification: string): Record<string, string> {
  const pairs = (text.match(ARGUMENT_PATTERN) ?? []).map((argument) => {
    const [, key, value = ''] = /^\s*(\w+):([\s\S]*)$/.exec(argument) ?? [];
    if (!key) throw new Error(`Malformed argument "${argument}" in the validators "${specification}"`);
    return [key, unescapeValue(value)] as const;
  });
  return Object.fromEntries(pairs);
}

/** Throws for a text outside the format: a check that was skipped in silence would let bad input through. */
export function parseSpecification(specification: string): SpecificationEntry[] {
  const entries: SpecificationEntry[] = [];
  let rest = specification.trim();
  while (rest) {
    const [whole = '', name, args = ''] = ENTRY_PATTERN.exec(rest) ?? [];
    if (!name) throw new Error(`Malformed validators "${specification}"`);
    entries.push({ name, args: parseArguments(args, specification) });
    rest = rest.slice(whole.length);
  }
  return entries;
}
