import type { ReactNode } from 'react';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AvailabilityPanel } from '../availability-panel/availability-panel';
import { forStaffWithCalendars } from '../staff-with-calendars';

/** When a provider is on call or can be booked. */
export const AvailabilityPage = pageFactory(
  'AvailabilityPage',
  {
    navigation: {
      providerHome: {
        area: 'availability',
        title: { term: 'availability' },
        openTo: 'staff',
        sideMenuItem: forStaffWithCalendars({ order: 16, icon: 'calendar-with-numbers' }),
      },
    },
  },
  ({ Parent }) =>
    class AvailabilityPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <AvailabilityPanel />
          </ContainerView>,
        );
      }
    },
);
