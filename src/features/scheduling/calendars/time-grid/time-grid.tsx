import { createRef, type ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { getMinuteOfDay, MINUTES_PER_DAY, placeInGrid } from '../clock-grid';
import { CAPTION_RISE, timeGridStyles } from './time-grid-styles';

const CLOCK_TICK_MS = 60_000;

export interface TimeGridProps extends ComponentProps {
  /** 7 for a week, 1 for a day. */
  columns: number;
  rowMinutes: number;
  /** With its line. */
  rowHeight: number;
  /** Beside the line at the top of a row. */
  getCaption: (minute: number) => string | null;
  /** Where the line for the present time runs; none unless the grid shows today. */
  todayColumn?: number;
  /** Reads the clock that the hours are on; the device's unless given. */
  getNow: () => Dayjs;
}

/**
 * The hours of a day or a week, which scroll. Its children are placed by `placeInGrid`. They are as high as they last, so
 * no text in them grows with the phone's font size.
 */
export const TimeGrid = componentFactory(
  'TimeGrid',
  ({ Parent }) =>
    class TimeGrid extends Parent {
      declare readonly props: TimeGridProps;
      static defaultProps = { getNow: () => dayjs() } satisfies Partial<TimeGridProps>;
      override styleSheet = timeGridStyles;
      private readonly scroller = createRef<ScrollView>();

      override componentMounted(): void {
        super.componentMounted();
        this.followClock();
      }

      private followClock(): void {
        this.delay(() => {
          this.forceUpdate();
          this.followClock();
        }, CLOCK_TICK_MS);
      }

      private getPixelsPerMinute(): number {
        return this.props.rowHeight / this.props.rowMinutes;
      }

      scrollToMinute(minute: number): void {
        const y = Math.max(minute * this.getPixelsPerMinute() - CAPTION_RISE, 0);
        this.scroller.current?.scrollTo({ y, animated: true });
      }

      private renderNow(): ReactNode {
        const { columns, todayColumn, getNow } = this.props;
        if (todayColumn === undefined) return null;
        const place = { column: todayColumn, columns, begin: getMinuteOfDay(getNow()), length: 0 };
        const scale = { pixelsPerMinute: this.getPixelsPerMinute(), leastHeight: 2 };
        return <View testID="currentTime" style={[placeInGrid(place, scale), this.style('now')]} />;
      }

      override render(children?: ReactNode): ReactNode {
        const { columns, rowMinutes, rowHeight, getCaption } = this.props;
        const rows = Array.from({ length: Math.ceil(MINUTES_PER_DAY / rowMinutes) }, (_, row) => row);
        return (
          // A stop for the Tab key, since the grid may hold nothing else to scroll it by.
          <ScrollView
            ref={this.scroller}
            tabIndex={0}
            style={this.style('scroller')}
            nestedScrollEnabled
            testID="timeGrid"
          >
            <View style={this.style('content')}>
              <View style={this.style('times')}>
                {rows.map((row) => {
                  const caption = row > 0 && getCaption(row * rowMinutes);
                  return caption ? (
                    <AdvancedText
                      key={row}
                      allowFontScaling={false}
                      style={this.style('time', 'timeText', { top: row * rowHeight })}
                    >
                      {caption}
                    </AdvancedText>
                  ) : null;
                })}
              </View>
              <View style={this.style('grid')}>
                {rows.map((row) => (
                  <View key={row} style={this.style('row', { height: rowHeight })} />
                ))}
                {Array.from({ length: columns }, (_, column) => (
                  <View key={column} style={this.style('column', { left: `${(100 * column) / columns}%` })} />
                ))}
                {this.getChildren(children)}
                {this.renderNow()}
              </View>
            </View>
          </ScrollView>
        );
      }
    },
);
