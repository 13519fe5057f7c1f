import type { Component } from './component';
import type { Callback, ComponentClass, Values } from './types';

/** What the framework needs to know of a component class, gathered once along its chain. */
export interface ClassFacts {
  defaultProps: Values | undefined;
  resolvableProps: string[];
  watchedProps: string[];
  watchedState: string[];
}

export const PROP_HOOK = 'onPropUpdated_';
export const STATE_HOOK = 'onStateUpdated_';

/** Hooks are only ever called on their component, so binding them would be wasted work. */
const UNBOUND = new Set([
  'constructor',
  'construct',
  'resolveProps',
  'formatPropValue',
  'resolveState',
  '_resolveState',
  '_connect',
  'provideContext',
  'componentMounting',
  'componentMounted',
  'componentUpdated',
  'componentUnmounting',
  'onPropsUpdated',
  'storeWillUpdateState',
  'shouldClearInternalPropsCache',
  'areUpdatesFrozen',
  'render',
]);

const known = new WeakMap<object, ClassFacts>();
const NO_FACTS: ClassFacts = { defaultProps: undefined, resolvableProps: [], watchedProps: [], watchedState: [] };

/** The first call for a class also makes its methods, and its ancestors', bind themselves. */
export function getClassFacts(Class: ComponentClass): ClassFacts {
  if (!Class.prototype) return NO_FACTS;
  let facts = known.get(Class);
  if (!facts) {
    const members = Object.getOwnPropertyNames(Class.prototype);
    facts = extendFacts(getClassFacts(Object.getPrototypeOf(Class)), Class, members);
    for (const name of members) if (!UNBOUND.has(name)) bindLazily(Class.prototype, name);
    known.set(Class, facts);
  }
  return facts;
}

function extendFacts(inherited: ClassFacts, Class: ComponentClass, members: string[]): ClassFacts {
  const own = (name: string) => Object.getOwnPropertyDescriptor(Class, name)?.value;
  const watched = (prefix: string) =>
    members.filter((name) => name.startsWith(prefix)).map((name) => name.slice(prefix.length));
  const union = (first: string[], second: string[]) =>
    second.length > 0 ? [...new Set([...first, ...second])] : first;
  return {
    defaultProps: own('defaultProps') ? { ...inherited.defaultProps, ...own('defaultProps') } : inherited.defaultProps,
    resolvableProps: union(inherited.resolvableProps, own('resolvableProps') ?? []),
    watchedProps: union(inherited.watchedProps, watched(PROP_HOOK)),
    watchedState: union(inherited.watchedState, watched(STATE_HOOK)),
  };
}

/** Binding hundreds of inherited methods in the constructor would triple the time to mount. */
function bindLazily(prototype: object, name: string) {
  const method: Callback = Object.getOwnPropertyDescriptor(prototype, name)?.value;
  if (typeof method !== 'function') return;
  Object.defineProperty(prototype, name, {
    configurable: true,
    get(this: Component) {
      // Kept by method, not by name, so that `super.name` reaches the parent's.
      const boundMethods = this._runtime?.boundMethods;
      if (!boundMethods) return method;
      let bound = boundMethods.get(method);
      if (!bound) {
        bound = method.bind(this);
        boundMethods.set(method, bound);
      }
      return bound;
    },
    set(this: Component, replacement: unknown) {
      Object.defineProperty(this, name, { value: replacement, configurable: true, writable: true });
    },
  });
}
