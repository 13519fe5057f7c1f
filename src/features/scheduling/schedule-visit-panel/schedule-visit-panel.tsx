import { createRef, type ReactNode } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { InstanceOf } from '#/framework/component/types';
import { ButtonBar, type ButtonBarButton, type ButtonBarPress } from '#/ui/toolkit/buttons/button-bar/button-bar';
import { PanelBase, type PanelContentArgs } from '#/ui/toolkit/layout/panel-base/panel-base';
import { isNearEnd } from '#/ui/toolkit/lists/near-end';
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

      private getViewButtons(): ViewButton[] {
        return [
          { view: 'list', icon: 'list', caption: this.langTerm('show_list'), group: 'calview', testID: 'listView' },
        ];
      }

      onSwitchButton({ button }: ButtonBarPress<ViewButton>): void {
        this.setState({ view: button.view });
      }

      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void {
        if (isNearEnd(nativeEvent)) this.runHandler(() => this.list.current?._onDataSourceLoad());
      }

      private renderList(): ReactNode {
        return (
          <ScrollView
            style={this.style('list')}
            contentContainerStyle={this.style('listContent')}
            keyboardShouldPersistTaps="handled"
            scrollEventThrottle={100}
            onScroll={this.onScroll}
          >
            <Scheduler style={this.style('scheduler')} />
            <ScheduleListPanel ref={this.list} />
          </ScrollView>
        );
      }

      override renderContent(_args: PanelContentArgs): ReactNode {
        return this.renderList();
      }
    },
  PanelBase,
);
