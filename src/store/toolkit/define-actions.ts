import { capitalize } from '#/core/utils/text';
import { Alias, Leaf } from './nodes';
import type { Action, ActionsOf, Method, StateOf } from './template-types';

const METHODS = ['reset', 'set', 'update'] as const;

/** A template node with its aliases resolved. */
interface Node {
  key: string;
  /** What follows the method in the names of its actions. */
  name: string;
  path: string[];
  leaf?: Leaf<unknown, unknown>;
  children: Node[];
}

const member = (value: unknown, key: string): unknown =>
  typeof value === 'object' && value !== null ? Reflect.get(value, key) : undefined;

function resolveNode(template: unknown, key: string, path: string[], prefix: string): Node {
  const alias: string | null = template instanceof Alias ? template.alias : key;
  const inner: unknown = template instanceof Alias ? template.node : template;
  const name = prefix + capitalize(alias ?? key);
  if (inner instanceof Leaf) return { key, name, path, leaf: inner, children: [] };

  const children = Object.entries(inner ?? {}).map(([childKey, child]) =>
    resolveNode(child, childKey, [...path, childKey], alias === null ? prefix : name),
  );
  return { key, name, path, children };
}

function initialValue({ leaf, children }: Node): unknown {
  return leaf ? leaf.initial() : Object.fromEntries(children.map((child) => [child.key, initialValue(child)]));
}

function updatedValue({ leaf, children }: Node, current: unknown, payload: unknown, remove: boolean): unknown {
  if (leaf) return leaf.reduce(current, payload, remove);
  return Object.fromEntries(
    children.map((child) => {
      const value = member(current, child.key);
      const change = member(payload, child.key);
      return [child.key, change === undefined ? value : updatedValue(child, value, change, remove)];
    }),
  );
}

function nextValue(node: Node, method: Method, current: unknown, { payload, remove = false }: Action): unknown {
  if (method === 'reset') return initialValue(node);
  return updatedValue(node, method === 'set' ? initialValue(node) : current, payload, remove);
}

/** Copies only the branches on the path, and none when the value stays the same. */
function changeAt(tree: unknown, path: string[], depth: number, change: (current: unknown) => unknown): unknown {
  const key = path[depth];
  if (key === undefined) return change(tree);
  const current = member(tree, key);
  const next = changeAt(current, path, depth + 1, change);
  return next === current ? tree : Object.assign({}, tree, { [key]: next });
}

function leafActions(node: Node, method: Method, value: unknown): Action[] {
  if (value === undefined) return [];
  if (node.leaf) return [{ type: method + node.name, payload: value }];
  return node.children.flatMap((child) => leafActions(child, method, value === null ? null : member(value, child.key)));
}

/** Turns a template into its root reducer and its action creators: reset, set and update for every node. */
export function defineActionsAndReducers<Template extends object>(template: Template) {
  const root = resolveNode(template, '', [], '');
  const targets = new Map<string, { node: Node; method: Method }>();
  const actions: Record<string, (payload?: unknown, remove?: boolean) => Action> = {};

  function define(node: Node): void {
    for (const method of METHODS) {
      const type = method + node.name;
      if (targets.has(type)) throw new Error(`Two nodes of the template share the action ${type}`);
      targets.set(type, { node, method });
      actions[type] = (payload, remove) => (remove ? { type, payload, remove } : { type, payload });
    }
    node.children.forEach(define);
  }
  root.children.forEach(define);

  function reducer(state: unknown, action: Action): unknown {
    const tree = state ?? initialValue(root);
    const target = targets.get(action.type);
    if (!target) return tree;
    return changeAt(tree, target.node.path, 0, (current) => nextValue(target.node, target.method, current, action));
  }

  // The types of template-types.ts describe what the walk above builds; the compiler can't follow it.
  return {
    reducer: reducer as (state: StateOf<Template> | undefined, action: Action) => StateOf<Template>,
    actions: actions as ActionsOf<Template>,
    /** The actions of the leaves that the trees reach: resets, sets, then updates, each in template order. */
    actionsForTrees: (trees: Partial<Record<Method, unknown>>): Action[] =>
      METHODS.flatMap((method) => leafActions(root, method, trees[method])),
  };
}
