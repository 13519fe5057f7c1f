/*
 * A panel whose body is the visit fragment, handed to the base class to be drawn inside the panel.
 * The fragment gets no props here, and the title is a default that a caller can replace.
 */
import type { ReactNode } from 'react';
import { PanelBase, type PanelProps } from '#/app/components/panel-base/panel-base';
import { VisitInfoFragment } from '#/app/components/visit-info-fragment/visit-info-fragment';
import { componentFactory } from '#/core/component/component-factory';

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
