/*
 * Drives AudioStreams with a clock and sources made up here, and checks where sound ends up in the
 * time of the recording. startStreams hands a test the callbacks that AudioStreams gave to its
 * sources, a way to move the clock, and tallies that fill as frames come out. Nothing moves the
 * time by itself, and a test stops the streams before it looks at the totals. The last two tests
 * need no streams: they call the framer and the levels directly.
 */
import { expect, it } from "vitest"
import { SAMPLE_RATE, type DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import type { SourceCallbacks } from "../sources/CaptureSources.ts"
import { AudioStreams } from "./AudioStreams.ts"
import { createPcmFramer } from "./createPcmFramer.ts"
import { getAudioLevels } from "./getAudioLevels.ts"
import { toBytes, toSamples } from "./samples.ts"

const SECOND_MS = 1000
const MINUTE_MS = 60 * SECOND_MS
const PIECE_MS = 100

/** Streams whose time and sources a test moves by hand. */
async function startStreams() {
  let now = 5000
  let callbacks: SourceCallbacks | undefined
  const streams = new AudioStreams(
    {
      // Keeps the callbacks through which a test delivers sound. AudioStreams has to call this
      // before its own start resolves, or `sources` below would be undefined.
      start: (given) => {
        callbacks = given
        return Promise.resolve("native")
      },
      stop: () => Promise.resolve(),
      acceptRendererMic: () => false,
      acceptRendererChunk: () => true,
      getMicSource: () => "native",
      getSystemSource: () => "native",
      setMicDeviceName: () => Promise.resolve(),
      restartNative: () => Promise.resolve("native")
    },
    () => now
  )
  const lengths = { audio_in: 0, audio_out: 0 }
  /** When something was heard, in milliseconds from the beginning of the recording. */
  const heardAt: Record<DesktopAudioChannel, number[]> = { audio_in: [], audio_out: [] }
  await streams.start(
    {
      onFrame: (channel, frame) => {
        // Silence is all zeros and the loud sounds here are 9000 and 20,000, so 5000 tells them
        // apart. Without a loud sample the place is -1.
        const place = toSamples(frame).findIndex((sample) => Math.abs(sample) > 5000)
        const frameMs = (frame.length * SECOND_MS) / (2 * SAMPLE_RATE)
        // The frames before this one, plus the place within it: with frames of 100 ms, a sound
        // that opens the frame after 140 others was heard at 14,000 ms.
        const time = lengths[channel] * frameMs + (place * SECOND_MS) / SAMPLE_RATE
        // It may end in the next frame.
        if (place >= 0 && time - (heardAt[channel].at(-1) ?? -Infinity) > 2 * frameMs) {
          heardAt[channel].push(time)
        }
        // Counted last, because the time above needs the number of frames before this one.
        lengths[channel] += 1
      },
      onSystemChunk: () => {},
      onSystemError: () => {}
    },
    null
  )
  return {
    streams,
    lengths,
    heardAt,
    sources: callbacks!,
    moveTo: (time: number) => {
      now = time
    }
  }
}

const silence = (ms: number): Uint8Array => new Uint8Array((2 * SAMPLE_RATE * ms) / SECOND_MS)

it("keeps both sides together for hours, though one clock runs fast and the other side loses pieces", async () => {
  const { streams, lengths, heardAt, sources, moveTo } = await startStreams()
  const startedAt = 5000
  const hours = 2
  const endAt = startedAt + hours * 60 * MINUTE_MS
  // A third of a second in an hour.
  const fastSecondMs = SECOND_MS * (1 - 1e-4)
  let [micAt, systemAt, piece] = [startedAt, startedAt, 0]
  const clap = toBytes(new Int16Array(160).fill(20_000))
  const withClap = (time: number, durationMs: number): Uint8Array => {
    const pcm = silence(PIECE_MS)
    // Pieces follow each other without a gap, so one of them begins less than its own duration
    // after a ten-minute mark. The clap stands at the start of that piece, which for the
    // microphone can be almost 100 ms late; the 120 ms allowed below cover that.
    const intoMinute = (time - startedAt) % (10 * MINUTE_MS)
    // Somebody claps every ten minutes, and both sides hear it.
    if (time > startedAt + MINUTE_MS && intoMinute < durationMs) pcm.set(clap)
    return pcm
  }
  while (systemAt < endAt) {
    piece += 1
    // Now and then the machine is busy, and sound comes late.
    const delayMs = 20 + (piece % 7) * 5 + (piece % 500 === 0 ? 300 : 0)
    moveTo(systemAt + PIECE_MS + delayMs)
    // Every 3000th piece, one in five minutes, never arrives. Piece 6000 covers the last 100 ms
    // before the ten-minute mark, so that gap ends just where a clap begins.
    if (piece % 3000 !== 0) streams.pushRendererSystem(withClap(systemAt, PIECE_MS))
    systemAt += PIECE_MS
    while (micAt < systemAt) {
      // A piece holds 100 ms of samples but covers 99.99 ms. Uncorrected, this side would be about
      // 0.72 s too long after two hours, more than the half second allowed below.
      const durationMs = (PIECE_MS * fastSecondMs) / SECOND_MS
      sources.onMicRecord(withClap(micAt, durationMs), micAt)
      micAt += durationMs
    }
  }
  await streams.stop()

  expect(lengths.audio_in).toBe(lengths.audio_out)
  expect(Math.abs((lengths.audio_in * PIECE_MS) / SECOND_MS - hours * 3600)).toBeLessThan(0.5)
  // Claps come at minutes 10 to 110: the start is left out, and minute 120 is already the end.
  expect(heardAt.audio_in).toHaveLength(hours * 6 - 1)
  expect(heardAt.audio_out).toHaveLength(hours * 6 - 1)
  for (const [index, time] of heardAt.audio_in.entries()) {
    const clappedAt = (index + 1) * 10 * MINUTE_MS
    expect(Math.abs(time - clappedAt)).toBeLessThan(120)
    expect(Math.abs(heardAt.audio_out[index]! - clappedAt)).toBeLessThan(120)
  }
})

it("goes on without a side that is missing, and has it back at its time", async () => {
  const { streams, lengths, heardAt, sources, moveTo } = await startStreams()
  const startedAt = 5000
  const loud = toBytes(new Int16Array((SAMPLE_RATE * PIECE_MS) / SECOND_MS).fill(9000))
  for (let time = 0; time < 20 * SECOND_MS; time += PIECE_MS) {
    moveTo(startedAt + time + PIECE_MS)
    sources.onSystemRecord(silence(PIECE_MS), startedAt + time)
    // The microphone is away from second 4 to second 14.
    const isPlugged = time < 4 * SECOND_MS || time >= 14 * SECOND_MS
    if (isPlugged) {
      sources.onMicRecord(time === 14 * SECOND_MS ? loud : silence(PIECE_MS), startedAt + time)
    }
    if (time % 500 === 0) streams.padMissing()
    // Looked at after each piece: with frames of 100 ms, the missing side may be 5.1 s behind at
    // most, though it is away for ten.
    expect(lengths.audio_out - lengths.audio_in).toBeLessThanOrEqual(51)
  }
  await streams.stop()
  expect(lengths).toEqual({ audio_in: 200, audio_out: 200 })
  expect(heardAt.audio_in).toEqual([14 * SECOND_MS])
})

it.each([
  {
    when: "the app stood still, and has what was heard meanwhile",
    wakes: [30],
    wasAwake: true,
    seconds: 40
  },
  { when: "the machine slept, and counts none of it", wakes: [30], wasAwake: false, seconds: 20 },
  {
    when: "the machine slept twice, and heard nothing between",
    wakes: [25, 40],
    wasAwake: false,
    seconds: 20
  }
])("goes on after $when", async ({ wakes, wasAwake, seconds }) => {
  const { streams, lengths, heardAt, sources, moveTo } = await startStreams()
  const startedAt = 5000
  const wokeAt = Math.max(...wakes)
  // Second 20 lies in the gap, so it is heard only where the sound of the gap is handed in later.
  // The other one comes five seconds after the last wake.
  const loudAt = new Set([20 * SECOND_MS, (wokeAt + 5) * SECOND_MS])
  const loud = toBytes(new Int16Array((SAMPLE_RATE * PIECE_MS) / SECOND_MS).fill(9000))
  const hear = (from: number, to: number): void => {
    for (let time = from * SECOND_MS; time < to * SECOND_MS; time += PIECE_MS) {
      const pcm = loudAt.has(time) ? loud : silence(PIECE_MS)
      sources.onSystemRecord(pcm, startedAt + time)
      sources.onMicRecord(pcm, startedAt + time)
    }
  }
  for (let second = 0; second < 10; second++) {
    hear(second, second + 1)
    moveTo(startedAt + (second + 1) * SECOND_MS)
    streams.padMissing()
  }
  // The clock jumps, and padding is asked for twice before any new sound comes in.
  for (const second of wakes) {
    moveTo(startedAt + second * SECOND_MS)
    streams.padMissing()
    moveTo(startedAt + (second + 0.5) * SECOND_MS)
    streams.padMissing()
  }
  // The clock is half a second past the wake by now: these pieces come late, but with the times at
  // which they were heard.
  if (wasAwake) hear(10, wokeAt)
  hear(wokeAt, wokeAt + 10)
  await streams.stop()
  expect(lengths).toEqual({ audio_in: 10 * seconds, audio_out: 10 * seconds })
  // Sleep is cut out, so ten seconds before it and five after it make 15. Without sleep, both
  // sounds keep their places at 20 and 35.
  expect(heardAt.audio_in).toEqual((wasAwake ? [20, 35] : [15]).map((time) => time * SECOND_MS))
})

it("cuts frames of their own memory, whatever comes in", () => {
  const frames: Uint8Array[] = []
  const framer = createPcmFramer(320, (frame) => frames.push(frame))
  const data = Uint8Array.from({ length: 1280 }, (_, index) => index)
  const first = data.slice(0, 1000)
  framer.push(first)
  // 360 of these bytes still wait in the framer. Had it kept a view of them, the second frame
  // would begin with zeros.
  first.fill(0)
  framer.push(data.subarray(1000, 1100))
  expect(frames).toHaveLength(1)
  framer.push(data.subarray(1100))
  expect(frames).toEqual([data.slice(0, 640), data.slice(640)])
})

// With twelve slices, 24 samples make two for each, and a 25th is left out. 4096 is an eighth of
// 32,768, and four times that is 0.5; the loudest sample would give 4, which is capped at 1.
it.each([
  { when: "nothing was heard", samples: [], levels: 0 },
  { when: "there are fewer samples than slices", samples: [9000, 9000], levels: 0 },
  { when: "it is as loud as can be", samples: Array(24).fill(-32_768), levels: 1 },
  { when: "somebody speaks", samples: Array(25).fill(4096), levels: 0.5 }
])("draws a level of $levels when $when", ({ samples, levels }) => {
  expect(getAudioLevels(toBytes(Int16Array.from(samples)))).toEqual(Array(12).fill(levels))
})
