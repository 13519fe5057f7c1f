import { createRef, type ReactNode } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { IconName } from '#/core/icons/icon-map';
import type { VisitRecord } from '#/core/records/visit';
import type { InstanceOf } from '#/framework/component/types';
import { ButtonBar, type ButtonBarButton, type ButtonBarPress } from '#/ui/toolkit/buttons/button-bar/button-bar';
import { PanelBase, type PanelContentArgs } from '#/ui/toolkit/layout/panel-base/panel-base';
import { isNearEnd } from '#/ui/toolkit/lists/near-end';
import { VisitOpening } from '#/ui/visits/visit-opening';
import { EventCalendar } from '../calendars/event-calendar/event-calendar';
import { ScheduleListPanel } from '../schedule-list-panel/schedule-list-panel';
import { Scheduler } from '../scheduler/scheduler';
import { scheduleVisitPanelStyles } from './schedule-visit-panel-styles';

type View = 'list' | 'calendar';

interface ViewButton extends ButtonBarButton {
  view: View;
}

/** Books appointments, and shows them as a list or on a calendar. */
export const ScheduleVisitPanel = componentFactory(
  'ScheduleVisitPanel',
  ({ Parent }) =>
    class ScheduleVisitPanel extends Parent {
      override styleSheet = scheduleVisitPanelStyles;
      private readonly list = createRef<InstanceOf<typeof ScheduleListPanel>>();

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ view: View }>({ view: 'list' }) };
      }

      private getViewButtons(shown: View): ViewButton[] {
        const button = (view: View, icon: IconName, caption: string): ViewButton => ({
          view,
          icon,
          caption,
          group: 'calview',
          toggled: view === shown,
          testID: `${view}View`,
        });
        return [
          button('list', 'list', this.langTerm('show_list')),
          button('calendar', 'calendar-without-numbers', this.langTerm('show_events')),
        ];
      }

      async onSwitchButton({ button }: ButtonBarPress<ViewButton>): Promise<void> {
        if (button.view === this.getState('view')) return;
        this.setState({ view: button.view });
        await this.resetVisit();
      }

      onSelectVisit(visit: VisitRecord): void {
        const info = { visitID: visit.id, patientID: visit.patient_id };
        this.openVisit(visit, () => this.toggleSideBar(true, undefined, info));
      }

      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void {
        if (isNearEnd(nativeEvent)) this.runHandler(() => this.list.current?._onDataSourceLoad());
      }

      /** Out of sight the form keeps what is chosen. */
      private renderList(isShown: boolean): ReactNode {
        return (
          <ScrollView
            style={this.style('list', !isShown && 'hidden')}
            contentContainerStyle={this.style('listContent')}
            keyboardShouldPersistTaps="handled"
            scrollEventThrottle={100}
            onScroll={this.onScroll}
          >
            <Scheduler />
            {isShown && <ScheduleListPanel ref={this.list} />}
          </ScrollView>
        );
      }

      override renderContent(_args: PanelContentArgs): ReactNode {
        const { view, isOpening } = this.getState();
        return (
          <>
            <ButtonBar
              buttons={this.memoizeWithCacheID('views', (shown) => this.getViewButtons(shown), [view])}
              style={this.style('views')}
              onButtonPress={this.onSwitchButton}
            />
            {this.renderList(view === 'list')}
            {view === 'calendar' && <EventCalendar onSelectEvent={this.onSelectVisit} />}
            {isOpening && this.renderLoadingSpinner()}
          </>
        );
      }
    },
  { parent: PanelBase, mixins: [VisitOpening] },
);
