import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { SchedulerFragment } from '../scheduler-fragment/scheduler-fragment';
import { scheduleVisitSidebarPanelStyles } from './schedule-visit-sidebar-panel-styles';

/** The session's appointment, in the visit side bar. */
export const ScheduleVisitSidebarPanel = componentFactory(
  'ScheduleVisitSidebarPanel',
  ({ Parent }) =>
    class ScheduleVisitSidebarPanel extends Parent {
      override styleSheet = scheduleVisitSidebarPanelStyles;

      override render(): ReactNode {
        return super.render(
          <ScrollView keyboardShouldPersistTaps="handled">
            <SchedulerFragment />
          </ScrollView>,
        );
      }
    },
  PanelBase,
);
