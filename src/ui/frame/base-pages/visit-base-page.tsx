import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { StyleValue } from '#/framework/theme/style';
import { BasePage } from './base-page';
import { basePageStyles } from './base-page-styles';

const visitBasePageStyles = ombrixStyleFactory(
  () => ({
    pageStyle: { alignItems: 'stretch', justifyContent: 'flex-start' },
  }),
  basePageStyles,
);

/** The base of the pages of a running visit. */
export const VisitBasePage = componentFactory(
  'VisitBasePage',
  ({ Parent }) =>
    class VisitBasePage extends Parent {
      static override pagePrefix = 'Visit';
      override styleSheet = visitBasePageStyles;

      override getMainContextStyle(): StyleValue {
        return this.style('pageStyle');
      }
    },
  BasePage,
);
