const SAMPLE_RATE = 8000;
const DURATION = 0.6;
const NOTE_GAP = 0.14;
const HEADER_SIZE = 44;

/** A soft bell, that many seconds after it was struck. */
function bell(frequency: number, time: number): number {
  if (time < 0) return 0;
  const phase = 2 * Math.PI * frequency * time;
  const envelope = Math.min(time / 0.008, 1) * Math.exp(-time * 9);
  return envelope * (Math.sin(phase) + 0.2 * Math.sin(2 * phase));
}

/** A WAV file, 16 bits and mono, of those notes in turn. */
function chime(frequencies: number[]): Buffer {
  const count = SAMPLE_RATE * DURATION;
  const file = Buffer.alloc(HEADER_SIZE + count * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16); // size of the format block
  file.writeUInt16LE(1, 20); // uncompressed
  file.writeUInt16LE(1, 22); // channels
  file.writeUInt32LE(SAMPLE_RATE, 24);
  file.writeUInt32LE(SAMPLE_RATE * 2, 28); // bytes per second
  file.writeUInt16LE(2, 32); // bytes per sample
  file.writeUInt16LE(16, 34); // bits per sample
  file.write('data', 36);
  file.writeUInt32LE(count * 2, 40);

  for (let index = 0; index < count; index++) {
    const time = index / SAMPLE_RATE;
    const level = frequencies.reduce((sum, frequency, note) => sum + bell(frequency, time - note * NOTE_GAP), 0);
    const fadeOut = Math.min((DURATION - time) / 0.05, 1);
    file.writeInt16LE(Math.round(level * fadeOut * 12_000), HEADER_SIZE + index * 2);
  }
  return file;
}

const D5 = 587.33;
const A5 = 880;

/** Rising when someone joins, falling when someone leaves. */
export const SOUNDS = {
  'visit-join-notification-sound.mp3': chime([D5, A5]),
  'visit-leave-notification-sound.mp3': chime([A5, D5]),
};
