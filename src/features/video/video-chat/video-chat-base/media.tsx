import type { ReactNode } from 'react';
import type { ModalCloser } from '#/component/modal-context';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { isVisitActive } from '#/core/domain/visit-states';
import { VideoPermissionsModal } from '#/features/video/dialogs/video-permissions-modal/video-permissions-modal';
import type {
  StreamEvent,
  VideoEventPayloads,
  VideoStreamRecord,
} from '#/features/video/video-session-manager/video-event-types';
import { VideoPublisherView } from '#/features/video/views/video-publisher-view';
import { VideoSubscriberView } from '#/features/video/views/video-subscriber-view';
import { platform } from '#/phone/device/platform';
import { video } from '#/phone/video/video';
import { CAMERA_UNAVAILABLE, isCameraFault, type VideoError } from '#/phone/video/video-types';
import { VideoTrouble } from './video-trouble';

const SETTLING_TIME = 100;

/** The pictures and the sound: when they may flow, and whose picture is on top. */
export class Media extends VideoTrouble {
  private _mediaPermissionModalClose: ModalCloser | undefined;

  override resolveState(args: ResolveArgs) {
    const { state, selectors } = args;
    const resolved = super.resolveState(args);
    return {
      ...resolved,
      ...this.getState({
        videoSessionReady: false,
        hasPermissions: true,
        accessRequests: 0,
        hasCamera: true,
        cameraRequests: 0,
      }),
      /** Both sides have joined. Until then, and back in the queue, nobody sees or hears anybody else. */
      isLive: isVisitActive(resolved.visit) && !resolved.isStandingBy,
      pinnedUserID: selectors.getCurrentVisitVideoSessionPinnedUserID(state),
      sideBarIsOpen: state.ui.sideBarIsOpen,
    };
  }

  override onVideoSessionConnected(): void {
    super.onVideoSessionConnected();
    // The camera is opened anew.
    this.delay(() => this.setState({ videoSessionReady: true, hasCamera: true }), SETTLING_TIME, 'sessionReady');
  }

  onVideoSessionDisconnected({ session }: VideoEventPayloads['videoSessionDisconnected']): void {
    // Whoever is called out of another call is here before that has ended.
    if (session.visitID && !isSameID(session.visitID, this.getState('visitID'))) return;
    this.clearDelay('sessionReady');
    this.setState({ videoSessionReady: false });
  }

  onVideoSessionMediaPermissionsChanged({ value }: VideoEventPayloads['videoSessionMediaPermissionsChanged']): void {
    if (value) {
      this.delay(this.onAccessGranted, SETTLING_TIME, 'accessGranted');
      return;
    }
    this.clearDelay('accessGranted');
    this.setState({ hasPermissions: false });
    this.showPermissionsHelp();
  }

  override onVideoPublisherError(error: VideoError): void {
    super.onVideoPublisherError(error);
    if (isCameraFault(error)) this.setState({ hasCamera: false });
    if (error.code === CAMERA_UNAVAILABLE) this.showPermissionsHelp();
  }

  /**
   * The session view asks for camera and microphone when it mounts, and the publisher's opens them, so each is keyed by
   * a count. Where only the camera is missing, the call goes on.
   */
  askForAccessAgain(): void {
    this.setState(({ hasPermissions, accessRequests, cameraRequests }) => ({
      hasCamera: true,
      ...(hasPermissions ? { cameraRequests: cameraRequests + 1 } : { accessRequests: accessRequests + 1 }),
    }));
  }

  private onAccessGranted(): void {
    this.setState({ hasPermissions: true });
    void this._mediaPermissionModalClose?.();
  }

  override onConfirmationRead(): void {
    super.onConfirmationRead();
    if (!this.getState('hasPermissions')) this.showPermissionsHelp();
  }

  private showPermissionsHelp(): void {
    // It would take the confirmation's place after half a second.
    if (this.isBeingConfirmed) return;
    const onClose = () => {
      this._mediaPermissionModalClose = undefined;
    };
    if (this.isFollowingVisit())
      this._mediaPermissionModalClose ??= this.pushModal(<VideoPermissionsModal onClose={onClose} />);
  }

