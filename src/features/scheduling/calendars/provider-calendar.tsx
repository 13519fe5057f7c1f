import { createRef, type ReactNode } from 'react';
import { type LayoutChangeEvent, ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { markErrorShown } from '#/component/shown-errors';
import type { ResolveArgs } from '#/component/store-binding';
import type { Dayjs } from '#/core/dates/dayjs';
import { inLanguage } from '#/core/dates/written-dates';
import { isOwnerUser, isProviderUser } from '#/core/domain/roles';
import { Latest } from '#/core/latest';
import type { PracticeRecord } from '#/core/records/practice';
import type { UserRecord } from '#/core/records/user';
import type { InstanceOf } from '#/framework/component/types';
import { BaseCalendar, type BaseCalendarProps } from '#/ui/fields/calendars/base-calendar';
import { SelectUserField } from '#/ui/people/select-user-field/select-user-field';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { StayingCurrent } from '#/ui/visits/staying-current';
import { listWeek } from './clock-grid';
import { providerCalendarStyles } from './provider-calendar-styles';
import type { TimeGrid } from './time-grid/time-grid';

/** Shown first on a day with nothing on it. */
const MORNING = 6 * 60;

export interface ProviderCalendarProps extends BaseCalendarProps {
  /** Shown first, in place of the current user. */
  selectedProvider?: UserRecord;
}

interface CalendarState {
  selectedProvider: UserRecord | null;
  isLoading: boolean;
  failure: string | undefined;
  isChoosing: boolean;
}

/**
 * The base of the calendars that show one provider's days. The filter always names the provider whose days are drawn.
 * A calendar supplies `loadDays`, `mayChooseProvider`, `getRangeText` and `renderView`.
 */
export const ProviderCalendar = componentFactory(
  'ProviderCalendar',
  ({ Parent }) =>
    class ProviderCalendar extends Parent {
      declare readonly props: ProviderCalendarProps;
      override styleSheet = providerCalendarStyles;
      /** Of the calendar that is drawn, if it has one. */
      protected readonly grid = createRef<InstanceOf<typeof TimeGrid>>();
      private readonly scroller = createRef<ScrollView>();
      private filterTop = 0;
      private readonly loads = new Latest();
      private scrolledFor = '';

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const currentUser = selectors.getCurrentUser(state);
        const own = currentUser && isProviderUser(currentUser) ? currentUser : null;
        return {
          ...super.resolveState(args),
          ...this.getState<CalendarState>({
            selectedProvider: this.props.selectedProvider ?? own,
            isLoading: false,
            failure: undefined,
            isChoosing: false,
          }),
          currentUser,
          practice: selectors.getCurrentPractice(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(this.reload);
      }

      /** Loads what is to be drawn of the provider. Only what is still wanted may be shown. */
      async loadDays(_provider: UserRecord, _isWanted: () => boolean): Promise<void> {}

      /** Whether the practice lets everybody look at any provider. Owners always may. */
      mayChooseProvider(_practice: PracticeRecord | undefined): boolean {
        return false;
      }

      /** The grid is scrolled there. */
      getFirstMinute(): number {
        return MORNING;
      }

      override componentMounted(): void {
        super.componentMounted();
        this.scrollToFirstMinute();
      }

      override componentUpdated(): void {
        super.componentUpdated();
        this.scrollToFirstMinute();
      }

      /** Once for each range and provider, so that it never takes the grid from under a finger. */
      private scrollToFirstMinute(): void {
        const { selectedProvider, isLoading } = this.getState();
        const shown = `${selectedProvider?.id} ${this.getState('mode')} ${this.getRangeText()}`;
        if (isLoading || !this.grid.current || this.scrolledFor === shown) return;
        this.scrolledFor = shown;
        this.grid.current.scrollToMinute(this.getFirstMinute());
      }

      getRangeText(): string {
        return '';
      }

      renderView(): ReactNode {
        return null;
      }

      reload(): Promise<void> {
        this.setState({ isLoading: Boolean(this.getState('selectedProvider')), failure: undefined });
        return this.stayCurrent();
      }

      override async refreshAppointments(): Promise<void> {
        const provider = this.getState('selectedProvider');
        const isWanted = this.loads.begin();
        if (!provider) return;
        try {
          await this.loadDays(provider, isWanted);
          if (isWanted()) this.setState({ isLoading: false, failure: undefined });
        } catch (error) {
          if (!isWanted()) return;
          this.setState({ isLoading: false, failure: this.getErrorMessage(error) });
          throw markErrorShown(error);
        }
      }

      onSelectProvider(selectedProvider: UserRecord | null): void {
        this.setState({ selectedProvider });
        this.runHandler(this.reload);
      }

      private renderProviderFilter(): ReactNode {
        const { currentUser, practice, selectedProvider } = this.getState();
        return (
          <View onLayout={this.onFilterLayout}>
            <SelectUserField
              mode="providers"
              source="practice"
              practiceID={practice?.id}
              caption={this.langTerm('provider_filter')}
              value={selectedProvider}
              disabled={!isOwnerUser(currentUser) && !this.mayChooseProvider(practice)}
              hidePopupOnBlur
              hideProviderAvailability
              selectUnschedulableProviders
              onFocus={this.onChoosing}
              onBlur={this.onChosen}
              onChange={this.onSelectProvider}
            />
          </View>
        );
      }

      private onFilterLayout({ nativeEvent }: LayoutChangeEvent): void {
        this.filterTop = nativeEvent.layout.y;
      }

      /** The list of providers takes the place of the days: over the keyboard there is no room for both. */
      private onChoosing(): void {
        this.scrolledFor = '';
        this.setState({ isChoosing: true });
      }

      private onChosen(): void {
        this.setState({ isChoosing: false });
      }

      private keepFilterInSight(): void {
        this.scroller.current?.scrollTo({ y: this.getState('isChoosing') ? this.filterTop : 0, animated: false });
      }

      private renderStep(icon: 'chevron-left' | 'chevron-right', onPress: () => void): ReactNode {
        const isBack = icon === 'chevron-left';
        const name = isBack ? 'calendarPrevious' : 'calendarNext';
        return (
          <IconButton
            icon={icon}
            aria-label={this.langTerm(isBack ? 'earlier' : 'later')}
            eventID={name}
            testID={name}
            size={this.styleProp('ICON_SIZE_XXSMALL')}
            style={this.style('step')}
            onPress={onPress}
          />
        );
      }

      /** `extra` stands before the range. */
      renderControls(extra?: ReactNode): ReactNode {
        return (
          <View style={this.style('controls')}>
            <View style={this.style('controlRow')}>
              {extra}
              <View style={this.style('range')}>
                {this.renderStep('chevron-left', this.onPrev)}
                <AdvancedText aria-live="polite" testID="calendarRange" style={this.style('rangeText')}>
                  {this.getRangeText()}
                </AdvancedText>
                {this.renderStep('chevron-right', this.onNext)}
              </View>
            </View>
            {this.renderProviderFilter()}
          </View>
        );
      }

      private renderWeekday(day: Dayjs): ReactNode {
        const today = this.isSame(day, this.now()) && 'today';
        return (
          <View key={day.day()} style={this.style('weekday')}>
            <AdvancedText allowFontScaling={false} style={this.style('weekdayName', today)}>
              {inLanguage(this.getCurrentLocale(), day).format('ddd').toUpperCase()}
            </AdvancedText>
            <AdvancedText allowFontScaling={false} style={this.style('weekdayNumber', today)}>
              {day.date()}
            </AdvancedText>
          </View>
        );
      }

      /** Stands over the columns of a `TimeGrid`. */
      renderWeekdays(): ReactNode {
        return <View style={this.style('weekdays')}>{listWeek(this.getState('date')).map(this.renderWeekday)}</View>;
      }

      override render(): ReactNode {
        const { failure, isLoading, isChoosing, selectedProvider } = this.getState();
        return (
          <ScrollView
            ref={this.scroller}
            style={this.style('container', this.props.style)}
            contentContainerStyle={!isChoosing && this.style('content')}
            keyboardShouldPersistTaps="handled"
            onLayout={this.keepFilterInSight}
            onContentSizeChange={this.keepFilterInSight}
          >
            {this.renderControls()}
            {!selectedProvider && !isChoosing && (
              <AdvancedText style={this.style('hint')}>{this.langTerm('please_select_a_provider')}</AdvancedText>
            )}
            {failure && <LoadFailure message={failure} onRetry={this.reload} />}
            {!isChoosing && (isLoading ? <LoadingSpinner size="large" /> : this.renderView())}
          </ScrollView>
        );
      }
    },
  { parent: BaseCalendar, mixins: [StayingCurrent] },
);
