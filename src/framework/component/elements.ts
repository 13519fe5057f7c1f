import { cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react';
import { getElementProps } from './props';

export type ElementProps = Record<string, unknown>;

export interface ElementVisitor<Props = ElementProps> {
  /** Extra properties for an element, merged over its own. */
  getElementProps?: (child: ReactElement, props: Props, index: number, depth: number) => object | null | undefined;
  /** A replacement for any child, texts included; nothing keeps the child. */
  cloneElement?: (child: ReactNode, props: Props | undefined, index: number, depth: number) => ReactNode;
}

/**
 * Copies children with changed properties or replaced. Lists keep their shape and keys, and whatever is
 * unchanged stays the same object, so that React keeps the state of what is already mounted.
 */
export function cloneComponents<Props = ElementProps>(
  children: ReactNode,
  visitor: ElementVisitor<Props>,
  recursive = false,
): ReactNode {
  const visit = (child: ReactNode, index: number, depth: number): ReactNode => {
    if (Array.isArray(child)) {
      const visited = child.map((item, position) => visit(item, position, depth));
      return visited.every((item, position) => item === child[position]) ? child : visited;
    }
    if (!isValidElement<{ children?: ReactNode }>(child)) {
      return visitor.cloneElement?.(child, undefined, index, depth) ?? child;
    }
    const extra = visitor.getElementProps?.(child, getElementProps<Props>(child), index, depth);
    let copy = extra ? cloneElement(child, extra) : child;
    const inner = copy.props.children;
    if (recursive && typeof inner === 'object' && inner !== null) {
      const visited = visit(inner, 0, depth + 1);
      // Spread, as written children are; as one list React would ask each for a key.
      if (visited !== inner) copy = cloneElement(copy, undefined, ...(Array.isArray(visited) ? visited : [visited]));
    }
    return visitor.cloneElement?.(copy, getElementProps<Props>(copy), index, depth) ?? copy;
  };
  return visit(children, 0, 0);
}
