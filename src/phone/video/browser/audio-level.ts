const INTERVAL = 100;
/** About one interval of sound, so that no short sound is missed. */
const SAMPLE_COUNT = 4096;

/** Reports the loudness, from 0 to 1, several times a second until the returned function is called. */
export function watchAudioLevel(media: MediaStream, onLevel: (level: number) => void): () => void {
  // Nobody hears this context, so it may work through the sound in long pieces, which spares the battery.
  const context = new AudioContext({ latencyHint: 'playback' });
  const analyser = new AnalyserNode(context, { fftSize: SAMPLE_COUNT });
  context.createMediaStreamSource(media).connect(analyser);

  const samples = new Float32Array(SAMPLE_COUNT);
  const timer = setInterval(() => {
    if (context.state === 'suspended') context.resume().catch(() => {});
    analyser.getFloatTimeDomainData(samples);
    const peak = samples.reduce((loudest, sample) => Math.max(loudest, Math.abs(sample)), 0);
    onLevel(Math.min(peak, 1));
  }, INTERVAL);

  return () => {
    clearInterval(timer);
    context.close().catch(() => {});
  };
}
