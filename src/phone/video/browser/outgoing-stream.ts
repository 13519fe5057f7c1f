/*
 * Captures camera and microphone into `media` and sends the tracks over a separate link for each
 * subscriber's request. The constructor opens the devices, then `publish` tells the room what the
 * stream carries, and `onPublished` receives the stream with its id. From then on, offers that
 * reach `receive` open links. Opening and flipping share one queue, so they never overlap. `end`
 * drops the links and the id but keeps the devices, while `close` stops the devices too.
 */
import type { LinkMessage, MessageToRoom } from '../room-protocol';
import {
  CAMERA_LOST,
  CAMERA_UNAVAILABLE,
  type DisconnectReason,
  type Handlers,
  type PublisherEvents,
  type PublisherProperties,
  type VideoStream,
} from '../video-types';
import { watchAudioLevel } from './audio-level';
import { PeerLink } from './peer-link';
import { toVideoError } from './video-error';

/**
 * Any position but `back` asks for the camera that faces the user.
 */
const cameraFor = ({ cameraPosition }: PublisherProperties): MediaTrackConstraints => ({
  facingMode: cameraPosition === 'back' ? 'environment' : 'user',
  frameRate: 30,
});

function stopTracks(tracks: MediaStreamTrack[]): void {
  for (const track of tracks) track.stop();
}

/** Holds camera and microphone, and sends them to everybody who subscribes. */
export class OutgoingStream {
  readonly media = new MediaStream();
  /**
   * Keyed by subscriber and link id, so the old and the new link of one subscriber can stand side
   * by side.
   */
  private readonly links = new Map<string, { link: PeerLink; subscriber: string; videoSender?: RTCRtpSender }>();
  /** Set while the room knows the stream. */
  streamId?: string;
  /**
   * Once set it stays set; device work that was queued or under way looks at it before going on.
   */
  private isClosed = false;
  private stopWatchingLevel?: () => void;
  /** The work on the devices, one step at a time. */
  private deviceWork = Promise.resolve();

  constructor(
    private properties: PublisherProperties,
    private readonly getHandlers: () => Handlers<PublisherEvents>,
    private readonly send: (message: MessageToRoom) => void,
  ) {
    this.withDevices(async () => {
      const both = this.capture({ audio: true, video: cameraFor(properties) });
      // If the two can't be had together, sound alone is tried. Without a camera, for example,
      // `both` rejects, the sound is published, and `await both` below then throws the first error
      // into `withDevices`, which reports it. If the sound fails too, its own error ends up there.
      if (!(await both.catch(() => this.capture({ audio: true })))) return;
      this.stopWatchingLevel = watchAudioLevel(this.media, (level) => this.streamId && getHandlers().audioLevel(level));
      this.publish();
      // Tells of a camera that failed.
      await both;
    });
  }

  setProperties(properties: PublisherProperties): void {
    // Compared before the old properties are overwritten.
    const flips = properties.cameraPosition !== this.properties.cameraPosition;
    this.properties = properties;
    this.silenceTracks();
    this.sendCamera();
    this.publish();
    if (flips) this.withDevices(() => this.flipCamera());
  }

  /** Tells the room what the stream carries, which also starts it. */
  publish(): void {
    // Until a device is open there is nothing to tell; the constructor publishes by itself once
    // one is.
    if (this.isClosed || this.media.getTracks().length === 0) return;
    const { publishAudio, publishVideo, withholdVideo } = this.properties;
    const hasVideo = publishVideo && !withholdVideo && this.isOpen('video');
    this.send({ kind: 'publish', hasAudio: publishAudio && this.isOpen('audio'), hasVideo });
  }

  private isOpen(kind: 'audio' | 'video'): boolean {
    // A track that was stopped or lost its device is no longer `live`, even while it is still in
    // `media`.
    return this.media.getTracks().some((track) => track.kind === kind && track.readyState === 'live');
  }

  onPublished(stream: VideoStream): void {
    // Closes the links of the former stream and reports its end while its id is still set.
    this.end('clientDisconnected');
    this.streamId = stream.streamId;
    this.getHandlers().streamCreated(stream);
  }

  receive(subscriber: string, message: LinkMessage): void {
    // Also turns away link steps that belong to a received stream, since the call passes those
    // here too.
    if (message.streamId !== this.streamId) return;
    const key = `${subscriber}/${message.linkId}`;
    // Only an offer opens a link, and the same message is then handed to it below. Other steps for
    // an unknown key are dropped.
    if (message.description?.type === 'offer' && !this.links.has(key)) this.openLink(key, subscriber, message);
    if (message.closed) this.closeLink(key);
    else this.links.get(key)?.link.receive(message);
  }

