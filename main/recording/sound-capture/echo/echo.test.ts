/*
 * Sends made-up voices, one of them through a made-up room, frame by frame through `EchoCheck`,
 * and measures how much echo is left and how well the user's voice survives. All chance comes from
 * fixed seeds, so the measured values can be held against fixed limits. The decision itself is
 * tested apart from sound, with figures given straight to `resolveState`.
 */
import { expect, it } from "vitest"
import { toBytes, toSamples } from "../streams/samples.ts"
import { EchoCheck } from "./EchoCheck.ts"
import { resolveState } from "./resolveState.ts"

/**
 * A tenth of a second at 16,000 samples a second. `SECONDS` has to give a whole number of frames,
 * here 140, or `clean` would miss the end.
 */
const FRAME = 1600
const SECONDS = 14
/** From when on the user speaks, too. */
const USER_SPEAKS_AT = 8

/** A voice of its own: a humming throat, its syllables and its breath. */
function makeVoice(pitch: number, seed: number): Float64Array {
  const random = makeRandom(seed)
  const voice = new Float64Array(SECONDS * 16_000)
  let [phase, breath, loudness, wanted, tone] = [0, 0, 0, 0, pitch]
  for (let index = 0; index < voice.length; index++) {
    if (index % 2400 === 0) {
      // Every 0.15 seconds a new syllable, of a loudness between 0.1 and 0.5, or in about a
      // quarter of cases a pause.
      wanted = random() > -0.5 ? 0.3 + 0.2 * random() : 0
      tone = pitch * (1 + 0.3 * random())
    }
    // Glides to the new loudness, as a jump would click.
    loudness += (wanted - loudness) / 400
    phase = (phase + tone / 16_000) % 1
    breath += 0.4 * (random() - breath)
    voice[index] = loudness * (0.5 - phase + 0.6 * breath)
  }
  return voice
}

/** Between -1 and 1, and the same each time. */
function makeRandom(seed: number): () => number {
  let state = seed
  return () => {
    state = (state * 1_103_515_245 + 12_345) % 2_147_483_648
    // The state stays below 2 to the power of 31, so this gives 0 to just under 2, less 1.
    return state / 1_073_741_824 - 1
  }
}

/** What a microphone in a room hears of the speakers: late, quieter, and from all walls. */
function playInRoom(voice: Float64Array): Float64Array {
  const random = makeRandom(7)
  // Delays run from 900 to 3260 samples, within the 4096 that `EchoPath` can learn. The first path
  // is the direct one, and later ones fade.
  const paths = Array.from({ length: 60 }, (_, index) => ({
    delay: 900 + 40 * index,
    volume: index === 0 ? 0.3 : 0.12 * random() * Math.exp(-index / 15)
  }))
  return voice.map((_, index) =>
    paths.reduce((sum, { delay, volume }) => sum + volume * (voice[index - delay] ?? 0), 0)
  )
}

const toFrames = (sound: Float64Array): readonly Uint8Array[] =>
  Array.from({ length: sound.length / FRAME }, (_, index) =>
    toBytes(
      Int16Array.from(sound.subarray(index * FRAME, (index + 1) * FRAME), (value) => 32_767 * value)
    )
  )

function clean(mic: Float64Array, system: Float64Array): Float64Array {
  const cleaned = new Float64Array(mic.length)
  let position = 0
  // Frames come out in bursts, since the first ones may be held back, so the place is counted here
  // and not taken from the loop.
  const check = new EchoCheck(FRAME, (frame) => {
    for (const sample of toSamples(frame)) cleaned[position++] = sample / 32_768
  })
  const micFrames = toFrames(mic)
  for (const [index, frame] of toFrames(system).entries()) {
    // The microphone goes first, so its frame waits until the speakers' frame of the same time
    // completes the pair.
    check.pushMic(micFrames[index]!)
    check.pushSystem(frame)
  }
  check.finish()
  // Holding frames back must neither lose nor double any.
  expect(position).toBe(mic.length)
  return cleaned
}

const between = (sound: Float64Array, from: number, to: number) =>
  sound.subarray(from * 16_000, to * 16_000)
const power = (sound: Float64Array) => sound.reduce((sum, value) => sum + value * value, 0)
/**
 * 1 for the same shape at whatever loudness, about 0 for sounds that have nothing in common.
 */
function likeness(first: Float64Array, second: Float64Array): number {
  const common = first.reduce((sum, value, index) => sum + value * second[index]!, 0)
  return common / Math.sqrt(power(first) * power(second))
}

it("takes the others' voices out of the microphone, and leaves the user's", () => {
  const others = makeVoice(120, 1)
  const user = makeVoice(210, 2).fill(0, 0, USER_SPEAKS_AT * 16_000)
  const echo = playInRoom(others)
  const cleaned = clean(
    echo.map((value, index) => value + user[index]!),
    others
  )
  // The first two seconds do not count, as little is known of the echo then.
  const leftOver =
    power(between(cleaned, 2, USER_SPEAKS_AT)) / power(between(echo, 2, USER_SPEAKS_AT))
  // Less than about 4 % of the echo's power may be left.
  expect(10 * Math.log10(leftOver)).toBeLessThan(-14)
  const [spoken, heard] = [user, cleaned].map((sound) => between(sound, USER_SPEAKS_AT, SECONDS))
  expect(likeness(spoken!, heard!)).toBeGreaterThan(0.95)
})

it("changes nothing that matters for somebody with headphones", () => {
  const user = makeVoice(210, 2)
  expect(likeness(user, clean(user, makeVoice(120, 1)))).toBeGreaterThan(0.99)
})

/**
 * Taken as it is, this counts as echo; each case changes only what it is about.
 */
const analysis = {
  correlation: 0.6,
  residualRatio: 0.45,
  explainedRatio: 0.5,
  rms: 0.1,
  systemRms: 0.1,
  micToSystemRatio: null
}
it.each([
  { when: "the microphone follows the speakers", change: {}, state: "suspected_render_bleed" },
  { when: "it is louder than they are", change: { micToSystemRatio: 1.31 }, state: "double_talk" },
  { when: "it is silent", change: { rms: 0 }, state: "clean_local" },
  { when: "the speakers are silent", change: { systemRms: 0 }, state: "clean_local" },
  {
    when: "there is more to hear",
    change: { explainedRatio: 0.3, residualRatio: 0.7 },
    state: "double_talk"
  },
  { when: "they have nothing in common", change: { correlation: 0 }, state: "clean_local" }
])("says $state when $when", ({ change, state }) => {
  expect(resolveState({ ...analysis, ...change })).toBe(state)
})
