import type { ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { MILLISECONDS_PER_MINUTE } from '#/core/dates/durations';
import { inLanguage } from '#/core/dates/written-dates';
import { describeGenderAndAge } from '#/core/domain/age';
import { isVisitActiveOrPending, isVisitCanceled, isVisitImpending } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { capitalize } from '#/core/utils/text';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { type PressRecord, Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import {
  listUpcomingVisitActions,
  listVisitActions,
  type VisitRowAction,
  type VisitRowCallback,
} from './visit-row-actions';
import { visitRowStyles } from './visit-row-styles';

const REDRAW_INTERVAL = 30_000;
const LONG_WAIT = 5 * MILLISECONDS_PER_MINUTE;

export interface VisitRowPress extends PressRecord {
  visit: VisitRecord;
}

type VisitRowHandler = (press: VisitRowPress) => unknown;

/** A button shows only where its callback is given. */
export interface VisitRowProps extends GenericRowProps, Partial<Record<VisitRowCallback, VisitRowHandler>> {
  visit: VisitRecord;
  /** The viewer is a patient, who sees the provider. */
  isPatient: boolean;
  /** Shows the visit's patient to a patient too. */
  forcePatientView?: boolean;
  /** The time waited, or the appointment, in place of the visit's date. */
  showWaitingTime?: boolean;
  /** Offers the actions of the patient's own list. */
  isUpcoming?: boolean;
  onSelect?: VisitRowHandler;
}

/** One visit in a list: who it is with, its kind and time, and what can be done with it. */
export const VisitRow = componentFactory(
  'VisitRow',
  ({ Parent }) =>
    class VisitRow extends Parent {
      declare readonly props: VisitRowProps;
      override styleSheet = visitRowStyles;
      /** A press is refused until the one before it has been dealt with. */
      private isBusy = false;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { visit, isPatient, forcePatientView } = this.props;
        const showsProvider = isPatient && !forcePatientView;
        const cancelable = selectors.getVisitTypePreference(
          state,
          'scheduled_visits_cancelable_for_patients',
          true,
          visit.preferred_physician_id,
          visit.visit_type_id,
        );
        return {
          ...super.resolveState(args),
          selected: selectors.getCurrentVisitID(state) === visit.id,
          person: showsProvider
            ? selectors.getVisitProvider(state, visit)
            : // While nobody waits in a quick visit, the one whom it is meant for.
              (selectors.getVisitPatient(state, visit) ?? selectors.getPatientFromVisit(state, visit)),
          visitType: selectors.getVisitType(state, visit.visit_type_id),
          isPatientCancelable: !isPatient || cancelable,
        };
      }

      onStateUpdated_selected(selected: boolean): void {
        this.setComponentFlagsFromObject({ selected });
      }

      override componentMounting(): void {
        super.componentMounting();
        if (!this.props.visit.scheduled_at) this.keepWaitingTimeMoving();
      }

      private keepWaitingTimeMoving(): void {
        this.delay(() => {
          this.forceUpdate();
          this.keepWaitingTimeMoving();
        }, REDRAW_INTERVAL);
      }

      override getRowRole(): Role {
        return 'group';
      }

      override onPress(press: PressRecord): unknown {
        return this.report('onSelect', press);
      }

      private async report(callback: VisitRowCallback | 'onSelect', press: PressRecord): Promise<void> {
        if (this.isBusy) return;
        this.isBusy = true;
        try {
          await this.props[callback]?.({ ...press, visit: this.props.visit });
        } finally {
          this.isBusy = false;
        }
      }

      private getKind(): string {
        if (this.props.visit.kind === 'quick') return this.langTerm('quick_visit');
        return this.getState('visitType')?.name || this.langTerm('general_visit');
      }

      private renderLine(style: 'name' | 'detail', text: string | null | undefined): ReactNode {
        if (!text) return null;
        return (
          <AdvancedText
            numberOfLines={style === 'name' ? NAME_LINES : this.styleProp('DETAIL_LINES')}
            style={this.style(style)}
          >
            {text}
          </AdvancedText>
        );
      }

      /** The time wraps on a narrow screen: cut short, it would lose the hour. */
      renderDate(): ReactNode {
        const { visit, showWaitingTime } = this.props;
        const time = dayjs(visit.completed_at || visit.scheduled_at || visit.submitted_at || null);
        if (!time.isValid()) return null;
        if (!showWaitingTime) {
          return <AdvancedText style={this.style('time')}>{this.writeDate(time, 'visitRow')}</AdvancedText>;
        }
        if (!visit.scheduled_at) {
          const waited = Date.now() - time.valueOf();
          // A device whose clock runs behind would read "In a few seconds".
          const since = inLanguage(this.getCurrentLocale(), waited < 0 ? dayjs() : time);
          const style = this.style('time', waited > LONG_WAIT ? 'longWait' : 'shortWait');
          return <AdvancedText style={style}>{capitalize(since.fromNow())}</AdvancedText>;
        }
        return (
          <View style={this.style('timeLine')}>
            <Icon
              icon="stopwatch"
              style={this.style('scheduledIcon')}
              containerStyle={this.style('scheduledIconContainer')}
            />
            <AdvancedText style={this.style('time', 'scheduledTime')}>
              {this.langTerm('scheduled_for', { scheduledDateTime: this.writeDate(time, 'scheduledRow') })}
            </AdvancedText>
          </View>
        );
      }

      private renderTag(name: 'inVisit' | 'incomplete', text: string): ReactNode {
        return (
          <View style={this.style('tag', `${name}Tag`)}>
            <AdvancedText style={this.style('tagText', `${name}TagText`)}>{text}</AdvancedText>
          </View>
        );
      }

      private renderAction({ callback, icon, term, color, testID }: VisitRowAction): ReactNode {
        const { visit, isPatient, index } = this.props;
        // Staff can't start an appointment before its patient has arrived.
        const isUnusable = callback === 'onStart' && !isPatient && isVisitImpending(visit);
        return (
          <IconButton
            key={callback}
            icon={icon}
            caption={this.langTerm(term)}
            aria-label={this.nameAction(this.langTerm(term), this.getState('person')?.full_name)}
            eventID={testID}
            testID={`${testID}${index ?? ''}`}
            size={this.styleProp(callback === 'onDecline' ? 'DECLINE_ROW_ICON_SIZE' : 'ROW_ICON_SIZE')}
            activeColor={this.styleProp(color)}
            inactiveColor={this.styleProp(color)}
            hitSlop={0}
            containerStyle={this.style('action')}
            style={this.style('actionContent')}
            iconContainerStyle={this.style('actionIcon')}
            captionStyle={this.style('actionCaption', color === 'GREY_COLOR' && 'unusableCaption')}
            aria-disabled={isUnusable}
            onPress={(press) => isUnusable || this.report(callback, press)}
          />
        );
      }

      private renderActions(): ReactNode {
        const { visit, isUpcoming } = this.props;
        if (isVisitActiveOrPending(visit)) return this.renderTag('inVisit', this.langTerm('in_visit'));
        if (isVisitCanceled(visit)) return this.renderTag('incomplete', this.langTerm('incomplete'));
        return (isUpcoming ? listUpcomingVisitActions(visit) : listVisitActions(visit))
          .filter(({ callback }) => this.props[callback])
          .filter(({ callback }) => callback !== 'onDecline' || this.getState('isPatientCancelable'))
          .map(this.renderAction);
      }

      override render(): ReactNode {
        const { isPatient, onSelect } = this.props;
        const person = this.getState('person');
        const summary = (
          <>
            <UserAvatar user={person} size="small" wrapperStyle={this.style('avatar')} />
            <View style={this.style('lines')}>
              {this.renderLine('name', person?.full_name)}
              {!isPatient && this.renderLine('detail', describeGenderAndAge(person, this.getCurrentLocale()))}
              {this.renderLine('detail', this.getKind())}
              {this.renderDate()}
            </View>
          </>
        );
        // The row itself is a group, so screen readers select the visit through a button beside the others.
        return super.render(
          <>
            {onSelect ? (
              <Touchable
                style={this.style('summary')}
                activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
                onPress={this.onRowPress}
              >
                {summary}
              </Touchable>
            ) : (
              <View style={this.style('summary')}>{summary}</View>
            )}
            <View style={this.style('actions')}>{this.renderActions()}</View>
          </>,
        );
      }
    },
  GenericRow,
);
