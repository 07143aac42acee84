/** Pitches by their strength and phase. */
export interface Spectrum {
  /**
   * Entry `p` holds what turns `p` times within the transformed length: at 16,000 samples a second
   * and a length of 8192, entry 1536 is 3000 Hz.
   */
  readonly real: Float64Array
  readonly imaginary: Float64Array
}

/** Fourier transforms of real values of one length, a power of two. Half of it is enough: the other half mirrors it. */
export class Fourier {
  /** Pitches in a spectrum. */
  readonly pitches: number
  readonly #half: number
  readonly #cosines: Float64Array
  readonly #sines: Float64Array
  readonly #reversed: Uint32Array
  /**
   * Scratch for both directions. Each call fills it anew before it is combined, so one instance
   * can serve several callers in turn.
   */
  readonly #even: Float64Array
  readonly #odd: Float64Array

  constructor(length: number) {
    const half = length / 2
    this.#half = half
    this.pitches = half + 1
    // In steps of the full length, not of its half: taking spectra apart needs every such angle,
    // while `#combine` picks from the same tables with a stride.
    const angles = Array.from({ length: half + 1 }, (_, index) => (2 * Math.PI * index) / length)
    this.#cosines = Float64Array.from(angles, Math.cos)
    this.#sines = Float64Array.from(angles, Math.sin)
    this.#reversed = new Uint32Array(half)
    // Each entry comes from that of half the index. With `half` 8, index 3 (011) takes entry 1,
    // which is 4, shifts it to 2 and adds 4: 6 (110).
    for (let index = 1; index < half; index++) {
      this.#reversed[index] = (this.#reversed[index >> 1]! >> 1) | (index & 1 ? half / 2 : 0)
    }
    this.#even = new Float64Array(half)
    this.#odd = new Float64Array(half)
  }

  createSpectrum(): Spectrum {
    return {
      real: new Float64Array(this.pitches),
      imaginary: new Float64Array(this.pitches)
    }
  }

  /**
   * Takes even and odd samples for the real and imaginary parts of half as many values, combines
   * these once, and then separates the two spectra. `values` is only read.
   */
  transform(values: Float64Array, { real, imaginary }: Spectrum): void {
    const half = this.#half
    const even = this.#even
    const odd = this.#odd
    for (let index = 0; index < half; index++) {
      const place = this.#reversed[index]!
      even[place] = values[2 * index]!
      odd[place] = values[2 * index + 1]!
    }
    this.#combine(even, odd)
    // The sum of all samples, and below it the sum with alternating signs. They stand outside the
    // loop because the mirror of entry 0 would lie past the end of the scratch.
    real[0] = even[0]! + odd[0]!
    imaginary[0] = 0
    real[half] = even[0]! - odd[0]!
    imaginary[half] = 0
    for (let index = 1; index < half; index++) {
      const mirrored = half - index
      // This is the spectrum of the even samples, and the difference that of the odd ones. Those
      // lie one sample later, so they are turned by this pitch's angle before both are added.
      const sumRe = (even[index]! + even[mirrored]!) / 2
      const sumIm = (odd[index]! - odd[mirrored]!) / 2
      const differenceRe = (odd[index]! + odd[mirrored]!) / 2
      const differenceIm = (even[mirrored]! - even[index]!) / 2
      const cosine = this.#cosines[index]!
      const sine = this.#sines[index]!
      real[index] = sumRe + differenceRe * cosine + differenceIm * sine
      imaginary[index] = sumIm + differenceIm * cosine - differenceRe * sine
    }
  }

