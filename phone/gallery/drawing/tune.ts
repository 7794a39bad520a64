import { Random } from '../random';

/** Five notes that go with each other. */
const notes = [523.25, 587.33, 659.25, 783.99, 880];

/** Plays a music box, each seed another tune, in samples from -1 to 1. */
export function composeTune(seed: number, seconds: number, sampleRate: number) {
  const random = new Random(seed);
  const samples = new Float32Array(seconds * sampleRate);
  const beat = sampleRate / 2;
  for (let start = 0; start < samples.length; start += beat * random.pick([1, 1, 2])) {
    const frequency = random.pick(notes);
    for (let index = start; index < samples.length; index++) {
      const time = (index - start) / sampleRate;
      if (time > 1) break;
      const tone = Math.sin(2 * Math.PI * frequency * time) * Math.exp(-5 * time);
      samples[index] = (samples[index] ?? 0) + tone * 0.3;
    }
  }
  return samples;
}
