import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { VisitAttendeesFragment } from '#/ui/visits/visit-attendees-fragment/visit-attendees-fragment';

/** Who was let into a past visit, and when. */
export const VisitAttendeesHistoryPanel = componentFactory(
  'VisitAttendeesHistoryPanel',
  ({ Parent }) =>
    class VisitAttendeesHistoryPanel extends Parent {
      override render(): ReactNode {
        return super.render(<VisitAttendeesFragment />);
      }
    },
  PanelBase,
);
