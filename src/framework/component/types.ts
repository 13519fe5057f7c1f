import type { ReactElement, Ref } from 'react';
import type { Component } from './component';

export type ClassOf<Instance> = new (...args: any[]) => Instance;
export type ComponentClass = ClassOf<Component>;

/** What a component's state is inferred from: the answer of its `resolveState`. */
export interface HasState<State> {
  resolveState(args: never): State;
}
export type StateOf<T extends HasState<any>> = ReturnType<T['resolveState']>;

/** The component behind an element type, as a `ref` gives it: `InstanceOf<typeof Button>`. */
export type InstanceOf<E extends { getComponentClass(): ComponentClass }> = InstanceType<
  ReturnType<E['getComponentClass']>
>;

/** The properties that a caller may give an element type: `PropsOf<typeof Button>`. */
export type PropsOf<E extends { getComponentClass(): ComponentClass }> = GivenProps<ReturnType<E['getComponentClass']>>;

/** Used in JSX, and as the parent of further components. */
export interface ElementOf<C extends ComponentClass> {
  (props: GivenProps<C> & { ref?: Ref<InstanceType<C>> }): ReactElement;
  displayName: string;
  getComponentClass(): C;
}

type RequiredKeys<T> = { [K in keyof T]-?: object extends Pick<T, K> ? never : K }[keyof T];

type DefaultedKeys<C> =
  | (C extends { defaultProps: infer Defaults } ? RequiredKeys<Defaults> : never)
  | (C extends { inherited: { defaulted: infer Keys } } ? Keys : never);

type ResolvableKeys<C> =
  | (C extends { resolvableProps: readonly (infer Keys)[] } ? (string extends Keys ? never : Keys) : never)
  | (C extends { inherited: { resolvable: infer Keys } } ? Keys : never);

type Loosened<Props, Defaulted, Resolvable> = {
  [K in keyof Props as K extends Defaulted ? never : K]: K extends Resolvable ? Props[K] | (() => Props[K]) : Props[K];
} & {
  [K in keyof Props as K extends Defaulted ? K : never]?: K extends Resolvable ? Props[K] | (() => Props[K]) : Props[K];
};

/** Outside, a property with a default may be left out and a resolvable one may be a function. */
type GivenProps<C extends ComponentClass> = [DefaultedKeys<C> | ResolvableKeys<C>] extends [never]
  ? InstanceType<C>['props']
  : Loosened<InstanceType<C>['props'], DefaultedKeys<C>, ResolvableKeys<C>>;

export interface Mixin<C extends ComponentClass = ComponentClass, Needs = never> {
  (context: { Parent: ComponentClass; componentName: string }): C;
  /** Exists only as a type: what the parent under the mixin must offer. */
  readonly needs?: (host: Needs) => void;
}

type Instances<M> = M extends readonly [Mixin<infer C>, ...infer Rest] ? InstanceType<C> & Instances<Rest> : unknown;
type States<M> = M extends readonly [Mixin<infer C>, ...infer Rest] ? StateOfClass<C> & States<Rest> : unknown;
type StateOfClass<C> = C extends ClassOf<HasState<infer State>> ? State : unknown;
type ArgsOfClass<C> = C extends ClassOf<{ resolveState(args: infer Args): unknown }> ? Args : never;
type MixinClasses<M> = M extends readonly Mixin<infer C>[] ? C : never;

// An intersection makes overloads of `resolveState`. A call takes the first of them and inference the last,
// so the joint state stands at both ends.
interface CalledState<Args, State> {
  resolveState(args: Args): State;
}
interface InferredState<Args, State> {
  resolveState(args: Args, _?: never): State;
}
type Joined<Instance, Args, State> = CalledState<Args, State> & Instance & InferredState<Args, State>;

type Mixed<P extends ComponentClass, M> = M extends readonly []
  ? InstanceType<P>
  : Joined<InstanceType<P> & Instances<M>, ArgsOfClass<P>, StateOfClass<P> & States<M>>;

/** The class that a definer extends. Defaults and resolvable names add up, so a class need not repeat its parent's. */
export type ParentOf<P extends ComponentClass, M = [], Extra = unknown> = ClassOf<Mixed<P, M> & Extra> &
  Omit<P, 'prototype' | 'defaultProps' | 'resolvableProps' | 'inherited'> & {
    /** Exists only as a type. */
    readonly inherited: {
      defaulted: DefaultedKeys<P | MixinClasses<M>>;
      resolvable: ResolvableKeys<P | MixinClasses<M>>;
    };
  };

export type Definer<Parent, C> = (context: { Parent: Parent; componentName: string }) => C;

export type Callback = (...args: any[]) => unknown;
export type CallbackName<Props> = {
  [K in keyof Props]-?: NonNullable<Props[K]> extends Callback ? K : never;
}[keyof Props];
export type CallbackOf<Props, Name extends keyof Props> = Extract<Props[Name], Callback>;

/** The method `<name>Action` of a component. */
export type Action<T, Name extends string> = Extract<T[`${Name}Action` & keyof T], Callback>;
/** `Readonly` is what lets `T` be inferred from `this` inside a class; without it the arguments go unchecked. */
export type HasAction<T, Name extends string> = Readonly<T> & Record<`${Name}Action`, Callback>;
export type ActionResult<T, Name extends string> = Promise<Awaited<ReturnType<Action<T, Name>>>>;

/** A record whose keys are only known at run time. */
export type Values = Record<string, any>;
