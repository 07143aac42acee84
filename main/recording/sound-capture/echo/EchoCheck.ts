import { toBytes, toSamples } from "../streams/samples.ts"
import { dot } from "./dot.ts"
import { EchoPath } from "./EchoPath.ts"
import { MIN_SYSTEM_RMS, resolveState, type EchoState } from "./resolveState.ts"

const FULL_SCALE = 32_768
/** Half a second. When the speakers' sound is that late, the microphone's goes on without it. */
const MAX_WAITING_FRAMES = 5
/** So much of the speakers has to be heard until their echo is known, */
const REHEARSED_FRAMES = 15
/** and so long, at most, the microphone waits for that. */
const MAX_REHEARSAL_FRAMES = 25
/** For so long a room still sounds of what was played. */
const REVERBERATING_FRAMES = 4
/** A hundredth of a second: a change of loudness at once is a click. */
const RAMP_SAMPLES = 160

interface Pair {
  readonly micFrame: Uint8Array
  readonly systemFrame: Uint8Array
}

interface Mixture {
  readonly volume: number
  /** How much is taken away of what the speakers played. */
  readonly cancelled: number
}

const mixtures: Readonly<Record<EchoState, Mixture>> = {
  clean_local: { volume: 1, cancelled: 0 },
  double_talk: { volume: 1, cancelled: 1 },
  // Not quite silent: a first quiet word of the user may be in it.
  suspected_render_bleed: { volume: 0.05, cancelled: 1 }
}

/**
 * Takes the others' voices out of the microphone, which hears them from the speakers. Otherwise the transcript had their
 * words twice, and once as the user's. Frames of both sides belong together by their order.
 */
export class EchoCheck {
  readonly #frameLength: number
  readonly #emit: (frame: Uint8Array) => void
  #path: EchoPath
  #micFrames: Uint8Array[] = []
  #systemFrames: Uint8Array[] = []
  /** Frames of the speakers that come too late to be of use. */
  #lateFrames = 0
  /** The power of the latest frames that were played. */
  #powers: number[] = []
  #mixture = mixtures.clean_local
  /** The first frames with sound from the speakers wait until their echo is known. Null from then on. */
  #rehearsal: Pair[] | null = []
  #rehearsedFrames = 0

  constructor(frameLength: number, emit: (frame: Uint8Array) => void) {
    this.#frameLength = frameLength
    this.#emit = emit
    this.#path = new EchoPath(frameLength)
  }

  reset(): void {
    this.#path = new EchoPath(this.#frameLength)
    this.#micFrames = []
    this.#systemFrames = []
    this.#lateFrames = 0
    this.#powers = []
    this.#mixture = mixtures.clean_local
    this.#rehearsal = []
    this.#rehearsedFrames = 0
  }

  pushSystem(frame: Uint8Array): void {
    if (this.#lateFrames > 0) {
      this.#lateFrames -= 1
      return
    }
    this.#systemFrames.push(frame)
    this.#compare()
  }

  pushMic(frame: Uint8Array): void {
    this.#micFrames.push(frame)
    this.#compare()
    if (this.#micFrames.length > MAX_WAITING_FRAMES) this.#letGo()
  }

  /** Gives what still waits. */
  finish(): void {
    this.#perform()
    while (this.#micFrames.length > 0) this.#letGo()
  }

  #letGo(): void {
    this.#perform()
    this.#lateFrames += 1
    this.#path.play(new Float64Array(this.#frameLength))
    this.#emit(this.#micFrames.shift()!)
  }

  #compare(): void {
    while (this.#micFrames.length > 0 && this.#systemFrames.length > 0) {
      const micFrame = this.#micFrames.shift()!
      const systemFrame = this.#systemFrames.shift()!
      if (!this.#rehearse({ micFrame, systemFrame })) {
        this.#emit(this.#clean({ micFrame, systemFrame }, (mic) => this.#path.hear(mic)))
      }
    }
  }

