import { Fragment, isValidElement, type ReactElement, type ReactNode } from 'react';
import { toNumber } from '#/core/utils/values';
import { getElementProps } from '#/framework/component/props';
import type { FormCellProps } from '#/ui/fields/field/field-props';

export interface FormCell {
  key: string;
  child: ReactElement;
  props: FormCellProps;
  /** In percent of the form; 0 for a hidden child. */
  width: number;
  endsRow: boolean;
  inLastRow: boolean;
}

export interface GridOptions {
  columns?: number;
  /** Without it a phone shows one column, as it always does in large letters. */
  forceMobileColumns?: boolean;
}

/** Empty children keep their place in the paths, so a field keeps its text when a neighbour comes or goes. */
function listElements(node: ReactNode, path: string): { child: ReactElement; path: string }[] {
  if (Array.isArray(node)) {
    return node.flatMap((item, index) => listElements(item, `${path}.${(isValidElement(item) && item.key) || index}`));
  }
  if (!isValidElement<{ children?: ReactNode }>(node)) return [];
  return node.type === Fragment ? listElements(node.props.children, path) : [{ child: node, path }];
}

export function layOutCells(children: ReactNode, options: GridOptions): FormCell[] {
  const columns = (options.forceMobileColumns && options.columns) || 1;
  const keys = new Set<string>();
  let total = 0;

  const placed = listElements(children, '').map(({ child, path }) => {
    const props = getElementProps<FormCellProps>(child);
    const wanted = options.forceMobileColumns ? Math.min(toNumber(props.colSpan, 1), columns) : 1;
    const span = props.hidden ? 0 : wanted;
    const key = props.field && !keys.has(props.field) ? props.field : path;
    keys.add(key);
    total += span;
    return { key, child, props, width: (100 / columns) * span, end: total };
  });

  const rows = Math.ceil(total / columns);
  return placed.map(({ end, ...cell }) => ({
    ...cell,
    endsRow: Math.ceil(end) % columns === 0,
    inLastRow: Math.ceil(end / columns) === rows,
  }));
}
