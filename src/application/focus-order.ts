import type { FocusableComponent } from '#/component/focusable';
import { get } from '#/core/utils/records';

const tabIndexOf = (component: object) => Number(get(component, 'props.data-tabindex')) || 0;

/** By tab index, then in the order of their making. */
function compareForFocus(a: FocusableComponent, b: FocusableComponent): number {
  return tabIndexOf(a) - tabIndexOf(b) || (a.getComponentID() < b.getComponentID() ? -1 : 1);
}

/** The candidate after or before the current one, round and round. */
export function findNextInFocusOrder(
  candidates: readonly FocusableComponent[],
  current: unknown,
  reverse: boolean,
): FocusableComponent | undefined {
  const ordered = [...candidates].sort(compareForFocus);
  if (reverse) ordered.reverse();
  return ordered[(ordered.findIndex((candidate) => candidate === current) + 1) % ordered.length];
}
