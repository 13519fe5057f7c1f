/** A template node that holds a value of its own and computes the next one from an action's payload. */
export class Leaf<Value, Payload> {
  constructor(
    /** Gives a new value each time: records aren't frozen, so a shared one could carry data past a sign-out. */
    readonly initial: () => Value,
    readonly reduce: (current: Value, payload: Payload, remove: boolean) => Value,
  ) {}
}

/** A node under another name in the action names, or under none. */
export class Alias<Name extends string | null, Node> {
  constructor(
    readonly alias: Name,
    readonly node: Node,
  ) {}
}

export function createReducer<Value, Payload>(
  reduce: (current: Value, payload: Payload, remove: boolean) => Value,
  initial: () => Value,
): Leaf<Value, Payload> {
  return new Leaf(initial, reduce);
}

export function _actionNameAlias<const Name extends string | null, Node>(alias: Name, node: Node): Alias<Name, Node> {
  return new Alias(alias, node);
}

/** A leaf that takes the payload as its value; no payload brings back the initial one. */
export function plain<Value>(initial: () => Value): Leaf<Value, Value | null | undefined> {
  return new Leaf<Value, Value | null | undefined>(initial, (_current, payload) => payload ?? initial());
}

/** A plain leaf that starts as null. */
export function nullable<Value>(): Leaf<Value | null, Value | null | undefined> {
  return plain<Value | null>(() => null);
}
