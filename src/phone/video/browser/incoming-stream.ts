/*
 * Receives one stream over a direct link, plays its sound through an audio element in the page and
 * gathers its image in `picture` for views to show. The constructor opens the link, and a link
 * that fails is closed and opened anew after a pause. The reception settings are kept, so that
 * they can be applied to the tracks of each new link. Events go to the view that called `reportTo`
 * last and are lost while there is none.
 */
import type { LinkMessage, MessageToRoom } from '../room-protocol';
import type { Reception } from '../subscriptions';
import type { Handlers, SubscriberEvent, SubscriberEvents, VideoStream } from '../video-types';
import { watchAudioLevel } from './audio-level';
import { PeerLink } from './peer-link';
import { toVideoError } from './video-error';

const RELINK_PAUSE = 1000;

type GetHandlers = () => Handlers<SubscriberEvents>;

/** Receives somebody's stream. It plays the sound itself, so that the sound goes on while no view shows the picture. */
export class IncomingStream {
  readonly picture = new MediaStream();
  private readonly speaker = document.createElement('audio');
  private link?: PeerLink;
  /**
   * Names the present link. Steps that still arrive for an earlier one carry another id and are
   * ignored.
   */
  private linkId = '';
  private getHandlers?: GetHandlers;
  private stopWatchingLevel?: () => void;
  private relinkTimer?: ReturnType<typeof setTimeout>;

  constructor(
    private stream: VideoStream,
    private reception: Reception,
    private readonly send: (message: MessageToRoom) => void,
  ) {
    Object.assign(this.speaker.dataset, { testid: 'subscriberAudio', connection: stream.connection.data });
    document.body.append(this.speaker);
    this.openLink();
  }

  /** Sends the events to a view until the returned function is called. */
  reportTo(getHandlers: GetHandlers): () => void {
    this.getHandlers = getHandlers;
    // A view that comes after the link was made would otherwise not learn of it.
    if (this.link?.peer.connectionState === 'connected') getHandlers().connected(this.about());
    return () => {
      // A newer view may have taken over already, and its handlers must stay.
      if (this.getHandlers === getHandlers) this.getHandlers = undefined;
    };
  }

  setReception(reception: Reception): void {
    this.reception = reception;
    this.speaker.muted = !reception.subscribeToAudio;
    // The element wants 0 to 1, so an `audioVolume` of 50 becomes 0.5.
    this.speaker.volume = reception.audioVolume / 100;
    for (const track of this.picture.getTracks()) track.enabled = reception.subscribeToVideo;
  }

  setStream(stream: VideoStream): void {
    const hadVideo = this.stream.hasVideo;
    this.stream = stream;
    // Other changes of the stream are stored without an event.
    if (stream.hasVideo === hadVideo) return;
    const name = stream.hasVideo ? 'videoEnabled' : 'videoDisabled';
    this.getHandlers?.()[name]({ ...this.about(), reason: 'publishVideo' });
  }

  receive(message: LinkMessage): void {
    if (message.linkId === this.linkId) this.link?.receive(message);
  }

  close(): void {
    // Without this a pending relink would open a link after the stream was closed.
    clearTimeout(this.relinkTimer);
    this.closeLink();
    this.speaker.remove();
  }

  private about(): SubscriberEvent {
    return { target: { stream: { ...this.stream } } };
  }

  private sendStep(step: Partial<LinkMessage>): void {
    const { streamId, connection } = this.stream;
    this.send({ kind: 'link', to: connection.id, link: { ...step, linkId: this.linkId, streamId } });
  }

  private openLink(): void {
    this.linkId = crypto.randomUUID();
    const link = new PeerLink(
      (step) => this.sendStep(step),
      (error) => this.relink(error),
    );
    this.link = link;
    link.peer.addEventListener('connectionstatechange', () => {
      if (link.peer.connectionState === 'connected') this.getHandlers?.().connected(this.about());
    });

    // Both tracks exist before the offer is made, so that the offer asks for one sound and one
    // picture.
    const receiveTrack = (kind: string) => link.peer.addTransceiver(kind, { direction: 'recvonly' }).receiver.track;
    this.playSound(new MediaStream([receiveTrack('audio')]));
    const track = receiveTrack('video');
    // The track exists before any data does; it unmutes when the picture starts to arrive.
    track.onunmute = () => this.getHandlers?.().videoDataReceived(this.about());
    this.picture.addTrack(track);
    // Has to follow `addTrack`, since it switches the tracks found in `picture`.
    this.setReception(this.reception);
    link.offer();
  }

  private playSound(sound: MediaStream): void {
    this.speaker.srcObject = sound;
    this.stopWatchingLevel = watchAudioLevel(sound, (audioLevel) => {
      // After a reload the browser allows sound only once the camera is on or the page was touched: keep asking.
      if (this.speaker.paused) this.speaker.play().catch(() => {});
      this.getHandlers?.().audioLevel({ ...this.about(), audioLevel });
    });
  }

  private closeLink(): void {
    if (!this.link) return;
    // Goes out under the present `linkId`, hence before `openLink` chooses a new one.
    this.sendStep({ closed: true });
    this.link.close();
    this.link = undefined;
    this.stopWatchingLevel?.();
    // `picture` itself stays the same object, so a view that shows it goes on with the next link's
    // track.
    for (const track of this.picture.getTracks()) this.picture.removeTrack(track);
  }

  /**
   * The error is reported although a new attempt follows 1000 ms later. A further failure leads
   * here again, so the attempts go on until `close`.
   */
  private relink(error: unknown): void {
    this.closeLink();
    this.relinkTimer = setTimeout(() => this.openLink(), RELINK_PAUSE);
    this.getHandlers?.().error({ ...this.about(), ...toVideoError(error) });
  }
}