  /** Takes `transform` back. */
  invert({ real, imaginary }: Spectrum, values: Float64Array): void {
    const half = this.#half
    const even = this.#even
    const odd = this.#odd
    for (let index = 0; index < half; index++) {
      // For index 0 this is the last pitch, which is why a spectrum has one entry more than
      // `half`.
      const mirrored = half - index
      const sumRe = real[index]! + real[mirrored]!
      const sumIm = imaginary[index]! - imaginary[mirrored]!
      const differenceRe = real[index]! - real[mirrored]!
      const differenceIm = imaginary[index]! + imaginary[mirrored]!
      const cosine = this.#cosines[index]!
      const sine = this.#sines[index]!
      const place = this.#reversed[index]!
      // The other way round: real and imaginary parts have changed places.
      odd[place] = sumRe - differenceRe * sine - differenceIm * cosine
      even[place] = sumIm + differenceRe * cosine - differenceIm * sine
    }
    // Turning forwards with swapped parts is turning backwards, so the same rounds serve here.
    this.#combine(even, odd)
    for (let index = 0; index < half; index++) {
      // The sums above were not halved, and the rounds add up `half` values: together that makes
      // the full length, 8192 for EchoPath.
      values[2 * index] = odd[index]! / (2 * half)
      values[2 * index + 1] = even[index]! / (2 * half)
    }
  }

  /** Of complex values, in the order of their reversed places. Two rounds at once: each value is fetched half as often. */
  #combine(real: Float64Array, imaginary: Float64Array): void {
    const length = this.#half
    const cosines = this.#cosines
    const sines = this.#sines
    let quarter = 1
    // Fourfold rounds alone only reach powers of four. 4096 is one; 2048 needs a single round
    // first, and then goes on with quarters of 2, 8, 32, 128 and 512.
    if (Math.log2(length) % 2 === 1) {
      combineNeighbours(real, imaginary)
      quarter = 2
    }
    for (; quarter < length; quarter *= 4) {
      const stride = length / (2 * quarter)
      for (let offset = 0; offset < quarter; offset++) {
        const cosine = cosines[offset * stride]!
        const sine = sines[offset * stride]!
        // The reversed order has swapped the middle two parts, so `second` turns by twice the
        // angle and `third` by once.
        const cosineOfTwo = cosines[2 * offset * stride]!
        const sineOfTwo = sines[2 * offset * stride]!
        // Three times the angle can lie past the end of the tables: with `length` 4096, `quarter`
        // 1024 and `offset` 1023 it would be entry 6138.
        const cosineOfThree = cosine * cosineOfTwo - sine * sineOfTwo
        const sineOfThree = sine * cosineOfTwo + cosine * sineOfTwo
        for (let first = offset; first < length; first += 4 * quarter) {
          const second = first + quarter
          const third = second + quarter
          const fourth = third + quarter
          const secondRe = real[second]! * cosineOfTwo + imaginary[second]! * sineOfTwo
          const secondIm = imaginary[second]! * cosineOfTwo - real[second]! * sineOfTwo
          const thirdRe = real[third]! * cosine + imaginary[third]! * sine
          const thirdIm = imaginary[third]! * cosine - real[third]! * sine
          const fourthRe = real[fourth]! * cosineOfThree + imaginary[fourth]! * sineOfThree
          const fourthIm = imaginary[fourth]! * cosineOfThree - real[fourth]! * sineOfThree
          const sumRe = real[first]! + secondRe
          const sumIm = imaginary[first]! + secondIm
          const differenceRe = real[first]! - secondRe
          const differenceIm = imaginary[first]! - secondIm
          const laterSumRe = thirdRe + fourthRe
          const laterSumIm = thirdIm + fourthIm
          const laterDifferenceRe = thirdRe - fourthRe
          const laterDifferenceIm = thirdIm - fourthIm
          real[first] = sumRe + laterSumRe
          imaginary[first] = sumIm + laterSumIm
          real[second] = differenceRe + laterDifferenceIm
          imaginary[second] = differenceIm - laterDifferenceRe
          real[third] = sumRe - laterSumRe
          imaginary[third] = sumIm - laterSumIm
          real[fourth] = differenceRe - laterDifferenceIm
          imaginary[fourth] = differenceIm + laterDifferenceRe
        }
      }
    }
  }
}

/** The first round alone, where their number is odd. */
function combineNeighbours(real: Float64Array, imaginary: Float64Array): void {
  for (let low = 0; low < real.length; low += 2) {
    // Kept, because this place is overwritten before the lower one is worked out.
    const re = real[low + 1]!
    const im = imaginary[low + 1]!
    real[low + 1] = real[low]! - re
    imaginary[low + 1] = imaginary[low]! - im
    real[low] = real[low]! + re
    imaginary[low] = imaginary[low]! + im
  }
}
