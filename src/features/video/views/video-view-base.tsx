import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { formatPhoneNumber } from '#/core/domain/contact-details';
import type { ID } from '#/core/records/id';
import type { AudioLevelEvent, VideoSessionRecord } from '#/features/video/video-session-manager/video-event-types';
import { VideoEvents } from '#/features/video/video-session-manager/video-events';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { AudioMeter } from '#/ui/toolkit/indicators/audio-meter/audio-meter';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { videoViewBaseStyles } from './video-view-base-styles';

const LEVELS_KEPT = 10;
const LOUD_PERCENT = 20;
const QUIET_BEFORE_TALKING = 500;
const QUIET_TO_STOP_TALKING = 1000;

export interface VideoViewProps extends BaseProps {
  /** Whose video the view shows. */
  userID?: ID | null;
  /** False hides the muted badge of a subscriber. */
  muteIcon?: boolean;
  showAudioLevel?: boolean;
  /** Draws a border while the user talks. Needs `showAudioLevel`. */
  showTalking?: boolean;
  showPin?: boolean;
}

/** What the own view and the views of others share: overlays, the audio level and the pin. */
export const VideoViewBase = componentFactory(
  'VideoViewBase',
  ({ Parent }) =>
    class VideoViewBase extends Parent {
      declare readonly props: VideoViewProps;
      override styleSheet = videoViewBaseStyles;
      private previousAudioLevels: number[] = [];
      /** Of the last change of `talking`, or of the last loud level while talking. */
      private audioTimeStamp = Date.now();

      override construct(): void {
        super.construct();
        this.videoEventsSubscribeTo(['session', 'publisher', 'subscriber']);
      }

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { userID } = this.props;
        return {
          ...super.resolveState(args),
          ...this.getState({ audioLevel: 0, talking: false }),
          currentVisitID: selectors.getCurrentVisit(state)?.id,
          userPinned: Boolean(userID) && selectors.getCurrentVisitVideoSessionPinnedUserID(state) === userID,
        };
      }

      getVideoSession(): VideoSessionRecord | undefined {
        return this.getApp().videoSessionManagerGetVideoSessionByVisit(this.getState('currentVisitID'));
      }

      // Sessions and streams live in the application's registry, whose changes the store doesn't announce.
      onVideoSessionConnected(): void {
        this.forceUpdate();
      }

      onVideoSessionDisconnected(): void {
        this.forceUpdate();
      }

      onVideoSessionStreamCreated(): void {
        this.forceUpdate();
      }

      onVideoSessionStreamDestroyed(): void {
        this.forceUpdate();
      }

      onVideoSessionStreamPropertyChanged(): void {
        this.forceUpdate();
      }

      onVideoPublisherAudioLevel(event: AudioLevelEvent): void {
        this.updateAudioLevel(event);
      }

      onVideoSubscriberAudioLevel(event: AudioLevelEvent): void {
        this.updateAudioLevel(event);
      }

      updateAudioLevel({ stream, audioLevel: level = 0 }: AudioLevelEvent): void {
        const { showAudioLevel, userID } = this.props;
        if (!showAudioLevel || !stream || stream.userID !== userID || !this.canUpdateState()) return;

        const percent = Math.round(level > 1 ? level : level * 100);
        const levels = [...this.previousAudioLevels, percent].slice(-LEVELS_KEPT);
        this.previousAudioLevels = levels;
        this.updateAttendeeTalking(percent);
        this.setState({ audioLevel: levels.reduce((sum, value) => sum + value, 0) / levels.length });
      }

      updateAttendeeTalking(percent: number): void {
        const now = Date.now();
        const elapsed = now - this.audioTimeStamp;
        const isLoud = percent >= LOUD_PERCENT;
        const talking = this.getState('talking');
        const counts = isLoud
          ? talking || elapsed >= QUIET_BEFORE_TALKING
          : talking && elapsed >= QUIET_TO_STOP_TALKING;
        if (!counts) return;
        this.audioTimeStamp = now;
        if (isLoud !== talking) this.setState({ talking: isLoud });
      }

      onPinUser(): void {
        const pinned = this.getState('userPinned') ? null : this.props.userID;
        void this.getStore(({ dispatch, actions }) =>
          dispatch(actions.updateSessionVisitVideoPinnedUserID(pinned ?? null)),
        );
      }

      renderNoVideoIcon(size: number): ReactNode {
        return (
          <View testID="noVideo" style={this.style('backdrop', 'noVideo')}>
            <Icon icon="user-filled" size={size} style={this.style('noVideoIcon')} />
          </View>
        );
      }

      renderPhoneIcon(phone?: string | null): ReactNode {
        return (
          <View testID="phoneParticipant" style={this.style('backdrop')}>
            <Icon icon="phone-ringing" style={this.style('phoneIcon')} />
            {phone ? (
              <AdvancedText style={this.style('phoneNumber')}>{formatPhoneNumber(phone, { mask: 'X' })}</AdvancedText>
            ) : null}
          </View>
        );
      }

      renderMuteIcon(): ReactNode {
        return (
          <Icon
            testID="mutedBadge"
            icon="disable-microphone"
            containerStyle={this.style('muteBadge')}
            style={this.style('muteIcon')}
          />
        );
      }

      renderPinIcon(): ReactNode {
        if (!this.props.showPin) return null;
        const color = this.styleProp(this.getState('userPinned') ? 'PINNED_COLOR' : 'PIN_COLOR');
        return (
          <View style={this.style('pinOverlay')}>
            <IconButton
              testID="pinUser"
              eventID="pinUser"
              icon="pin"
              size={this.styleProp('PIN_SIZE')}
              radius={this.styleProp('PIN_RADIUS')}
              activeColor={color}
              inactiveColor={color}
              iconContainerStyle={this.style('pinFrame')}
              onPress={this.onPinUser}
            />
          </View>
        );
      }

      renderAudioLevelMeter(): ReactNode {
        if (!this.props.showAudioLevel) return null;
        const { audioLevel, talking } = this.getState();
        return <AudioMeter audioLevel={audioLevel} meterStyle={this.style('meter', !talking && 'quietMeter')} />;
      }

      override render(children?: ReactNode): ReactNode {
        return (
          <View style={this.style('audioContainer')}>
            {children}
            {this.renderAudioLevelMeter()}
            {this.props.showTalking && this.getState('talking') && (
              <View testID="talkingBorder" style={this.style('talkingBorder')} />
            )}
          </View>
        );
      }
    },
  { mixins: [VideoEvents] },
);
