import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { isSameID } from '#/core/domain/ids';
import { getTitledName } from '#/core/domain/users';
import { isVisitCanceled } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { fetchVisit } from '#/push/visit-event';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { StayingCurrent } from '#/ui/visits/staying-current';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { askAbout } from '#/ui/visits/visit-question';
import { getAppointmentSubject } from '../scheduler/booking-layer';
import { Scheduler } from '../scheduler/scheduler';
import { schedulerFragmentStyles } from './scheduler-fragment-styles';

export interface SchedulerFragmentProps extends BaseProps {
  /** The session's visit unless given. */
  visit?: VisitRecord | null;
}

/** An appointment in a few lines, to move or cancel. */
export const SchedulerFragment = componentFactory(
  'SchedulerFragment',
  ({ Parent }) =>
    class SchedulerFragment extends Parent {
      declare readonly props: SchedulerFragmentProps;
      override styleSheet = schedulerFragmentStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getVisit(state, this.props.visit) ?? selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          ...this.getState<{ editedVisitID: ID | null }>({ editedVisitID: null }),
          visit,
          patient: selectors.getVisitPatient(state, visit),
          provider: selectors.getVisitProvider(state, visit),
          visitType: selectors.getVisitType(state, visit?.visit_type_id),
          isBeingBooked: selectors.isBeingWritten(state, getAppointmentSubject(visit)),
        };
      }

      override async refreshAppointments(): Promise<void> {
        await this.loadAppointmentAction();
      }

      async onEdit(): Promise<void> {
        const { visit } = this.getState();
        if (!visit) return;
        if (!isVisitCanceled(await this.runDataAction('loadAppointment'))) {
          this.setState({ editedVisitID: visit.id });
          return;
        }
        this.showToastError(this.langTerm('appointment_was_canceled'));
        this.closeSideBarOf(visit);
      }

      async loadAppointmentAction(): Promise<VisitRecord | undefined> {
        const { visit } = this.getState();
        return visit && fetchVisit(this, visit.id);
      }

      /** Not that of another appointment, which may have been opened meanwhile. */
      private closeSideBarOf({ id }: VisitRecord): void {
        const shownID = this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        if (isSameID(shownID, id)) this.toggleSideBar(false);
      }

      onEditEnd(): void {
        this.setState({ editedVisitID: null });
      }

      onCancelAppointment(): void {
        const { visit } = this.getState();
        if (!visit) return;
        this.showConfirmModal({
          title: this.langTerm('cancel_appointment'),
          message: askAbout(this, visit, this.langTerm('you_want_cancel_appointment')),
          onConfirm: () => this.runHandler(() => this.cancelAppointment(visit)),
        });
      }

      async cancelAppointmentAction(visit: VisitRecord): Promise<void> {
        await this.endVisitAction(visit, true).catch((originalError: unknown) =>
          this.throwError('cancelAppointment', this.langTerm('error_canceling_appointment'), { originalError }),
        );
      }

      async cancelAppointment(visit: VisitRecord): Promise<void> {
        await this.runDataAction('cancelAppointment', visit);
        this.closeSideBarOf(visit);
      }

      private renderLine(label: string, value: string | null | undefined): ReactNode {
        return (
          <View style={this.style('line')}>
            <AdvancedText style={this.style('label')}>{label}</AdvancedText>
            <AdvancedText style={this.style('value')}>{value}</AdvancedText>
          </View>
        );
      }

      private renderSummary(visit: VisitRecord): ReactNode {
        const { patient, provider, visitType } = this.getState();
        const time = visit.scheduled_at ? dayjs(visit.scheduled_at) : undefined;
        return (
          <>
            {this.renderLine(this.langTerm('patient', '{^^term}'), patient?.full_name)}
            {this.renderLine(this.langTerm('visit_type'), visitType?.name)}
            {this.renderLine(this.langTerm('provider', '{^^term}'), getTitledName(provider))}
            {this.renderLine(this.langTerm('date', '{^term}'), time && this.writeDate(time, 'numericDay'))}
            {this.renderLine(this.langTerm('time', '{^term}'), time && this.writeDate(time, 'timeSlot'))}
            <Button eventID="editAppointment" caption={this.langTerm('edit')} onPress={this.onEdit} />
            <Button
              type="link"
              eventID="cancelAppointment"
              caption={this.langTerm('cancel_appointment')}
              onPress={this.onCancelAppointment}
            />
          </>
        );
      }

      override render(): ReactNode {
        const { visit, editedVisitID, isBeingBooked } = this.getState();
        const isEdited = visit && isSameID(editedVisitID, visit.id);
        if (!visit || this.isWaiting() || (isBeingBooked && !isEdited)) return <LoadingSpinner size="large" />;
        return (
          <View style={this.style('container', !isEdited && 'summary', this.props.style)}>
            {isEdited ? (
              <>
                <Scheduler visit={visit} onUpdate={this.onEditEnd} />
                <Button
                  type="link"
                  eventID="cancelAppointmentEdit"
                  caption={this.langTerm('cancel')}
                  onPress={this.onEditEnd}
                />
              </>
            ) : (
              this.renderSummary(visit)
            )}
          </View>
        );
      }
    },
  { mixins: [VideoChatActions, StayingCurrent] },
);
