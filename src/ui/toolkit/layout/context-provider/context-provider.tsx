import type { ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';

export interface ContextProviderProps extends ComponentProps, Omit<ViewProps, keyof ComponentProps> {
  context: ComponentContext | (() => ComponentContext);
}

/** A view whose descendants find further entries in their `context`. Equal entries don't draw them again. */
export const ContextProvider = componentFactory(
  'ContextProvider',
  ({ Parent }) =>
    class ContextProvider extends Parent {
      declare readonly props: ContextProviderProps;

      override provideContext(): ComponentContext {
        const { context } = this.props;
        return typeof context === 'function' ? context() : context;
      }

      override render(children?: ReactNode): ReactNode {
        const { context: _context, ...viewProps } = this.props;
        return <View {...viewProps}>{this.getChildren(children)}</View>;
      }
    },
);
