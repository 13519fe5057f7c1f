import type { StoreState } from '../template';

type Widened<Value> = Value extends boolean
  ? boolean
  : Value extends string
    ? string
    : Value extends number
      ? number
      : Value;

/** Reads a setting by name. The server doesn't type its settings: the result has the default's type, or one named. */
export interface ValueSelector<Usual, Owners extends unknown[]> {
  <Value = Usual>(state: StoreState, name: string, defaultValue?: undefined, ...owners: Owners): Value | undefined;
  <Value = Usual>(state: StoreState, name: string, defaultValue: null, ...owners: Owners): Value | null;
  <Value>(state: StoreState, name: string, defaultValue: Value, ...owners: Owners): Widened<Value>;
}

/** Makes a selector that gives what `read` finds, else the caller's default. */
export function valueSelector<Usual, Owners extends unknown[]>(
  read: (state: StoreState, name: string, ...owners: Owners) => unknown,
): ValueSelector<Usual, Owners> {
  const select = (state: StoreState, name: string, defaultValue: unknown, ...owners: Owners) =>
    (name ? read(state, name, ...owners) : undefined) ?? defaultValue;
  return select as ValueSelector<Usual, Owners>;
}
