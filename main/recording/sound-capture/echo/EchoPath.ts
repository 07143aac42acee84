import { dot } from "./dot.ts"
import { Fourier, type Spectrum } from "./Fourier.ts"

/** Half a second: the latest frame, and before it all that may still be heard in it. */
const SPAN = 8192
/** A quarter of a second: from the app to the speakers, through the room and back. */
const TAPS = 4096
/** Of what was learned, this much is left with each frame: people move, and turn knobs. */
const MEMORY = 0.985
/** The path is looked for again after a quarter of all that was heard, within these limits. */
const MIN_FRAMES_PER_SOLUTION = 3
const MAX_FRAMES_PER_SOLUTION = 20
const STEPS_PER_SOLUTION = 3
/** Keeps pitches that hardly occur from being made up: the more, the less has been heard. */
const MIN_NOISE_SHARE = 1e-3
const NOISE_SHARE_OF_FIRST_FRAME = 0.2
/** Of the latest frames' power, with each new one. */
const JUDGED_SHARE = 0.7

/** Microphone and speakers have clocks of their own, so that an echo comes later and later, or sooner. In samples. */
const MAX_DRIFT_PER_FRAME = 0.5
const MAX_DELAY_ERROR = 4
const DELAY_GAIN = 0.1
const DRIFT_GAIN = 0.004
/** Up to 3 kHz, where voices have most of their strength. */
const COMPARED_PITCHES = 1536

const fourier = new Fourier(SPAN)

/**
 * Learns how what the speakers play arrives at the microphone, and so tells what of it a frame has. The user's own voice
 * has nothing to do with the speakers: it cancels out in the long run, so they may speak while this learns.
 */
export class EchoPath {
  readonly #frameLength: number
  /** What the speakers played last. */
  readonly #played = new Float64Array(SPAN)
  readonly #playedSpectrum = fourier.createSpectrum()
  /** How the microphone goes together with the speakers, and the speakers with themselves, at each distance in time. */
  readonly #cross = fourier.createSpectrum()
  readonly #own = fourier.createSpectrum()
  readonly #pathSpectrum = fourier.createSpectrum()
  readonly #echo = new Float64Array(SPAN)
  readonly #frame = new Float64Array(SPAN)
  readonly #spectrum = fourier.createSpectrum()
  #heardFrames = 0
  #nextSolution = MIN_FRAMES_PER_SOLUTION
  /** How much later the echo comes with each frame. */
  #drift = 0
  /** Power of the latest frames, and of what was left of them without the echo. */
  #power = 0
  #restPower = 0

  constructor(frameLength: number) {
    this.#frameLength = frameLength
  }

  /** The speakers played this, whatever the microphone hears. */
  play(system: Float64Array): void {
    this.#played.copyWithin(0, this.#frameLength)
    this.#played.set(system, SPAN - this.#frameLength)
  }

  /** Forgets what was played, and not how it sounds here. */
  rewind(): void {
    this.#played.fill(0)
  }

