import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { listTimesOfDay, toInstants } from '#/core/dates/free-times';
import { getDateFormat } from '#/core/dates/written-dates';
import { isVisitScheduled, isVisitUnscheduled } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { isFilled } from '#/core/utils/records';
import type { InstanceOf } from '#/framework/component/types';
import { MonthlyCalendar } from '#/ui/fields/calendars/monthly-calendar/monthly-calendar';
import { Form } from '#/ui/fields/form/form';
import { SchedulingTimeField } from '#/ui/fields/scheduling-time/scheduling-time-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { ProviderActions } from '#/ui/people/provider-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { checkPatient } from '#/ui/visits/request-patient';
import { scheduleVisitPageStyles } from './schedule-visit-page-styles';

interface Choice {
  /** The free times; missing until they are loaded. */
  highlightedDates: Dayjs[] | undefined;
  loadFailure: string | undefined;
  /** What the person has picked; until then the visit's own time is shown, wherever it is moved to. */
  pickedDate: Dayjs | undefined;
  pickedTime: Dayjs | null | undefined;
}

const toDate = (time: string) => dayjs(time);
const asList = (date: Dayjs | null) => (date ? [date] : []);

/** A draft may still hold the time that was missed. */
const canKeepTime = (visit: VisitRecord | undefined, time: string) =>
  !isVisitUnscheduled(visit) || dayjs(time).isAfter(dayjs());

const entry = {
  area: 'requestForm',
  pageType: 'visit-details',
  next: { page: 'GeneralAllergiesQuestionPage' },
  openTo: 'enrolled',
  // Its provider's times are shown, so a choice of a visit type is not enough.
  about: 'visit',
} satisfies PageEntry;

