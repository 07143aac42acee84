/** Runs of pixels: each a row, its first column and the column after its last. */
export class SpanList {
  length = 0
  #numbers = new Int32Array(48)

  /** Adds the pixels x0 ≤ x < x1 of row y. One that goes on where the last ended becomes part of it. */
  add(y: number, x0: number, x1: number): void {
    if (x1 <= x0) return
    const at = this.length * 3
    if (at > 0 && this.#numbers[at - 3] === y && this.#numbers[at - 1] === x0) {
      this.#numbers[at - 1] = x1
      return
    }
    if (at === this.#numbers.length) {
      const larger = new Int32Array(at * 2)
      larger.set(this.#numbers)
      this.#numbers = larger
    }
    this.#numbers[at] = y
    this.#numbers[at + 1] = x0
    this.#numbers[at + 2] = x1
    this.length++
  }

  forEach(visit: (y: number, x0: number, x1: number) => void): void {
    const numbers = this.#numbers
    for (let at = 0, end = this.length * 3; at < end; at += 3) {
      visit(numbers[at]!, numbers[at + 1]!, numbers[at + 2]!)
    }
  }
}
