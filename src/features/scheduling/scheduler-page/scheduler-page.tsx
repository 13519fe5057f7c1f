import type { ReactNode } from 'react';
import { isProviderUser, isSchedulerUser } from '#/core/domain/roles';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { ScheduleVisitPanel } from '../schedule-visit-panel/schedule-visit-panel';

/** Where providers and schedulers book appointments and find those that are booked. */
export const SchedulerPage = pageFactory(
  'SchedulerPage',
  {
    navigation: {
      providerHome: {
        area: 'appointments',
        title: { term: 'scheduling' },
        openTo: 'staff',
        sideMenuItem: ({ state, selectors, isPatient, isFlow }) => {
          const user = selectors.getCurrentUser(state);
          const keepsCalendars = !isPatient && (isProviderUser(user) || isSchedulerUser(user));
          return keepsCalendars && !isFlow('enrollment') && { order: 15, icon: 'scheduling' };
        },
      },
    },
  },
  ({ Parent }) =>
    class SchedulerPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <ScheduleVisitPanel />
          </ContainerView>,
        );
      }
    },
);