  dropSubscriber(connectionId: string): void {
    for (const [key, { subscriber }] of this.links) if (subscriber === connectionId) this.closeLink(key);
  }

  /** Ends the stream but keeps the devices, for a new stream once the room is back. */
  end(reason: DisconnectReason): void {
    for (const key of this.links.keys()) this.closeLink(key);
    if (!this.streamId) return;
    this.streamId = undefined;
    this.getHandlers().streamDestroyed({ reason });
  }

  close(reason: DisconnectReason): void {
    if (this.isClosed) return;
    // Set first, so that `capture` releases devices that open later and queued work is skipped.
    this.isClosed = true;
    stopTracks(this.media.getTracks());
    this.stopWatchingLevel?.();
    this.send({ kind: 'unpublish' });
    this.end(reason);
  }

  private withDevices(work: () => Promise<void>): void {
    // Work waits for what was queued before it. The `catch` leaves the chain resolved, so one
    // failure doesn't block the next step.
    this.deviceWork = this.deviceWork
      .then(() => (this.isClosed ? undefined : work()))
      .catch((error: unknown) => this.onDeviceFailure(error, CAMERA_UNAVAILABLE));
  }

  /**
   * Publishes first, so that the room learns which kinds are left. If sound is still open and the
   * picture is not, the camera is to blame and the error gets the camera's code; otherwise the
   * code from `toVideoError` stands.
   */
  private onDeviceFailure(error: unknown, cameraCode: string): void {
    if (this.isClosed) return;
    this.publish();
    const isCamera = this.isOpen('audio') && !this.isOpen('video');
    this.getHandlers().error({ ...toVideoError(error), ...(isCamera && { code: cameraCode }) });
  }

  /** Answers false, and lets the devices go again, when the call was left while they opened. */
  private async capture(constraints: MediaStreamConstraints): Promise<boolean> {
    const tracks = (await navigator.mediaDevices.getUserMedia(constraints)).getTracks();
    if (this.isClosed) {
      stopTracks(tracks);
      return false;
    }
    for (const track of tracks) {
      this.media.addTrack(track);
      track.onended = () => this.onDeviceFailure(new Error('The device is gone'), CAMERA_LOST);
    }
    // New tracks start enabled, so the present settings have to be applied to them.
    this.silenceTracks();
    return true;
  }

  private silenceTracks(): void {
    const { publishAudio, publishVideo } = this.properties;
    for (const track of this.media.getTracks()) track.enabled = track.kind === 'audio' ? publishAudio : publishVideo;
  }

  private async flipCamera(): Promise<void> {
    // Many devices open only one camera at a time.
    const previous = this.media.getVideoTracks();
    // Stopping a track from code fires no `ended` event, so a flip isn't reported as a lost
    // camera.
    stopTracks(previous);
    if (!(await this.capture({ video: cameraFor(this.properties) }))) return;
    // The stopped tracks have to go before `sendCamera`, which takes the first video track in
    // `media`.
    for (const track of previous) this.media.removeTrack(track);
    this.sendCamera();
    this.publish();
  }

  /** Gives every link the present camera, or none while the picture is withheld. */
  private sendCamera(): void {
    // A null track stops the sending without a new offer and answer.
    const [camera = null] = this.properties.withholdVideo ? [] : this.media.getVideoTracks();
    for (const { videoSender } of this.links.values()) videoSender?.replaceTrack(camera).catch(() => {});
  }

  private openLink(key: string, subscriber: string, { linkId, streamId }: LinkMessage): void {
    // When a link fails, it is the subscriber who asks for a new one.
    const link = new PeerLink(
      (step) => this.send({ kind: 'link', to: subscriber, link: { ...step, linkId, streamId } }),
      () => this.closeLink(key),
    );
    const senders = this.media.getTracks().map((track) => link.peer.addTrack(track));
    this.links.set(key, { link, subscriber, videoSender: senders.find(({ track }) => track?.kind === 'video') });
    // `addTrack` put the camera on the link even if the picture is withheld; this takes it off
    // again.
    this.sendCamera();
  }

  private closeLink(key: string): void {
    this.links.get(key)?.link.close();
    this.links.delete(key);
  }
}
