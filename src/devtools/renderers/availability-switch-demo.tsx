import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { AvailabilitySwitch } from '#/ui/people/availability-switch/availability-switch';

const VARIANTS = [{ theme: 'header', showCaption: true, showAvatar: true }, { theme: 'header' }, { theme: 'dark' }];

export const renderAvailabilitySwitchDemo: DemoRenderer = (page) => (
  <Stack style={page.style('center', 'defaultPadding', { backgroundColor: page.styleProp('GREY02_COLOR') })}>
    {VARIANTS.flatMap((variant, position) =>
      [true, false].map((isOn) => (
        // The switch starts from the user's availability, whatever its `value`.
        <AvailabilitySwitch key={`${position} ${isOn}`} {...variant} ref={(toggle) => void toggle?.value(isOn)} />
      )),
    )}
  </Stack>
);
