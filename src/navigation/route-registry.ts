import type { FlowName, PageName } from '#/component/route-names';
import type { RouteEntry } from './route-entry';

/** By the page's name. */
export type RouteRegistry = { [Flow in FlowName]?: Record<string, RouteEntry> };

/** Filled as the page modules load, and in that order. */
const routes: RouteRegistry = Object.create(null);

let registerDeferred: (() => void) | undefined;

/** Puts off registering further routes until one is missed or all are asked for. */
export function deferRoutes(register: () => void): void {
  registerDeferred = register;
}

export function getRoutes(): RouteRegistry {
  const register = registerDeferred;
  registerDeferred = undefined;
  register?.();
  return routes;
}

export function getRoutesOfFlow(flow: FlowName): RouteEntry[] {
  return Object.values(getRoutes()[flow] ?? {});
}

/** The entry of the page, or without a page the flow's first. */
export function findRoute(flow: FlowName, page?: PageName): RouteEntry | undefined {
  return findIn(routes, flow, page) ?? findIn(getRoutes(), flow, page);
}

function findIn(registry: RouteRegistry, flow: FlowName, page?: PageName): RouteEntry | undefined {
  return Object.values(registry[flow] ?? {}).find((entry) => (page ? entry.page === page : entry.firstInFlow));
}

/** Replaces an earlier entry of the same flow and page, as a hot reload needs. */
export function registerRoute(entry: Omit<RouteEntry, 'id'>): void {
  const { flow, page } = entry;
  const first = findIn(routes, flow);
  if (entry.firstInFlow && first && first.page !== page) {
    throw new Error(
      `Navigation object for page ${page} specifies it is the first in flow (${flow}), but ${first.page} already claims firstInFlow`,
    );
  }
  (routes[flow] ??= {})[page] = { ...entry, id: `Page/${flow}/${page}` };
}