  onStateUpdated_isLive(isLive: boolean): void {
    this.limitReception();
    if (isLive && !this.getState('hasPermissions')) this.showPermissionsHelp();
  }

  override onVideoSessionStreamCreated(event: StreamEvent): void {
    super.onVideoSessionStreamCreated(event);
    this.limitReception();
    this.forceUpdate();
  }

  onVideoSessionStreamDestroyed(_event: StreamEvent): void {
    this.forceUpdate();
  }

  onVideoSessionStreamPropertyChanged(_event: StreamEvent): void {
    this.forceUpdate();
  }

  /** The application receives every stream as soon as it is announced, whether or not a view shows it. */
  private limitReception(): void {
    const isLive = this.getState('isLive');
    for (const { streamId } of this.getSubscriberStreams())
      video.subscribeToStream(streamId, { subscribeToAudio: isLive, subscribeToVideo: isLive });
  }

  getSubscriberStreams(): VideoStreamRecord[] {
    const { visitID, currentUserID } = this.getState();
    const streams = visitID ? this.getApp().videoSessionManagerGetStreams(visitID) : [];
    return streams.filter(({ userID }) => userID !== currentUserID);
  }

  private canShowVideo(): boolean {
    const { videoSessionReady, hasPermissions, hasRecalledCall } = this.getState();
    return videoSessionReady && hasPermissions && hasRecalledCall && this.isInSession();
  }

  /** Each would fill the screen, so one is in sight: the pinned or talking user, the counterpart, else the oldest. */
  renderSubscribers(showPin: boolean): ReactNode {
    const { isLive, pinnedUserID, talkingUserID } = this.getState();
    if (!isLive || !this.canShowVideo()) return null;
    const streams = this.getSubscriberStreams();
    // Whoever was pinned or talked last may have left.
    const chosen = [pinnedUserID, talkingUserID].find((id) => streams.some(({ userID }) => userID === id));
    const isOnTop = (stream: VideoStreamRecord) => (chosen ? stream.userID === chosen : this.isCounterpart(stream));
    // Another device of the same person may sleep since before the call: it is still in the room, and sends nothing.
    const isSending = ({ hasVideo, hasAudio }: VideoStreamRecord) => hasVideo || hasAudio;
    const rankOf = (stream: VideoStreamRecord) => {
      if (!isOnTop(stream)) return stream.creationTime;
      return isSending(stream) ? -1 : 0;
    };
    const shown = [...streams].sort((a, b) => rankOf(b) - rankOf(a)).at(-1);

    // The others are moved aside. Android takes a view whose order changes out of the window, which ends its video.
    return streams.map((stream) => (
      <VideoSubscriberView
        key={stream.streamId}
        userID={stream.userID}
        stream={stream}
        fullScreen
        muteIcon={false}
        showPin={showPin && stream === shown}
        style={this.style('subscriber', stream !== shown && 'outOfSight')}
        noNavigatorStateFreezes
      />
    ));
  }

  renderPublisher(showPin: boolean): ReactNode {
    if (!this.canShowVideo()) return null;
    const { isLive, isProvider, currentUserID, pinnedUserID, sideBarIsOpen, cameraRequests } = this.getState();
    const minimized = isLive && pinnedUserID !== currentUserID;
    return (
      <VideoPublisherView
        key={`selfView${cameraRequests}`}
        testID="selfView"
        userID={currentUserID}
        minimized={minimized}
        withholdAudio={!isLive}
        withholdVideo={!isLive && !isProvider}
        showPin={showPin}
        style={this.style(
          minimized ? 'publisherMinimized' : 'publisherMaximized',
          // Android draws the own picture above everything.
          sideBarIsOpen && platform.isAndroid() && 'outOfSight',
        )}
        noNavigatorStateFreezes
      />
    );
  }
}
