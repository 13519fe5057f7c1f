export type Primitive = string | number | boolean;

export function isPrimitive(value: unknown): value is Primitive {
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';
}

const DECIMAL_PATTERN = /^[+-]?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?$/i;

/** The finite number that the whole value reads as, else the default (0 unless given): "1,200" is not 1. */
export function toNumber(value: unknown): number;
export function toNumber<D>(value: unknown, defaultValue: D): number | D;
export function toNumber(value: unknown, ...defaults: unknown[]): unknown {
  const number = typeof value === 'string' && DECIMAL_PATTERN.test(value.trim()) ? Number(value) : value;
  if (Number.isFinite(number)) return number;
  return defaults.length > 0 ? defaults[0] : 0;
}

/** "true" and "false" as booleans, and a number where it is written back as the same text: 00123 stays a text. */
export function castValueToPrimitive(text: string): Primitive {
  if (text === 'true' || text === 'false') return text === 'true';
  const number = Number(text);
  return Number.isFinite(number) && String(number) === text ? number : text;
}

/** Reads a yes or no from an answer that may have been stored as text. */
export function guessBooleanFromString(value: unknown): boolean {
  return typeof value === 'string' ? /^(true|t|yes|y|on|1)$/i.test(value.trim()) : Boolean(value);
}

/** The first value that is not missing. */
export function selectFirst<T>(...values: (T | null | undefined)[]): T | undefined {
  return values.find((value): value is T => value != null);
}

/** Throws an error that names the function and the first argument that is missing. */
export function checkRequiredArguments<Args extends object, Name extends keyof Args & string>(
  functionName: string,
  names: readonly Name[],
  args: Args | null | undefined,
): asserts args is Args & { [Key in Name]-?: NonNullable<Args[Key]> } {
  const missing = names.find((name) => args?.[name] == null);
  if (missing) throw new Error(`${functionName}: argument "${missing}" is required`);
}
