import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getTinyAvatar } from '#/core/domain/avatars';
import { isVisitScheduled } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton, type IconButtonProps } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { renderSeparatorFactory } from '#/ui/toolkit/layout/separator/separator';
import { List } from '#/ui/toolkit/lists/list/list';
import type { ListItemInfo } from '#/ui/toolkit/lists/list/list-props';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { scheduledVisitsStyles } from './scheduled-visits-styles';

export interface ScheduledVisitsProps extends BaseProps {
  visits?: readonly VisitRecord[];
  /** A spinner stands in place of the list. */
  awaitingData?: boolean;
  onCancel?(visit: VisitRecord): unknown;
  /** Also for a visit that waits for the patient's confirmation. */
  onReschedule?(visit: VisitRecord): unknown;
  onJoin?(visit: VisitRecord): unknown;
}

interface Appointment {
  id: VisitRecord['id'];
  visit: VisitRecord;
  provider: UserRecord;
}

/** A compact list of booked visits, for the inside of a page. A visit whose provider is unknown gets no row. */
export const ScheduledVisits = componentFactory(
  'ScheduledVisits',
  ({ Parent }) =>
    class ScheduledVisits extends Parent {
      declare readonly props: ScheduledVisitsProps;
      override styleSheet = scheduledVisitsStyles;

      override resolveState(args: ResolveArgs) {
        const appointments = (this.props.visits ?? []).flatMap((visit): Appointment[] => {
          const provider = args.selectors.getProvider(args.state, visit.preferred_physician_id);
          return provider ? [{ id: visit.id, visit, provider }] : [];
        });
        return { ...super.resolveState(args), appointments };
      }

      onJoin(visit: VisitRecord): Promise<unknown> {
        return this.waitOn('transition', async () => this.props.onJoin?.(visit));
      }

      private renderAction(action: IconButtonProps): ReactNode {
        return (
          <IconButton
            {...action}
            size={this.styleProp('ICON_SIZE_XSMALL')}
            containerStyle={this.style('action')}
            captionStyle={this.style('actionCaption')}
          />
        );
      }

      private renderChanges({ visit, provider }: Appointment): ReactNode {
        const { onCancel, onReschedule } = this.props;
        const needsConfirmation = visit.needs_patient_confirmation;
        return (
          <>
            {provider.scheduled_visits_cancelable_for_patients !== false &&
              this.renderAction({
                icon: 'round-close',
                caption: this.langTerm('cancel'),
                onPress: () => onCancel?.(visit),
              })}
            {(provider.is_scheduling_available || needsConfirmation) &&
              this.renderAction({
                icon: 'schedule',
                caption: this.langTerm(needsConfirmation ? 'confirm' : 'reschedule'),
                onPress: () => onReschedule?.(visit),
              })}
          </>
        );
      }

      private renderJoin(visit: VisitRecord): ReactNode {
        return (
          <View style={this.style('joinColumn')}>
            <Button
              eventID="joinScheduledVisit"
              caption={this.langTerm('join')}
              leftIcon="video-camera"
              disabled={this.isWaiting()}
              internalContainerStyle={this.style('joinButton')}
              onPress={() => this.onJoin(visit)}
            />
          </View>
        );
      }

      private renderLine(style: 'name' | 'detail', text: string | null | undefined): ReactNode {
        return (
          <AdvancedText numberOfLines={1} style={this.style(style)}>
            {text}
          </AdvancedText>
        );
      }

      renderRow({ item }: ListItemInfo<Appointment>): ReactNode {
        const { visit, provider } = item;
        return (
          <View style={this.style('row')} testID="scheduledVisit">
            <View style={this.style('avatarColumn')}>
              <Image source={{ uri: getTinyAvatar(provider) }} style={this.style('avatar')} />
            </View>
            <View style={this.style('lines')}>
              {this.renderLine('name', provider.full_name_with_prefix)}
              {this.renderLine('detail', visit.scheduled_at && this.writeDate(visit.scheduled_at, 'scheduledCard'))}
              {this.renderLine('detail', visit.patient_data?.full_name)}
            </View>
            {isVisitScheduled(visit) ? this.renderChanges(item) : this.renderJoin(visit)}
          </View>
        );
      }

      override render(): ReactNode {
        const { awaitingData, style } = this.props;
        const appointments = this.getState('appointments');
        if (awaitingData) return <LoadingSpinner />;
        if (appointments.length === 0) return null;
        return (
          <List<Appointment>
            simpleView
            style={style}
            data={appointments}
            renderItem={this.renderRow}
            renderSeparator={renderSeparatorFactory(this.style('separator'))}
          />
        );
      }
    },
);
