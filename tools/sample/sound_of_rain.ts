/*
 * Synthesizes rain as 16-bit mono sound: smoothed noise, plus short sine tones that start at
 * random and die away. The length is also the seed, so equal lengths give equal samples.
 */
import { wavHeader } from '#core/recordings/wav.ts'
import { SeededRandom } from './seeded_random.ts'

const rate = 16_000

/** Returns a WAV file with steady rain and single drops. */
export function soundOfRain(seconds: number): Buffer {
  const random = new SeededRandom(seconds)
  const samples = new Int16Array(rate * seconds)
  let noise = 0
  let drop = 0
  let pitch = 0
  for (let index = 0; index < samples.length; index++) {
    noise += (random.next() * 2 - 1 - noise) * 0.35
    if (random.isTrue(14 / rate)) {
      drop = 0.2 + random.next() * 0.4
      pitch = 0.3 + random.next() * 0.5
    }
    // Halves a drop in about 115 samples, or 7 milliseconds. A new drop replaces one that still
    // sounds.
    drop *= 0.994
    const fade = Math.min(1, index / rate, (samples.length - index) / rate)
    // Noise adds at most 0.35 and a drop less than 0.24, so the sum stays below 1 and fits into 16
    // bits without wrapping.
    samples[index] = (noise * 0.35 + Math.sin(index * pitch) * drop * 0.4) * fade * 32_767
  }
  const header = wavHeader(samples.byteLength, { rate, channels: 1 })
  return Buffer.concat([header, Buffer.from(samples.buffer)])
}
