/*
 * Plays one second of a 200 Hz tone through the playback and measures what comes out: the same
 * samples at speed 1, and at other speeds a different length with the same pitch and no jumps. The
 * last test reads before anything was added.
 */
import { expect, it } from "vitest"
import { SpeechPlayback } from "./SpeechPlayback.ts"

const SAMPLE_RATE = 24_000
const tone = Float32Array.from({ length: SAMPLE_RATE }, (_, index) =>
  Math.sin((2 * Math.PI * 200 * index) / SAMPLE_RATE)
)

/** Plays a second of sound that comes in pieces, until it is over. */
function play(speed: number): Float32Array {
  const playback = new SpeechPlayback()
  playback.speed = speed
  for (let start = 0; start < tone.length; start += 1000) {
    playback.add(tone.slice(start, start + 1000))
  }
  const blocks: number[] = []
  // This counts input, not output: at speed 2 the loop ends after about half as many blocks.
  while (playback.played < tone.length) {
    const block = new Float32Array(128)
    playback.read(block)
    blocks.push(...block)
  }
  return Float32Array.from(blocks)
}

it("plays speech as it is at its own speed", () => {
  // Blocks of 128 do not divide 24,000: the 188th ends at 24,064, so 64 samples of silence are cut
  // off.
  expect(play(1).subarray(0, tone.length)).toEqual(tone)
})

it.each([0.75, 1.5, 2])("keeps the pitch at speed %d", (speed) => {
  const sound = play(speed)
  expect(sound.length / tone.length).toBeCloseTo(1 / speed, 1)
  // A wave rises through zero once, so 200 crossings are due in each second of output, whatever
  // the speed.
  const crossings = sound.filter((sample, index) => sample >= 0 && sound[index - 1]! < 0).length
  expect(crossings / (sound.length / SAMPLE_RATE) / 200).toBeCloseTo(1, 1)
  // No click where frames meet: no step is much larger than those of the tone itself.
  const steps = sound.subarray(1, -800).map((sample, index) => Math.abs(sample - sound[index]!))
  // The tone itself moves by at most 2π · 200 / 24,000, about 0.05, from one sample to the next.
  expect(Math.max(...steps)).toBeLessThan(0.1)
})

it("is silent while nothing has come, and goes on", () => {
  const playback = new SpeechPlayback()
  const block = new Float32Array([1, 1])
  playback.read(block)
  expect(block).toEqual(new Float32Array(2))
  playback.add(new Float32Array([0.5, 0.25, 1]))
  playback.read(block)
  expect([block, playback.played]).toEqual([new Float32Array([0.5, 0.25]), 2])
})
