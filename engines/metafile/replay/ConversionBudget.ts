import { warn } from "../host.ts"

/** Real pictures have up to a hundred thousand. */
const MAX_RECORDS = 250_000
/** What starting a picture inside the picture costs, in records. */
const NESTED_PICTURE = 20
/** Some two seconds of work. */
const MAX_PIXELS = 200_000_000

/**
 * What one conversion may spend, over all pictures inside its picture. Without it a small file could draw
 * a nested picture a thousand times at each level. Once spent, the conversion ends with what was drawn.
 */
export class ConversionBudget {
  isSpent = false
  #records: number
  #pixels: number

  constructor(records = MAX_RECORDS, pixels = MAX_PIXELS) {
    this.#records = records
    this.#pixels = pixels
  }

  /** False when the record must not be played any more. */
  takeRecord(): boolean {
    return this.#take(--this.#records >= 0)
  }

  takeNestedPicture(): boolean {
    this.#records -= NESTED_PICTURE
    return this.#take(this.#records >= 0)
  }

  /** For pixels that are decoded, read back or painted one by one. False when they must not be. */
  takePixels(count: number): boolean {
    this.#pixels -= count
    return this.#take(this.#pixels >= 0)
  }

  /** For what has a cheaper way, too: false, at no cost, when it would take over half of what is left. */
  takeSparePixels(count: number): boolean {
    if (count > this.#pixels / 2) return false
    this.#pixels -= count
    return true
  }

  /** Runs what must happen whatever it costs: pixels that wait must still get onto the surface. */
  settle(work: () => void): void {
    const before = { isSpent: this.isSpent, pixels: this.#pixels }
    this.isSpent = false
    this.#pixels = Number.POSITIVE_INFINITY
    work()
    this.isSpent = before.isSpent
    this.#pixels = before.pixels
  }

  #take(isLeft: boolean): boolean {
    if (!isLeft && !this.isSpent) {
      this.isSpent = true
      warn("The picture costs too much to draw. Output may be incomplete.")
    }
    return !this.isSpent
  }
}
