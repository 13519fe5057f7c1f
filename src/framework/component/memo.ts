interface Branch {
  /** Held weakly, so that a result goes when its argument does. */
  byObject?: WeakMap<object, Branch>;
  byValue?: Map<unknown, Branch>;
  result?: { value: unknown };
}

function descend(branch: Branch, key: unknown): Branch {
  const isObject = (typeof key === 'object' && key !== null) || typeof key === 'function';
  const children: Pick<Map<any, Branch>, 'get'> & { set(key: any, value: Branch): unknown } = isObject
    ? (branch.byObject ??= new WeakMap())
    : (branch.byValue ??= new Map());
  const child = children.get(key) ?? {};
  children.set(key, child);
  return child;
}

/** The remembered results of one component. */
export class Memo {
  private readonly root: Branch = {};
  private readonly latest = new Map<string, { args: readonly unknown[]; value: unknown }>();

  /** One result for each list of keys. */
  byKeys<Result>(keys: unknown[], compute: () => Result): Result {
    const leaf = keys.reduce<Branch>(descend, this.root);
    leaf.result ??= { value: compute() };
    return leaf.result.value as Result;
  }

  /** One result for each id, made again when the arguments change. */
  byID<Result>(id: string, args: readonly unknown[], compute: () => Result): Result {
    const last = this.latest.get(id);
    if (last?.args.length === args.length && args.every((arg, index) => Object.is(arg, last.args[index]))) {
      return last.value as Result;
    }
    const value = compute();
    this.latest.set(id, { args, value });
    return value;
  }

  forget(id: string) {
    this.latest.delete(id);
  }
}
