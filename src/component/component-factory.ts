import { createComponentFactory, createMixinFactory } from '#/framework/component/factories';
import { ComponentBase } from './component-base';

/** Makes a component from a name, a definer, and a parent or `{ parent, mixins }`. See docs/components.md. */
export const componentFactory = createComponentFactory(ComponentBase);

/** Makes a mixin from a name, a definer, and optionally a mixin to build on. */
export const mixinFactory = createMixinFactory<typeof ComponentBase>();

/** As `mixinFactory`, for a mixin that calls members of `Host`. It can only be mixed into a parent that has them. */
export function mixinFactoryFor<Host>() {
  return createMixinFactory<typeof ComponentBase, Host>();
}
