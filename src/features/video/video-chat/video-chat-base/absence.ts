import type { ResolveArgs } from '#/component/store-binding';
import type { StreamEvent, VideoEventPayloads } from '#/features/video/video-session-manager/video-event-types';
import { Media } from './media';

/** Longer than somebody takes who has just joined, or whose network drops for a moment. */
const PATIENCE = 3000;

/** Notices when the other side is missing from a running call, which otherwise is a black screen. */
export class Absence extends Media {
  override resolveState(args: ResolveArgs) {
    return { ...super.resolveState(args), ...this.getState({ isAlone: false }) };
  }

  override onStateUpdated_isLive(isLive: boolean): void {
    super.onStateUpdated_isLive(isLive);
    this.lookForCounterpart();
  }

  override onVideoSessionStreamCreated(event: StreamEvent): void {
    super.onVideoSessionStreamCreated(event);
    this.lookForCounterpart();
  }

  override onVideoSessionStreamDestroyed(event: StreamEvent): void {
    super.onVideoSessionStreamDestroyed(event);
    this.lookForCounterpart();
  }

  override onVideoSessionDisconnected(event: VideoEventPayloads['videoSessionDisconnected']): void {
    super.onVideoSessionDisconnected(event);
    this.lookForCounterpart();
  }

  private lookForCounterpart(): void {
    const { isLive, isQuickVisit } = this.getState();
    // The patient may be on the telephone, and a quick visit's is whoever was let in.
    const isHere = this.getSubscriberStreams().some(
      (stream) => isQuickVisit || stream.sip || this.isCounterpart(stream),
    );
    if (isLive && !isHere) {
      this.delay(() => this.setState({ isAlone: true }), PATIENCE, 'absence');
    } else {
      this.clearDelay('absence');
      this.setState({ isAlone: false });
    }
  }
}
