import { View } from 'react-native';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { AvailabilityCalendar } from '#/features/scheduling/calendars/availability-calendar/availability-calendar';
import { EventCalendar } from '#/features/scheduling/calendars/event-calendar/event-calendar';
import { Scheduler } from '#/features/scheduling/scheduler/scheduler';

const CALENDAR_FRAME = { height: 600 };

export const renderAvailabilityCalendarDemo: DemoRenderer = () => (
  <View style={CALENDAR_FRAME}>
    <AvailabilityCalendar />
  </View>
);

export const renderEventCalendarDemo: DemoRenderer = () => (
  <View style={CALENDAR_FRAME}>
    <EventCalendar />
  </View>
);

export const renderSchedulerDemo: DemoRenderer = (page) => (
  <Stack>
    <Scheduler
      style={page.style('onWhite')}
      onChange={({ values }) => console.log('SCHEDULER CHANGE!', values.date?.format(), values.time?.format())}
    />
  </Stack>
);
