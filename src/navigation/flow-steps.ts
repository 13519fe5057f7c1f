import type { EntryArgs, FlowStep, RouteEntry } from './route-entry';
import { getRoutesOfFlow } from './route-registry';

/** The visible steps of a page's flow, in the order of registration. Pages with the same caption share a step. */
export async function listFlowSteps(current: RouteEntry, args: EntryArgs): Promise<FlowStep[]> {
  if (current.steps === false) return [];
  const shown = new Map<FlowStep['caption'], RouteEntry>();
  for (const entry of getRoutesOfFlow(current.flow)) {
    if (!entry.step || shown.has(entry.step.caption)) continue;
    const { caption, visible = true } = entry.step;
    if (typeof visible === 'function' ? await visible(args) : visible) shown.set(caption, entry);
  }
  const activeIndex = [...shown.keys()].findIndex((caption) => caption === current.step?.caption);
  return [...shown].map(([caption, { icon }], index) => ({
    caption,
    icon,
    number: index + 1,
    active: index === activeIndex,
    complete: index < activeIndex,
  }));
}
