import type { ID } from '#/core/records/id';
import type { VideoEventPayloads, VideoStreamRecord } from './video-event-types';

const SAMPLE_WINDOW = 1000;
const CHECK_INTERVAL = 250;
const CHANGE_INTERVAL = 600;
const TALKING_LEVEL = 0.065;

/** Picks the stream of whoever is talking from the audio levels. Silence keeps the last speaker. */
export class ActiveSpeaker {
  private readonly samples = new Map<string, { time: number; value: number }[]>();
  private readonly lastCheck = new Map<ID | undefined, number>();
  private readonly lastChange = new Map<ID | undefined, number>();
  private speakerID?: string;

  constructor(
    private readonly findStream: (visitID: ID | undefined, streamId: string) => VideoStreamRecord | undefined,
  ) {}

  /** Files a level, and answers the change of speaker that it causes. */
  hear(
    { streamId, visitID }: VideoStreamRecord,
    value: number,
  ): VideoEventPayloads['videoSessionTalkingStreamChanged'] | undefined {
    const now = Date.now();
    const recent = this.samples.get(streamId)?.filter(({ time }) => now - time < SAMPLE_WINDOW) ?? [];
    this.samples.set(streamId, [...recent, { time: now, value }]);

    if (now - (this.lastCheck.get(visitID) ?? 0) < CHECK_INTERVAL) return undefined;
    this.lastCheck.set(visitID, now);

    const stream = this.getTalkingStream(visitID);
    if (!stream || stream.streamId === this.speakerID) return undefined;
    if (now - (this.lastChange.get(visitID) ?? 0) < CHANGE_INTERVAL) return undefined;
    this.lastChange.set(visitID, now);

    const _stream = this.speakerID ? this.findStream(visitID, this.speakerID) : undefined;
    this.speakerID = stream.streamId;
    return { stream, _stream };
  }

  getTalkingStream(visitID: ID | undefined): VideoStreamRecord | undefined {
    let loudest: { streamId: string; mean: number } | undefined;
    for (const [streamId, samples] of this.samples) {
      const mean = samples.reduce((sum, { value }) => sum + value, 0) / samples.length;
      if (!loudest || mean > loudest.mean) loudest = { streamId, mean };
    }
    return loudest && loudest.mean >= TALKING_LEVEL ? this.findStream(visitID, loudest.streamId) : undefined;
  }

  forget({ streamId, visitID }: VideoStreamRecord): void {
    this.samples.delete(streamId);
    this.lastCheck.delete(visitID);
    this.lastChange.delete(visitID);
    if (this.speakerID === streamId) this.speakerID = undefined;
  }
}
