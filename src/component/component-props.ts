import type { ReactNode } from 'react';
import type { StyleValue } from '#/framework/theme/style';
import type { LayoutContextSpec } from './layout-context';

/** From each waiting key (`awaitingData`, …) to whether it is raised. */
export type AwaitingStates = Record<string, boolean>;

/** What every component takes. A component's own properties extend this. */
export interface BaseProps {
  /** Makes the component findable with `getComponentReferenceByID`. */
  id?: string;
  style?: StyleValue;
  testID?: string;
  layoutContext?: LayoutContextSpec;
  /** Keeps the component drawing while pages slide. */
  noNavigatorStateFreezes?: boolean;
  onAwaitingStateChange?: (previous: AwaitingStates, current: AwaitingStates, name: string) => void;
}

/** For all but the few components whose children are not views, which extend `BaseProps`. */
export interface ComponentProps extends BaseProps {
  children?: ReactNode;
}
