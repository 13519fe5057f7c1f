import type { Component } from './component';
import type { Values } from './types';

type Hook = (component: Component) => unknown;

const living = new Set<Component>();
/** Several may bear one id for a moment, as when a page replaces itself; the newest counts. */
const bearers = new Map<string, Component[]>();
const waitingHooks = new Map<string, Set<Hook>>();
let focussed: Component | undefined;
let lastSerial = 0;

/** Unique in this run. Ids with one prefix sort as text in the order of their making. */
export function generateUniqueComponentID(prefix = 'Component'): string {
  lastSerial += 1;
  return `${prefix}/${String(lastSerial).padStart(12, '0')}`;
}

export function register(component: Component) {
  living.add(component);
}

export function unregister(component: Component) {
  living.delete(component);
  if (focussed === component) focussed = undefined;
}

export function claimID(id: string, component: Component) {
  bearers.set(id, [...(bearers.get(id) ?? []), component]);
  const hooks = waitingHooks.get(id);
  waitingHooks.delete(id);
  for (const hook of hooks ?? []) hook(component);
}

export function releaseID(id: string, component: Component) {
  const others = bearers.get(id)?.filter((bearer) => bearer !== component) ?? [];
  if (others.length > 0) bearers.set(id, others);
  else bearers.delete(id);
}

export function findByID(id: string): Component | undefined {
  return bearers.get(id)?.at(-1);
}

/** Runs the hook once, when a component takes the id. Returns the way to withdraw it. */
export function awaitID(id: string, hook: Hook): () => void {
  const hooks = waitingHooks.get(id) ?? new Set();
  waitingHooks.set(id, hooks.add(hook));
  return () => {
    hooks.delete(hook);
    if (hooks.size === 0 && waitingHooks.get(id) === hooks) waitingHooks.delete(id);
  };
}

export function getFocussed(): Component | undefined {
  return focussed;
}

export function setFocussed(component: Component | undefined) {
  focussed = component;
}

/** The mounted components, or those of the list, whose method of that name gives the expected answer. */
export function findAllComponentReferences<T extends object = Component>(
  methodName: string,
  expected: unknown,
  components?: readonly T[],
): T[] {
  const candidates: readonly Values[] = components ?? [...living];
  return candidates.filter(
    (component) => typeof component[methodName] === 'function' && component[methodName]() === expected,
  ) as T[];
}

/** For leak checks: 0 once everything is unmounted. */
export function countRegistryEntries(): number {
  return living.size + bearers.size + waitingHooks.size;
}
