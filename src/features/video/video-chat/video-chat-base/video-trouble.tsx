import type { ReactNode } from 'react';
import { View } from 'react-native';
import { markErrorShown } from '#/component/shown-errors';
import type { ResolveArgs } from '#/component/store-binding';
import { SIPCallProviderModal } from '#/features/video/dialogs/sip-call-provider-modal/sip-call-provider-modal';
import type { StreamEvent, VideoEventPayloads } from '#/features/video/video-session-manager/video-event-types';
import type { VideoError } from '#/phone/video/video-types';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { Moderation } from './moderation';

/** Somebody switched the picture off, which is no trouble. */
const CHOSEN_REASONS = ['publishVideo', 'subscribeToVideo'];

interface TroubleState {
  /** The warning about somebody's failing network. */
  issue?: string;
  showSipModal: boolean;
  sipCall?: 'calling' | 'connected';
}

/** When the video fails: warnings, reports to the server, and the provider's call to the patient's telephone. */
export class VideoTrouble extends Moderation {
  /** Names the video platform in error reports. */
  videoModule = '';
  /** The word of a failed call must not stand over one that went through. */
  private removeCallFailure?: () => void;

  override resolveState(args: ResolveArgs) {
    return {
      ...super.resolveState(args),
      ...this.getState<TroubleState>({ issue: undefined, showSipModal: false, sipCall: undefined }),
    };
  }

  onVideoSessionError(error: VideoError): void {
    this.reportVideoError('session', error);
  }

  onVideoPublisherError(error: VideoError): void {
    this.reportVideoError('publisher', error);
  }

  onVideoSubscriberError(error: VideoError): void {
    this.reportVideoError('subscriber', error);
  }

  onVideoSubscriberConnected({ stream }: StreamEvent): void {
    if (this.isCounterpart(stream)) this.report({ type: 'connect' });
  }

  private reportVideoError(source: string, { code, message }: VideoError): void {
    this.report({ type: 'error', data: { code, message, source, module: this.videoModule } });
  }

  private report(event: { type: string; data?: object }): void {
    if (!this.hasVisitEnded()) void this.runAction('logVideoEvent', this.getState('visitID'), event);
  }

  onVideoSubscriberVideoDisableWarning({ stream }: StreamEvent): void {
    const counterpart = this.langTerm(this.getState('isPatient') ? 'your_provider' : 'your_patient');
    const name = this.getStreamUser(stream)?.full_name || counterpart;
    this.setState({ issue: this.langTerm('degraded_video_quality_warning', { name }) });
  }

  onVideoSubscriberVideoDisableWarningLifted(): void {
    this.setState({ issue: undefined });
  }

  onVideoSubscriberVideoDisabled({ reason: { reason } }: VideoEventPayloads['videoSubscriberVideoDisabled']): void {
    if (reason && !CHOSEN_REASONS.includes(reason)) this.setState({ showSipModal: true });
  }

  onVideoSubscriberVideoEnabled(): void {
    this.setState({ showSipModal: false });
  }

  /** Somebody who comes back has a new stream, which says nothing of the old one's trouble. */
  override onVideoSessionStreamCreated(event: StreamEvent): void {
    super.onVideoSessionStreamCreated(event);
    if (!event.stream.sip && this.isCounterpart(event.stream)) this.setState({ issue: undefined, showSipModal: false });
  }

  /** False when a call is under way already. */
  async startSIPCall(): Promise<boolean> {
    if (this.getState('sipCall')) return false;
    this.removeCallFailure?.();
    this.setState({ sipCall: 'calling' });
    try {
      await this.ombrixAPI('startSIPCall', { visitID: this.getState('visitID') });
    } catch (error) {
      this.stopSIPCall();
      const message = this.langTerm('error_unable_to_call_the_patient_right_now');
      this.removeCallFailure = this.showToast({ type: 'error', message, overlay: true });
      throw markErrorShown(error);
    }
    this.setState({ sipCall: 'connected' });
    return true;
  }

  stopSIPCall(): void {
    this.setState({ sipCall: undefined });
  }

  renderSIPOverlay(): ReactNode {
    const { isProvider, showSipModal, sipCall, patient } = this.getState();
    if (!isProvider || !(showSipModal || sipCall)) return null;
    return (
      <View style={this.style('sipOverlay')}>
        <SIPCallProviderModal
          inline
          autoClose={false}
          mode={sipCall ? 'call' : 'disconnect'}
          callActive={sipCall === 'connected'}
          patient={patient}
          onCallPatient={this.startSIPCall}
          onSwitchToVideo={() => this.stopSIPCall()}
        />
      </View>
    );
  }

  renderReportMessage(): ReactNode {
    const { issue, currentUserAttendee } = this.getState();
    const muted = currentUserAttendee?.moderatorMuteAudio && this.langTerm('the_visit_officiator_has_muted_you');
    const messages = [issue, muted].filter((message) => typeof message === 'string');
    if (messages.length === 0 || this.hasVisitEnded()) return null;
    return (
      <View style={this.style('reportContainer')}>
        {messages.map((message) => (
          <View key={message} role="alert" style={this.style('report')}>
            <AdvancedText style={this.style('reportText')}>{message}</AdvancedText>
          </View>
        ))}
      </View>
    );
  }
}
