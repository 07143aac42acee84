/**
 * One coordinate of a cubic curve, as GDI steps along it. `value` is where it stands, `step` how far the
 * next point is, and the two bends are the second derivatives at both ends of that step. Halving and
 * doubling the step only scale them, so no error gathers.
 */
class HfdBasis {
  value: number
  #step: number
  #bendAtEnd: number
  #bendAtStart: number

  constructor(p0: number, p1: number, p2: number, p3: number) {
    this.value = p0
    this.#step = p3 - p0
    this.#bendAtEnd = 6 * (p1 - 2 * p2 + p3)
    this.#bendAtStart = 6 * (p0 - 2 * p1 + p2)
  }

  get error(): number {
    return Math.max(Math.abs(this.#bendAtEnd), Math.abs(this.#bendAtStart))
  }

  /** The error of a step twice as long, a quarter of it. */
  get parentErrorDividedBy4(): number {
    const parentEnd = 2 * this.#bendAtEnd - this.#bendAtStart
    return Math.max(Math.abs(this.#bendAtStart), Math.abs(parentEnd))
  }

  /** Halves the step but leaves the bends too large by 2 to the power of `shift`. */
  lazyHalve(shift: number): void {
    this.#bendAtEnd = (this.#bendAtEnd + this.#bendAtStart) / 2
    this.#step = (this.#step - this.#bendAtEnd / 2 ** shift) / 2
  }

  settle(shift: number): void {
    this.#bendAtEnd /= 2 ** shift
    this.#bendAtStart /= 2 ** shift
  }

  halve(): void {
    this.#bendAtEnd = (this.#bendAtEnd + this.#bendAtStart) / 8
    this.#step = (this.#step - this.#bendAtEnd) / 2
    this.#bendAtStart /= 4
  }

  double(): void {
    this.#step = 2 * this.#step + this.#bendAtEnd
    this.#bendAtStart *= 4
    this.#bendAtEnd = 8 * this.#bendAtEnd - this.#bendAtStart
  }

  take(): void {
    this.value += this.#step
    this.#step += this.#bendAtEnd
    const next = 2 * this.#bendAtEnd - this.#bendAtStart
    this.#bendAtStart = this.#bendAtEnd
    this.#bendAtEnd = next
  }
}

// A piece strays from its curve by an eighth of the bend.
const HFD_TEST_INITIAL = 8
const HFD_TEST_NORMAL = 8
const MOST_ROUNDS = 2 ** 20

/** Appends the points of a cubic curve after its start, as straight pieces that stray by `tolerance` at most. */
export function flattenBezier(
  p0x: number,
  p0y: number,
  p1x: number,
  p1y: number,
  p2x: number,
  p2y: number,
  p3x: number,
  p3y: number,
  out: number[],
  tolerance = 1
): void {
  const x = new HfdBasis(p0x, p1x, p2x, p3x)
  const y = new HfdBasis(p0y, p1y, p2y, p3y)
  const normal = HFD_TEST_NORMAL * tolerance
  let steps = 1
  let shift = 0
  while (shift < 40 && Math.max(x.error, y.error) > HFD_TEST_INITIAL * tolerance * 2 ** shift) {
    shift += 2
    x.lazyHalve(shift)
    y.lazyHalve(shift)
    steps *= 2
  }
  x.settle(shift)
  y.settle(shift)
  for (let round = 0; steps > 0 && round < MOST_ROUNDS; round++) {
    if (Math.max(x.error, y.error) > normal) {
      x.halve()
      y.halve()
      steps *= 2
    }
    while (
      steps % 2 === 0 &&
      Math.max(x.parentErrorDividedBy4, y.parentErrorDividedBy4) <= normal / 4
    ) {
      x.double()
      y.double()
      steps /= 2
    }
    x.take()
    y.take()
    steps--
    out.push(x.value, y.value)
  }
}
