/** JSON text of any value; a reference back to an enclosing value is written "[Circular]". */
export function safeJSONStringify(value: unknown, indent?: number): string {
  const ancestors: unknown[] = [];
  function replace(this: unknown, _key: string, member: unknown): unknown {
    if (typeof member === 'bigint') return String(member);
    if (typeof member !== 'object' || member === null) return member;
    ancestors.length = ancestors.indexOf(this) + 1;
    if (ancestors.includes(member)) return '[Circular]';
    ancestors.push(member);
    return member;
  }
  return JSON.stringify(value, replace, indent) ?? 'null';
}

/** The value of a JSON text; nothing for a missing or malformed one. */
export function safeJSONParse(text: string | null | undefined): unknown {
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}
