import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { getLocalZoneAbbreviation } from '#/core/dates/time-zones';
import { SelectBoxField, type SelectBoxFieldProps } from '#/ui/fields/select-box/select-box-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { chosenButtonState } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { schedulingTimeFieldStyles } from './scheduling-time-styles';

/** An instant, or a time of today as text. Only an instant can tell apart the hours that a clock change repeats. */
export type TimeSlot = Dayjs | string;

export interface SchedulingTimeFieldProps extends SelectBoxFieldProps<Dayjs | null> {
  timeSlots?: readonly TimeSlot[];
  selectedTimeSlots?: readonly TimeSlot[];
  /** Of the slots' texts and of what is shown. */
  format: string;
  /** `selected`: the slot was among `selectedTimeSlots`. */
  onSelectTime?: (time: Dayjs, selected: boolean) => unknown;
}

/** Shows a time of day, and unfolds the free times below it when pressed. */
export const SchedulingTimeField = componentFactory(
  'SchedulingTimeField',
  ({ Parent }) =>
    class SchedulingTimeField extends Parent {
      declare readonly props: SchedulingTimeFieldProps;
      static defaultProps = { format: 'h:mma', canClear: false } satisfies Partial<SchedulingTimeFieldProps>;
      override styleSheet = schedulingTimeFieldStyles;

      /** Only its page knows which times are still free. */
      override isRemembered(): boolean {
        return false;
      }

      /** "9:30 AM" reads as "9:30am" does. */
      private toTime(slot: TimeSlot): Dayjs {
        if (typeof slot !== 'string') return slot;
        const squeeze = (text: string) => text.replace(/\s/g, '');
        return dayjs(squeeze(slot).toLowerCase(), squeeze(this.props.format).replace('A', 'a'));
      }

      override getShownText(): string {
        const value = this.value<TimeSlot>();
        return value ? this.toTime(value).format(this.props.format) : '';
      }

      onSelectTime(time: Dayjs, selected: boolean): unknown {
        this.value(time, { userInitiated: true });
        this.togglePopup(false);
        return this.callProvidedCallback('onSelectTime', time, selected);
      }

      renderTimeSlotButton(slot: TimeSlot): ReactNode {
        const { selectedTimeSlots = [], format } = this.props;
        const time = this.toTime(slot);
        const selected = selectedTimeSlots.some((other) => this.toTime(other).isSame(time));
        return (
          <Button
            key={time.valueOf()}
            eventID="timeSlot"
            testID={`timeSlot${typeof slot === 'string' ? slot : slot.format('h:mm A')}`}
            caption={`${time.format(format)} ${getLocalZoneAbbreviation(time)}`}
            theme={selected ? 'default' : 'white'}
            {...chosenButtonState(selected)}
            onPress={() => this.onSelectTime(time, selected)}
          />
        );
      }

      override renderPopup(): ReactNode {
        if (!this.getState('popupVisible') || this.isLocked()) return null;
        return <View style={this.style('timeSlots')}>{this.props.timeSlots?.map(this.renderTimeSlotButton)}</View>;
      }
    },
  SelectBoxField,
);