  /** False when there is nothing to wait for. */
  #rehearse(pair: Pair): boolean {
    const rehearsal = this.#rehearsal
    if (!rehearsal) return false
    const system = toFractions(pair.systemFrame)
    const mic = toFractions(pair.micFrame)
    const canLearn = isAudible(measureRms(system)) && measureRms(mic) > 0
    if (rehearsal.length === 0 && !canLearn) return false
    rehearsal.push(pair)
    this.#path.play(system)
    this.#path.hear(mic)
    if (canLearn) this.#rehearsedFrames += 1
    if (this.#rehearsedFrames >= REHEARSED_FRAMES || rehearsal.length >= MAX_REHEARSAL_FRAMES) {
      this.#perform()
    }
    return true
  }

  #perform(): void {
    const rehearsal = this.#rehearsal ?? []
    if (rehearsal.length === 0) return
    this.#rehearsal = null
    this.#path.rewind()
    for (const pair of rehearsal) this.#emit(this.#clean(pair, null))
  }

  /** Without `hear`, the echo is taken for what is known of it. */
  #clean(
    { micFrame, systemFrame }: Pair,
    hear: ((mic: Float64Array) => Float64Array) | null
  ): Uint8Array {
    const mic = toFractions(micFrame)
    const system = toFractions(systemFrame)
    this.#path.play(system)
    this.#powers = [...this.#powers, meanProduct(system, system)].slice(-REVERBERATING_FRAMES)
    const rms = measureRms(mic)
    const systemRms = Math.sqrt(Math.max(...this.#powers))
    const levels = { rms, systemRms, micToSystemRatio: systemRms === 0 ? null : rms / systemRms }
    // A microphone that is missing or muted has nothing to teach. One in a silent room has.
    if (rms === 0 || !isAudible(systemRms)) {
      const nothing = { correlation: 0, residualRatio: 1, explainedRatio: 0 }
      return this.#mix(micFrame, mic, null, resolveState({ ...levels, ...nothing }))
    }
    const echo = hear ? hear(mic) : this.#path.predict()
    const state = resolveState({ ...levels, ...compare(mic, echo) })
    // What was learned from a voice itself seems to explain a little of it.
    const isDoubtful = !hear && state === "double_talk"
    return this.#mix(micFrame, mic, echo, isDoubtful ? "clean_local" : state)
  }

  #mix(
    frame: Uint8Array,
    mic: Float64Array,
    echo: Float64Array | null,
    state: EchoState
  ): Uint8Array {
    const before = this.#mixture
    const mixture = mixtures[state]
    this.#mixture = mixture
    if (before === mixture && mixture === mixtures.clean_local) return frame
    const mixed = new Int16Array(mic.length)
    for (let index = 0; index < mic.length; index++) {
      const share = Math.min(1, index / RAMP_SAMPLES)
      const volume = before.volume + share * (mixture.volume - before.volume)
      const cancelled = before.cancelled + share * (mixture.cancelled - before.cancelled)
      const value = FULL_SCALE * volume * (mic[index]! - cancelled * (echo?.[index] ?? 0))
      mixed[index] = Math.max(-FULL_SCALE, Math.min(FULL_SCALE - 1, Math.round(value)))
    }
    return toBytes(mixed)
  }
}

const isAudible = (rms: number): boolean => rms >= MIN_SYSTEM_RMS

const measureRms = (sound: Float64Array): number => Math.sqrt(meanProduct(sound, sound))

function compare(mic: Float64Array, echo: Float64Array) {
  const power = meanProduct(mic, mic)
  const echoPower = meanProduct(echo, echo)
  const common = meanProduct(mic, echo)
  const residualRatio = (power - 2 * common + echoPower) / power
  return {
    correlation: echoPower === 0 ? 0 : common / Math.sqrt(power * echoPower),
    residualRatio,
    explainedRatio: Math.max(0, 1 - residualRatio)
  }
}

/** Between -1 and 1. */
function toFractions(frame: Uint8Array): Float64Array {
  const samples = toSamples(frame)
  const fractions = new Float64Array(samples.length)
  for (let index = 0; index < samples.length; index++) {
    fractions[index] = samples[index]! / FULL_SCALE
  }
  return fractions
}

const meanProduct = (first: Float64Array, second: Float64Array): number =>
  dot(first, second) / first.length
