import { createRef, type ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitActive, isVisitPatientWaiting } from '#/core/domain/visit-states';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import type { VideoStreamRecord } from '#/features/video/video-session-manager/video-event-types';
import { VideoEvents } from '#/features/video/video-session-manager/video-events';
import { reload } from '#/store/reload';
import { SwitchField } from '#/ui/fields/switch/switch-field';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { PanelBase, type PanelContentArgs, type PanelTitleArgs } from '#/ui/toolkit/layout/panel-base/panel-base';
import { AddAttendeeForm } from '../add-attendee-form/add-attendee-form';
import { AttendeeRow } from '../attendee-row/attendee-row';
import { visitAttendeesPanelStyles } from './visit-attendees-panel-styles';

/** Who is in the call just now. A provider can invite further people, and mute everybody at once. */
export const VisitAttendeesPanel = componentFactory(
  'VisitAttendeesPanel',
  ({ Parent }) =>
    class VisitAttendeesPanel extends Parent {
      override styleSheet = visitAttendeesPanelStyles;
      private readonly scroller = createRef<ScrollView>();

      override construct(): void {
        super.construct();
        this.videoEventsSubscribeTo('session');
      }

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(args),
          ...this.getState({ showForm: false }),
          attendees: selectors.getVisitAttendees(state, visit),
          isPhysician: selectors.isCurrentUserAPhysician(state),
          isOfficiator: Boolean(visit) && visit?.preferred_physician_id === selectors.getCurrentUserID(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.runNamedAction('getAttendees');
      }

      // The store doesn't tell of streams.
      onVideoSessionStreamCreated(): void {
        this.forceUpdate();
      }

      onVideoSessionStreamDestroyed(): void {
        this.forceUpdate();
      }

      async getAttendeesAction(): Promise<void> {
        const visitID = this.getState('visit')?.id;
        if (!visitID) return;
        try {
          const getStore = () => this.getStore();
          await reload({ getStore }, async () => (await this.ombrixAPI('getVisitAttendees', { visitID })).data);
        } catch {
          console.warn(`The attendees of visit ${visitID} could not be loaded`);
        }
      }

      showAttendeeForm(): void {
        this.setState({ showForm: true });
      }

      hideAttendeeForm(): void {
        this.setState({ showForm: false });
      }

      onAttendeeInvited(): Promise<void> {
        return this.runNamedAction('getAttendees');
      }

      /** One record for each person: somebody who was removed may have been invited again. */
      private getPeople(): VisitAttendeeRecord[] {
        const { visit, attendees } = this.getState();
        return this.getStore(({ state, selectors }) =>
          attendees.filter(
            (attendee) => selectors.getVisitAttendeeForUser(state, visit, attendee.user_id)?.id === attendee.id,
          ),
        );
      }

      /** Everybody but the provider, also who is yet to come in. */
      private getOthers(): VisitAttendeeRecord[] {
        const providerID = this.getState('visit')?.preferred_physician_id;
        return this.getPeople().filter(({ user_id }) => user_id !== providerID);
      }

      onProviderMuteAllChange(value: boolean): void {
        const { visit } = this.getState();
        const app = this.getApp();
        const session = app.videoSessionManagerGetVideoSessionByVisit(visit?.id);
        if (!session) return;
        app.videoSessionManagerSendSignal(session, 'moderatorUpdateAttendeeProperty', {
          property: 'muteAudio',
          value,
          initiatorUser: visit?.preferred_physician_id,
          targetUsers: this.getOthers().map(({ user_id }) => user_id),
        });
      }

      /** A dependent's stream is that of the guarantor who sits in the call. */
      private findStream(attendee: VisitAttendeeRecord): VideoStreamRecord | undefined {
        const visitID = this.getState('visit')?.id;
        const app = this.getApp();
        const guarantorID = this.getStore(
          ({ state, selectors }) => selectors.getUserFromVisitAttendee(state, attendee)?.creator_user_id,
        );
        return (
          app.videoSessionManagerGetStreamForUser(visitID, attendee.user_id, true) ??
          (guarantorID ? app.videoSessionManagerGetStreamForUser(visitID, guarantorID, true) : undefined)
        );
      }

      private renderAttendee(attendee: VisitAttendeeRecord): ReactNode {
        const stream = this.findStream(attendee);
        return stream && <AttendeeRow key={attendee.id} attendee={attendee} stream={stream} noNavigatorStateFreezes />;
      }

      private renderForm(): ReactNode {
        const { visit, isPhysician, showForm } = this.getState();
        if (!isPhysician || !(isVisitPatientWaiting(visit) || isVisitActive(visit))) return null;
        if (showForm)
          return (
            <AddAttendeeForm visitID={visit?.id} onCancel={this.hideAttendeeForm} onCreated={this.onAttendeeInvited} />
          );
        return (
          <View style={this.style('bottomBar')}>
            <IconButton
              eventID="addAttendeeToVisit"
              icon="plus"
              caption={this.langTerm('add_attendee')}
              onPress={this.showAttendeeForm}
            />
          </View>
        );
      }

      override renderTitle(args: PanelTitleArgs): ReactNode {
        const { isOfficiator, visit } = this.getState();
        const others = this.getOthers();
        return (
          <View style={this.style('titleRow')}>
            {super.renderTitle(args)}
            {isOfficiator && isVisitActive(visit) && (
              <SwitchField
                theme="small"
                eventID="muteAll"
                testID="muteAll"
                caption={this.langTerm('mute_all')}
                value={others.length > 0 && others.every(({ moderatorMuteAudio }) => moderatorMuteAudio)}
                onChange={this.onProviderMuteAllChange}
              />
            )}
          </View>
        );
      }

      /** The form stands last, and the keyboard leaves little more than its room. */
      private keepFormInSight(): void {
        if (this.getState('showForm')) this.scroller.current?.scrollToEnd({ animated: false });
      }

      override renderContent(args: PanelContentArgs): ReactNode {
        return (
          <ScrollView
            ref={this.scroller}
            contentContainerStyle={this.style('content')}
            keyboardShouldPersistTaps="handled"
            onLayout={this.keepFormInSight}
            onContentSizeChange={this.keepFormInSight}
          >
            {super.renderContent(args)}
          </ScrollView>
        );
      }

      override render(): ReactNode {
        // Who sends a stream is in the call, also while another device of theirs asks to join.
        const rows = this.getPeople().map(this.renderAttendee);
        return super.render(
          <>
            <View style={this.style('attendees')}>
              {/* Rows stay while the list is loaded again, or their pictures would flicker. */}
              {this.isWaiting('getAttendees') && !rows.some(Boolean) ? <LoadingSpinner size="large" /> : rows}
            </View>
            {this.renderForm()}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [VideoEvents] },
);
