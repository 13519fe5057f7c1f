import type { ReactNode } from 'react';
import { Image, Pressable, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { getMediaAsset } from '#/core/assets';
import { isVisitImpending, isVisitPending, VISIT_STATES } from '#/core/domain/visit-states';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { ButtonProps } from '#/ui/toolkit/buttons/button/button-props';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { Controls } from './controls';

/**
 * Holds a live visit. It is built in layers, one file each, from the bottom: visit-core, transitions, joining, ending,
 * requeueing, state-machine, quick-visit, attendees, moderation, video-trouble, media, absence, controls. This one
 * draws the screen, around the session view that a video platform's subclass passes to `render`.
 */
export const VideoChatBase = componentFactory(
  'VideoChatBase',
  () =>
    class VideoChatBase extends Controls {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          forbidPatientCancellations: selectors.getVisitTypePreference(state, 'forbid_patient_cancelations', false),
        };
      }

      private hasWaitingBar(): boolean {
        const { visit, isPatient, isAttendee, isQuickVisit, isLive, isAlone } = this.getState();
        if (isLive) return isAlone;
        // There the prompts tell who waits for whom.
        if (isQuickVisit) return false;
        // A guest may come before the patient.
        if (isVisitImpending(visit)) return isAttendee;
        // A patient whom the provider has called has the join prompt instead.
        if (visit?.state === VISIT_STATES.PENDING) return !isPatient;
        return isVisitPending(visit) || visit?.state === 'confirmed';
      }

      private getWaitingButton(): Pick<ButtonProps, 'eventID' | 'caption' | 'onPress'> | undefined {
        const { visit, isPatient, isProvider, isLive, isStandingBy, forbidPatientCancellations } = this.getState();
        // In a running call the button would cancel or requeue it.
        if (isLive || (isPatient && forbidPatientCancellations)) return undefined;
        if (!isProvider) return { caption: this.langTerm('cancel'), onPress: () => this.endVisit(true, true) };
        // A start that broke off halfway: the patient has not been called yet.
        if (visit?.state === 'confirmed') {
          const onPress = () => this.runAction('startVisit', visit, false, false);
          return { eventID: 'startVisit', caption: this.langTerm('start_visit'), onPress };
        }
        // The other device goes on waiting.
        if (isStandingBy)
          return { eventID: 'leaveVisit', caption: this.langTerm('back_to_waiting_room'), onPress: this.goHome };
        return { caption: this.langTerm('requeue_visit'), onPress: this.reassignVisit };
      }

      private renderPendingControls(): ReactNode {
        const button = this.getWaitingButton();
        const notice = this.langTerm('waiting_for_provider_to_join_call', { full_name: this.getCounterpartName() });
        const isBusy = this.isWaiting('requeueVisit', 'endVisit');
        const shared = {
          type: 'link',
          theme: 'white',
          captionStyle: this.style('waitingButtonCaption'),
          disabled: isBusy,
        } as const;
        return (
          <View testID="waitingBar" style={this.style('waitingBar')}>
            <UserAvatar user={this.getCounterpart()} size="small" />
            <AdvancedText style={this.style('waitingText')} numberOfLines={this.styleProp('WAITING_LINES')}>
              {[this.getState('familyPatient')?.full_name, notice].filter(Boolean).join(': ')}
            </AdvancedText>
            <View style={this.style('waitingButtons')}>
              {this.getState('hasOtherVisits') && !this.getState('isLive') && (
                <Button
                  {...shared}
                  eventID="upcomingVisits"
                  caption={this.langTerm('upcoming_visits')}
                  onPress={this.goHome}
                />
              )}
              {button && (
                <Button {...shared} eventID="chatCancel" testID="cancelRequeueVisit" waiting={isBusy} {...button} />
              )}
            </View>
          </View>
        );
      }

      override render(sessionView?: ReactNode): ReactNode {
        const { active, suspendVideoChat, isMultipartyEnabled, controlsVisible } = this.getState();
        const showPin = isMultipartyEnabled && controlsVisible;
        const hasWaitingBar = this.hasWaitingBar();
        return (
          <Pressable accessible={false} tabIndex={-1} style={this.style('videoComponent')} onPress={this.showControls}>
            {this.isInSession() ? sessionView : <LoadingSpinner size="large" containerStyle={this.style('spinner')} />}
            {this.renderSubscribers(showPin)}
            {this.renderPublisher(showPin)}
            {this.renderReportMessage()}
            {hasWaitingBar && this.renderPendingControls()}
            {active && (
              <View style={this.style('logoContainer')}>
                <Image aria-hidden source={getMediaAsset('ombrix-video-logo')} style={this.style('logo')} />
              </View>
            )}
            {this.renderSIPOverlay()}
            {!suspendVideoChat && this.renderControls(hasWaitingBar)}
          </Pressable>
        );
      }
    },
);