/** Where the patient picks the day and time of a visit. */
export const ScheduleVisitPage = pageFactory(
  'ScheduleVisitPage',
  {
    styles: scheduleVisitPageStyles,
    mixins: [ProviderActions],
    navigation: {
      scheduleVisit: { ...entry, title: { term: 'schedule_a_visit' } },
      confirmVisit: { ...entry, title: { term: 'confirm_visit_title' } },
      editVisit: { ...entry, title: { term: 'update_scheduled_visit' } },
    },
  },
  ({ Parent }) =>
    class ScheduleVisitPage extends Parent {
      private readonly time = createRef<InstanceOf<typeof SchedulingTimeField>>();
      private opensTimes = false;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        const scheduledAt = state.data.session.visit.scheduledAt || visit?.scheduled_at;
        const preset = scheduledAt && canKeepTime(visit, scheduledAt) ? this.memoize(toDate, scheduledAt) : null;
        return {
          ...super.resolveState(args),
          ...this.getState<Choice>({
            highlightedDates: undefined,
            loadFailure: undefined,
            pickedDate: undefined,
            pickedTime: undefined,
          }),
          preset,
          visit,
          scheduledAt,
          provider: selectors.getCurrentVisitProvider(state),
          practiceID: selectors.getCurrentPracticeID(state),
          estimatedDuration: selectors.getEstimatedDuration(state, visit),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(this.loadFreeTimes);
      }

      /** The practice may have moved the visit, whose own time must be among those offered. */
      onStateUpdated_preset(time: Dayjs | null): void {
        const { highlightedDates } = this.getState();
        if (time && highlightedDates?.every((free) => !free.isSame(time))) this.runHandler(this.loadFreeTimes);
      }

      private getSelection(): { selectedDate: Dayjs | null; selectedTime: Dayjs | null } {
        const { pickedDate, pickedTime, preset } = this.getState();
        return { selectedDate: pickedDate ?? preset, selectedTime: pickedTime === undefined ? preset : pickedTime };
      }

      async loadFreeTimes(): Promise<void> {
        const { practiceID, provider, estimatedDuration, scheduledAt, visit } = this.getState();
        let loadFailure: string | undefined;
        this.setState({ highlightedDates: undefined, loadFailure });
        const free = await this.waitOn('data', () =>
          this.getScheduleAction(practiceID, provider, estimatedDuration),
        ).catch((error: unknown) => {
          loadFailure = this.getErrorMessage(error);
        });
        // The visit's own time is not free, but must stay selectable.
        const own = [scheduledAt, visit?.scheduled_at].filter(isFilled).filter((time) => canKeepTime(visit, time));
        this.setState({ highlightedDates: toInstants([...own, ...(free ?? [])]), loadFailure });
      }

      onSelectDate(pickedDate: Dayjs, highlighted: boolean, selected: boolean): void {
        if (!highlighted || selected) return;
        this.setState({ pickedDate, pickedTime: null });
        this.time.current?.clearValue(true);
        // On the first day's choice the field is still disabled, until it has been drawn anew.
        this.opensTimes = true;
      }

      override componentUpdated(): void {
        super.componentUpdated();
        if (this.opensTimes) this.time.current?.focus();
        this.opensTimes = false;
      }

      onSelectTime(pickedTime: Dayjs): void {
        this.setState({ pickedTime });
      }

      /** A visit that waits for confirmation goes on with the time proposed; any other has nothing to change. */
      private isUnchanged(time: Dayjs): boolean {
        const { visit, scheduledAt } = this.getState();
        if (!isVisitScheduled(visit) || this.isCurrentFlow('confirmVisit')) return false;
        return time.isSame(scheduledAt ?? null) && time.isSame(visit?.scheduled_at ?? null);
      }

      async onSaveSchedule(): Promise<unknown> {
        await this.validateFormData();
        const time = this.getSelection().selectedTime;
        if (!time) return undefined;
        if (this.isUnchanged(time) && this.canNavigateBack()) return this.navigateBack();
        await this.runDataAction('updateVisitSchedule', time.format('YYYY-MM-DDTHH:mm:ssZ'));
        return this.navigateNext();
      }

      /** A visit that is booked already keeps its time on the server until the change is confirmed. */
      async updateVisitScheduleAction(time: string): Promise<void> {
        const { visit, estimatedDuration } = this.getState();
        const { actions, dispatch, multiDispatch } = this.getStore();
        if (!visit || !isVisitUnscheduled(visit)) {
          // A time that is kept is no choice: it would undo what the practice has moved meanwhile.
          const isKept = dayjs(time).isSame(visit?.scheduled_at ?? null);
          const { resetSessionVisitScheduledAt, updateSessionVisitScheduledAt } = actions;
          return dispatch(isKept ? resetSessionVisitScheduledAt() : updateSessionVisitScheduledAt(time));
        }

        await checkPatient({ app: this.getApp(), store: this.getStore() }, visit);
        await this.ombrixAPI('updateVisitScheduledAt', { visitID: visit.id, time, estimatedDuration });
        await multiDispatch([
          actions.updateVisits([{ id: visit.id, scheduled_at: time, updated_at: dayjs().format() }]),
          // Or a time from an earlier change would be shown in place of this one.
          actions.resetSessionVisitScheduledAt(),
        ]);
      }

      private renderNotice(): ReactNode {
        const { highlightedDates, loadFailure } = this.getState();
        if (loadFailure) return <LoadFailure message={loadFailure} onRetry={this.loadFreeTimes} />;
        if (highlightedDates?.length !== 0) return null;
        return (
          <View style={this.style('notice')}>
            <AdvancedText style={this.style('noticeText')}>{this.langTerm('no_available_times')}</AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        const { highlightedDates } = this.getState();
        const { selectedDate, selectedTime } = this.getSelection();
        return super.render(
          <>
            <MonthlyCalendar
              date={selectedDate ?? highlightedDates?.[0]}
              highlightedDates={highlightedDates}
              selectedDates={asList(selectedDate)}
              allowPastDate={false}
              waiting={!highlightedDates}
              onSelectDate={this.onSelectDate}
            />
            {this.renderNotice()}
            <Form ref={this.setFormReference}>
              <SchedulingTimeField
                ref={this.time}
                field="time"
                format={getDateFormat(this.getCurrentLocale(), 'timeSlot')}
                caption={this.langTerm('time', '{^^term}')}
                timeSlots={this.memoize(listTimesOfDay, highlightedDates, selectedDate)}
                selectedTimeSlots={asList(selectedTime)}
                value={selectedTime}
                validate="required"
                disabled={!selectedDate}
                onSelectTime={this.onSelectTime}
              />
            </Form>
            <NavigationButtons vertical>
              <Button
                eventID="selectScheduleDate"
                testID="next"
                caption={this.langTerm('continue')}
                onPress={this.onSaveSchedule}
              />
            </NavigationButtons>
          </>,
        );
      }
    },
);