  /** What the microphone should have heard of the frame that was played last, and before. Good until the next one. */
  predict(): Float64Array {
    fourier.transform(this.#played, this.#playedSpectrum)
    multiply(this.#playedSpectrum, this.#pathSpectrum, this.#spectrum)
    fourier.invert(this.#spectrum, this.#echo)
    return this.#echo.subarray(SPAN - this.#frameLength)
  }

  /** The same, and learns from what it did hear. */
  hear(mic: Float64Array): Float64Array {
    const echo = this.predict()
    this.#heardFrames += 1
    this.#judge(mic, echo)
    // Every frame counts: what goes together across their borders would be missing.
    this.#learn(mic)
    if (this.#heardFrames >= this.#nextSolution) this.#solve()
    return echo
  }

  #judge(mic: Float64Array, echo: Float64Array): void {
    this.#power *= JUDGED_SHARE
    this.#restPower *= JUDGED_SHARE
    for (let index = 0; index < mic.length; index++) {
      const sample = mic[index]!
      this.#power += sample * sample
      this.#restPower += (sample - echo[index]!) ** 2
    }
  }

  #learn(mic: Float64Array): void {
    const first = SPAN - this.#frameLength
    this.#frame.fill(0)
    this.#frame.set(mic, first)
    fourier.transform(this.#frame, this.#spectrum)
    this.#followDrift()
    addProduct(this.#cross, this.#playedSpectrum, this.#spectrum)
    this.#frame.set(this.#played.subarray(first), first)
    fourier.transform(this.#frame, this.#spectrum)
    addProduct(this.#own, this.#playedSpectrum, this.#spectrum)
  }

  /** Moves all that is known to where the echo is now. */
  #followDrift(): void {
    const error = measureDelay(this.#cross, this.#playedSpectrum, this.#spectrum)
    const limited = Math.max(-MAX_DELAY_ERROR, Math.min(MAX_DELAY_ERROR, error))
    const drift = this.#drift + DRIFT_GAIN * limited
    this.#drift = Math.max(-MAX_DRIFT_PER_FRAME, Math.min(MAX_DRIFT_PER_FRAME, drift))
    const delay = this.#drift + DELAY_GAIN * limited
    for (const spectrum of [this.#cross, this.#pathSpectrum]) postpone(spectrum, delay)
  }

  /** Conjugate gradients, from the last path on: a room changes little in between. */
  #solve(): void {
    const wanted = toDistances(this.#cross)
    const pause = Math.max(MIN_FRAMES_PER_SOLUTION, Math.round(this.#heardFrames / 4))
    this.#nextSolution = this.#heardFrames + Math.min(MAX_FRAMES_PER_SOLUTION, pause)
    const noiseShare = Math.max(MIN_NOISE_SHARE, NOISE_SHARE_OF_FIRST_FRAME / this.#heardFrames)
    const power = toPower(toDistances(this.#own), noiseShare)
    const guessing = power.map((value) => 1 / value)
    const path = toDistances(this.#pathSpectrum)
    // What made it worse is no place to begin from.
    if (this.#restPower > this.#power) path.fill(0)
    const reached = this.#weigh(path, power)
    const rest = wanted.map((value, index) => value - reached[index]!)
    let towards = this.#weigh(rest, guessing)
    let direction = towards
    let product = dot(rest, towards)
    for (let step = 0; step < STEPS_PER_SOLUTION && product > Number.EPSILON; step++) {
      const change = this.#weigh(direction, power)
      const curvature = dot(direction, change)
      if (curvature <= 0) break
      const size = product / curvature
      for (let index = 0; index < TAPS; index++) {
        path[index] = path[index]! + size * direction[index]!
        rest[index] = rest[index]! - size * change[index]!
      }
      towards = this.#weigh(rest, guessing)
      const share = dot(rest, towards) / product
      product *= share
      const previous = direction
      direction = towards.map((value, index) => value + share * previous[index]!)
    }
    this.#frame.fill(0)
    this.#frame.set(path)
    fourier.transform(this.#frame, this.#pathSpectrum)
  }

  #weigh(taps: Float64Array, weights: Float64Array): Float64Array {
    const { real, imaginary } = this.#spectrum
    this.#frame.fill(0)
    this.#frame.set(taps)
    fourier.transform(this.#frame, this.#spectrum)
    for (let index = 0; index < weights.length; index++) {
      real[index] = real[index]! * weights[index]!
      imaginary[index] = imaginary[index]! * weights[index]!
    }
    fourier.invert(this.#spectrum, this.#frame)
    return this.#frame.slice(0, TAPS)
  }
}

/** How many samples later the echo comes in the latest frame than in what is known of it. */
function measureDelay(known: Spectrum, played: Spectrum, heard: Spectrum): number {
  let [turned, straight] = [0, 0]
  for (let pitch = 1; pitch < COMPARED_PITCHES; pitch++) {
    const re = played.real[pitch]!
    const im = played.imaginary[pitch]!
    const heardRe = heard.real[pitch]!
    const heardIm = heard.imaginary[pitch]!
    const latestRe = re * heardRe + im * heardIm
    const latestIm = re * heardIm - im * heardRe
    const knownRe = known.real[pitch]!
    const knownIm = known.imaginary[pitch]!
    turned += pitch * (latestRe * knownIm - latestIm * knownRe)
    straight += pitch * pitch * (latestRe * knownRe + latestIm * knownIm)
  }
  return straight > 0 ? (turned / straight) * (SPAN / (2 * Math.PI)) : 0
}

/** By a part of a sample, too. */
function postpone({ real, imaginary }: Spectrum, samples: number): void {
  const angle = (-2 * Math.PI * samples) / SPAN
  const [stepRe, stepIm] = [Math.cos(angle), Math.sin(angle)]
  let [turnRe, turnIm] = [1, 0]
  for (let pitch = 0; pitch < fourier.pitches; pitch++) {
    const re = real[pitch]!
    const im = imaginary[pitch]!
    real[pitch] = re * turnRe - im * turnIm
    imaginary[pitch] = re * turnIm + im * turnRe
    const nextRe = turnRe * stepRe - turnIm * stepIm
    turnIm = turnRe * stepIm + turnIm * stepRe
    turnRe = nextRe
  }
}

function toDistances(spectrum: Spectrum): Float64Array {
  const distances = new Float64Array(SPAN)
  fourier.invert(spectrum, distances)
  return distances.subarray(0, TAPS)
}

/** The same forwards and backwards in time. Far distances are known less well, and count less. */
function toPower(distances: Float64Array, noiseShare: number): Float64Array {
  const kernel = new Float64Array(SPAN)
  kernel[0] = distances[0]!
  for (let distance = 1; distance < TAPS; distance++) {
    kernel[distance] = distances[distance]! * (1 - distance / TAPS)
    kernel[SPAN - distance] = kernel[distance]!
  }
  const spectrum = fourier.createSpectrum()
  fourier.transform(kernel, spectrum)
  const loudest = spectrum.real.reduce((most, value) => Math.max(most, value), 0)
  // No pitch has less power than none, whatever a few lessons say.
  return spectrum.real.map((value) => Math.max(value, loudest * noiseShare))
}

function multiply(first: Spectrum, second: Spectrum, product: Spectrum): void {
  for (let index = 0; index < fourier.pitches; index++) {
    const re = first.real[index]!
    const im = first.imaginary[index]!
    const otherRe = second.real[index]!
    const otherIm = second.imaginary[index]!
    product.real[index] = re * otherRe - im * otherIm
    product.imaginary[index] = re * otherIm + im * otherRe
  }
}

/** Of how `heard` follows `played`; what was there before fades. */
function addProduct({ real, imaginary }: Spectrum, played: Spectrum, heard: Spectrum): void {
  for (let index = 0; index < fourier.pitches; index++) {
    const re = played.real[index]!
    const im = played.imaginary[index]!
    const heardRe = heard.real[index]!
    const heardIm = heard.imaginary[index]!
    real[index] = MEMORY * real[index]! + re * heardRe + im * heardIm
    imaginary[index] = MEMORY * imaginary[index]! + re * heardIm - im * heardRe
  }
}
