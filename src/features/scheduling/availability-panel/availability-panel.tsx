import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { AvailabilityCalendar } from '../calendars/availability-calendar/availability-calendar';
import { availabilityPanelStyles } from './availability-panel-styles';

/** The hours of the provider. Whoever shows it gives it a bounded height, in which it scrolls. */
export const AvailabilityPanel = componentFactory(
  'AvailabilityPanel',
  ({ Parent }) =>
    class AvailabilityPanel extends Parent {
      override styleSheet = availabilityPanelStyles;

      override render(): ReactNode {
        return super.render(<AvailabilityCalendar />);
      }
    },
  PanelBase,
);
