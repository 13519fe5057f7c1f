import { getClassFacts } from './class-facts';
import { Host } from './host';
import type { ComponentClass, Definer, ElementOf, Mixin, ParentOf, Values } from './types';

interface Parentage<P extends ComponentClass> {
  getComponentClass(): P;
}

export type ComponentName = string | { name: string; displayName?: string };

export interface ComponentFactory<Base extends ComponentClass> {
  <C extends ComponentClass, P extends ComponentClass = Base, const M extends readonly Mixin[] = []>(
    name: ComponentName,
    define: Definer<ParentOf<P, M>, C>,
    parentOrOptions?:
      | Parentage<P>
      | { parent?: Parentage<P>; mixins?: M & readonly Mixin<ComponentClass, InstanceType<NoInfer<P>>>[] },
  ): ElementOf<C>;
}

export interface MixinFactory<Base extends ComponentClass, Needs> {
  <C extends ComponentClass>(name: string, define: Definer<ParentOf<Offering<Base, Needs>>, C>): Mixin<C, Needs>;
  <C extends ComponentClass, B extends ComponentClass, BaseNeeds>(
    name: string,
    define: Definer<ParentOf<Offering<B, Needs>>, C>,
    base: Mixin<B, BaseNeeds>,
  ): Mixin<C, Needs & BaseNeeds>;
}

type Offering<C extends ComponentClass, Needs> = unknown extends Needs
  ? C
  : new (
      ...args: any[]
    ) => Needs & InstanceType<C>;

export function isValidComponent(value: unknown): value is ElementOf<ComponentClass> {
  return typeof value === 'function' && 'getComponentClass' in value;
}

let classesMade = 0;

/** Makes the `componentFactory` of an application, whose components stand on `Base` unless they name a parent. */
export function createComponentFactory<Base extends ComponentClass>(Base: Base): ComponentFactory<Base> {
  return (naming: ComponentName, define: Definer<any, ComponentClass>, parentOrOptions: Values = {}): any => {
    const { name, displayName = name } = typeof naming === 'string' ? { name: naming } : naming;
    const options: Values = isValidComponent(parentOrOptions) ? { parent: parentOrOptions } : parentOrOptions;
    let Parent: ComponentClass = options.parent?.getComponentClass() ?? Base;
    for (const mixin of options.mixins ?? []) Parent = mixin({ Parent, componentName: name });
    const Class = define({ Parent, componentName: name });
    getClassFacts(Class);

    // For hot reload, which swaps one function for another: the key ends the components of the former class, and the
    // name in lower case lets the reload go on to the modules that extend it.
    const key = ++classesMade;
    const element = (props: Values) => {
      if (!('ref' in props)) return <Host key={key} Class={Class} given={props} componentRef={undefined} />;
      const { ref, ...given } = props;
      return <Host key={key} Class={Class} given={given} componentRef={ref} />;
    };
    return Object.assign(element, { displayName, getComponentClass: () => Class });
  };
}

/** Makes a `mixinFactory` whose mixins see the members of `Base`, and fit only parents that also offer `Needs`. */
export function createMixinFactory<Base extends ComponentClass, Needs = unknown>(): MixinFactory<Base, Needs> {
  return (name: string, define: Definer<any, ComponentClass>, base?: Mixin<any, any>): any => {
    const mark = Symbol(name);
    const mixin: Mixin = ({ Parent, componentName }) => {
      // Applied twice in one chain, its hooks would run twice.
      if (mark in Parent) return Parent;
      const Class = define({ Parent: base ? base({ Parent, componentName }) : Parent, componentName });
      return Object.defineProperty(Class, mark, { value: true });
    };
    return Object.assign(mixin, { isMixin: true });
  };
}
