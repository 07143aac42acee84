/*
 * Turns bytes of 16-bit sound into samples and back, as views of the same memory where alignment
 * allows.
 */
import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"

export const BYTES_PER_SAMPLE = 2
export const SAMPLES_PER_MS = SAMPLE_RATE / 1000

/** The same memory where that is possible. */
export function toSamples(pcm: Uint8Array): Int16Array {
  // An odd last byte is left out.
  const sampleCount = Math.floor(pcm.length / BYTES_PER_SAMPLE)
  // An Int16Array has to begin at an even offset; an odd one would throw.
  return pcm.byteOffset % BYTES_PER_SAMPLE === 0
    ? new Int16Array(pcm.buffer, pcm.byteOffset, sampleCount)
    : new Int16Array(pcm.slice().buffer, 0, sampleCount)
}

export const toBytes = ({ buffer, byteOffset, byteLength }: Int16Array): Uint8Array =>
  new Uint8Array(buffer, byteOffset, byteLength)
