const TONES_HZ = [660, 880, 660];

/** Three soft strokes of a bell. A computer without sound stays silent. */
export function playChime(): void {
  try {
    const context = new AudioContext();
    TONES_HZ.forEach((hz, place) => {
      const start = context.currentTime + place * 0.35;
      const tone = new OscillatorNode(context, { frequency: hz });
      const gain = new GainNode(context);
      gain.gain.setValueAtTime(0.0001, start);
      gain.gain.exponentialRampToValueAtTime(0.18, start + 0.05);
      gain.gain.exponentialRampToValueAtTime(0.0001, start + 0.32);
      tone.connect(gain).connect(context.destination);
      tone.start(start);
      tone.stop(start + 0.34);
    });
    setTimeout(() => void context.close().catch(() => {}), 1500);
  } catch {} // the alert shows all the same
}
