import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { VisitInfoFragment } from '#/ui/visits/visit-info-fragment/visit-info-fragment';

/** The content of the session's visit, under a title. */
export const VisitDetailsPanel = componentFactory(
  'VisitDetailsPanel',
  ({ Parent }) =>
    class VisitDetailsPanel extends Parent {
      static defaultProps: Partial<PanelProps> = { title: { term: 'visit_details' } };

      override render(): ReactNode {
        return super.render(<VisitInfoFragment />);
      }
    },
  PanelBase,
);
