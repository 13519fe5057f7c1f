/** The value of a JavaScript expression, which may use every global name, `app` and `global` among them. */
export function evaluate(expression: string): unknown {
  // The line breaks let the expression end in a comment.
  // oxlint-disable-next-line typescript/no-implied-eval -- it is what the remote console is for
  const run = new Function('global', 'app', `return (\n${expression}\n);`);
  return Reflect.apply(run, globalThis, [globalThis, Reflect.get(globalThis, 'app')]);
}
