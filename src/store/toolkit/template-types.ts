import type { Alias, Leaf } from './nodes';

export type Method = 'reset' | 'set' | 'update';

/** Plain data, so that it can be recorded and replayed. */
export type Action = { type: string; payload?: unknown; remove?: boolean };

/** The state that a template describes. */
export type StateOf<Node> =
  Node extends Alias<infer _Name, infer Inner>
    ? StateOf<Inner>
    : Node extends Leaf<infer Value, infer _Payload>
      ? Value
      : { [Key in keyof Node]: StateOf<Node[Key]> };

/** What a node's set and update take: a leaf's payload, or any part of a branch. */
export type PatchOf<Node> =
  Node extends Alias<infer _Name, infer Inner>
    ? PatchOf<Inner>
    : Node extends Leaf<infer _Value, infer Payload>
      ? Payload
      : { [Key in keyof Node]?: PatchOf<Node[Key]> | null };

type Creators<Node, Name extends string> = { [N in `reset${Name}`]: () => Action } & {
  [N in `${'set' | 'update'}${Name}`]: (payload: PatchOf<Node>, remove?: boolean) => Action;
};

/** One function type per node, so that inferring their common parameter intersects all creators. */
type NodeCreators<Node, Name extends string, Prefix extends string> =
  | ((creators: Creators<Node, Name>) => void)
  | (Node extends Leaf<infer _Value, infer _Payload> ? never : ChildCreators<Node, Prefix>);

type NamedCreators<Node, Key extends string, Prefix extends string> =
  Node extends Alias<infer Name, infer Inner>
    ? Name extends string
      ? NamedCreators<Inner, Name, Prefix>
      : NodeCreators<Inner, `${Prefix}${Capitalize<Key>}`, Prefix>
    : NodeCreators<Node, `${Prefix}${Capitalize<Key>}`, `${Prefix}${Capitalize<Key>}`>;

type ChildCreators<Branch, Prefix extends string> = {
  [Key in keyof Branch & string]: NamedCreators<Branch[Key], Key, Prefix>;
}[keyof Branch & string];

/** The action creators that a template yields, by name. */
export type ActionsOf<Template> = [ChildCreators<Template, ''>] extends [(creators: infer All) => void]
  ? { [Name in keyof All]: All[Name] }
  : never;
