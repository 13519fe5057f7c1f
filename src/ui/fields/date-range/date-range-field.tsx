import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { DEFAULT_DATE_FORMAT, getDateWithFormat } from '#/core/dates/dates';
import type { Dayjs } from '#/core/dates/dayjs';
import { MonthlyCalendar } from '#/ui/fields/calendars/monthly-calendar/monthly-calendar';
import { SelectBoxField, type SelectBoxFieldProps } from '#/ui/fields/select-box/select-box-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { dateRangeFieldStyles } from './date-range-styles';
import {
  applyPreset,
  CUSTOM_RANGE,
  type DateRangeValue,
  FUTURE_PRESETS,
  PAST_PRESETS,
  type RangePreset,
  writeRange,
} from './date-ranges';

export interface DateRangeFieldProps extends SelectBoxFieldProps<DateRangeValue | null> {
  /** False offers the days to come in place of those gone by. */
  allowPastDate: boolean;
  /** The caption of the preset to begin with. */
  range: string;
}

const TYPING_PAUSE_MS = 1000;

/** Some days, from a preset, by two taps on a calendar or typed. Its choices unfold below it. */
export const DateRangeField = componentFactory(
  'DateRangeField',
  ({ Parent }) =>
    class DateRangeField extends Parent {
      declare readonly props: DateRangeFieldProps;
      static defaultProps = {
        allowPastDate: true,
        range: 'Last 7 Days',
        canClear: false,
      } satisfies Partial<DateRangeFieldProps>;
      override styleSheet = dateRangeFieldStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ range: string | undefined; selectedDate: Dayjs | undefined }>({
            range: undefined,
            selectedDate: undefined,
          }),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        const preset = this.getPresets().find(({ caption }) => caption === this.props.range);
        if (preset) this.setRangeOption(preset, false);
      }

      getPresets(): readonly RangePreset[] {
        return this.props.allowPastDate ? PAST_PRESETS : FUTURE_PRESETS;
      }

      setRangeOption(preset: RangePreset, userInitiated: boolean): void {
        const value = applyPreset(preset);
        this.value(value, { userInitiated: userInitiated && value !== null });
        this.setState({ range: preset.caption, selectedDate: undefined });
        if (userInitiated && value) this.togglePopup(false);
      }

      /** The first tap begins a range, the second ends it. */
      onSelectDate(day: Dayjs): void {
        const first = this.getState('selectedDate');
        if (!first) {
          this.value({ startDate: day, endDate: null });
          this.setState({ range: CUSTOM_RANGE, selectedDate: day });
          return;
        }
        const [startDate, endDate] = day.isAfter(first) ? [first, day] : [day, first];
        this.value({ startDate, endDate }, { userInitiated: true });
        this.setState({ range: CUSTOM_RANGE, selectedDate: undefined });
        this.togglePopup(false);
      }

      onTextChange(text: string | null): void {
        this.delay(() => this.readTypedRange(text ?? ''), TYPING_PAUSE_MS, 'typing');
      }

      private readTypedRange(text: string): void {
        const [start = '', end = start] = text.split('-');
        const [startDate, endDate] = [
          getDateWithFormat(start, DEFAULT_DATE_FORMAT),
          getDateWithFormat(end, DEFAULT_DATE_FORMAT),
        ];
        if (!startDate.isValid() || !endDate.isValid()) return;
        this.value({ startDate, endDate }, { userInitiated: true });
        this.togglePopup(false);
      }

      override getShownText(): string {
        const range = this.value<DateRangeValue | null>();
        return range ? writeRange(range, DEFAULT_DATE_FORMAT) : '';
      }

      override renderSelectBoxTextField(extra?: TextFieldProps): ReactNode {
        return super.renderSelectBoxTextField({ readOnly: false, onChange: this.onTextChange, ...extra });
      }

      private renderPreset(preset: RangePreset): ReactNode {
        const { caption, testID } = preset;
        const isSelected = caption === this.getState('range');
        return (
          <Touchable
            key={testID}
            role="button"
            testID={testID}
            style={this.style('preset')}
            onPress={() => this.setRangeOption(preset, true)}
          >
            <AdvancedText style={this.style('rowCaption', isSelected && 'presetSelected')}>{caption}</AdvancedText>
          </Touchable>
        );
      }

      override renderPopup(): ReactNode {
        if (!this.getState('popupVisible') || this.isLocked()) return null;
        const { allowPastDate } = this.props;
        const { startDate, endDate } = this.value<DateRangeValue | null>() ?? {};
        return (
          <View style={this.style('choices')}>
            {this.getPresets().map(this.renderPreset)}
            <MonthlyCalendar
              range={startDate ? { startDate, endDate: endDate ?? startDate } : {}}
              allowPastDate={allowPastDate}
              allowFutureDate={!allowPastDate}
              onSelectDate={this.onSelectDate}
            />
          </View>
        );
      }
    },
  SelectBoxField,
);
