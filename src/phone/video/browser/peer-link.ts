/*
 * Wraps one peer connection and trades descriptions and candidates with the other end through
 * `send` and `receive`. One side calls `offer`, and the other answers when that offer arrives.
 * Failures go to `onFailure`, and it is the owner who closes the link or opens another.
 */
import type { LinkMessage } from '../room-protocol';

type LinkStep = Omit<LinkMessage, 'linkId' | 'streamId'>;

/** One end of the direct link that carries one stream to one subscriber. */
export class PeerLink {
  readonly peer = new RTCPeerConnection();

  constructor(
    private readonly send: (step: LinkStep) => void,
    private readonly onFailure: (error: unknown) => void,
  ) {
    // A null candidate marks the end of the search and is not sent.
    this.peer.onicecandidate = ({ candidate }) => candidate && send({ candidate: candidate.toJSON() });
    this.peer.onconnectionstatechange = () => {
      if (this.peer.connectionState === 'failed') onFailure(new Error('The link to the other side failed'));
    };
  }

  offer(): void {
    this.watch(this.describe());
  }

  /** The peer connection keeps these steps in the order in which they were begun. */
  receive({ description, candidate }: LinkStep): void {
    if (candidate) this.watch(this.peer.addIceCandidate(candidate));
    if (!description) return;
    const accepted = this.peer.setRemoteDescription(description);
    this.watch(description.type === 'offer' ? accepted.then(() => this.describe()) : accepted);
  }

  close(): void {
    this.peer.close();
  }

  /**
   * Without an argument `setLocalDescription` makes an offer or an answer, whichever the state
   * calls for, so both sides use this.
   */
  private async describe(): Promise<void> {
    await this.peer.setLocalDescription();
    const description = this.peer.localDescription;
    if (description) this.send({ description: { type: description.type, sdp: description.sdp } });
  }

  private watch(step: Promise<void>): void {
    step.catch((error: unknown) => {
      // Steps cut short by `close` are no failure.
      if (this.peer.signalingState !== 'closed') this.onFailure(error);
    });
  }
}
