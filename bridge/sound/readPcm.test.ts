/*
 * Feeds one second of a 200 Hz tone to `PcmWriter` in small blocks, at several rates. Nine or ten
 * pieces pass, since steps added up in floating point may leave the tenth piece one sample short.
 */
import { expect, it } from "vitest"
import { PcmWriter } from "./readPcm.ts"

it.each([48_000, 44_100, 16_000, 8000])(
  "keeps the length and the loudness of a tone at %i a second",
  (rate) => {
    const pieces: Uint8Array[] = []
    const writer = new PcmWriter((piece) => pieces.push(piece))
    const tone = Float32Array.from({ length: rate }, (_, index) =>
      Math.sin((2 * Math.PI * 200 * index) / rate)
    )
    for (let start = 0; start < tone.length; start += 480) {
      writer.add(tone.subarray(start, start + 480), rate)
    }
    expect(pieces.length).toBeGreaterThanOrEqual(9)
    expect(pieces.length).toBeLessThanOrEqual(10)
    const samples = new Int16Array(pieces[4]!.buffer)
    expect(samples.length).toBe(1600)
    expect(Math.max(...samples) / 0x7fff).toBeCloseTo(1, 1)
  }
)
