/** Runs of pixels in a row from left to right, each with a coverage from 1 to 255. */
export class RunList {
  length = 0
  /** For each run its first column, the column after its last, and its coverage. */
  numbers = new Int32Array(48)

  clear(): void {
    this.length = 0
  }

  /** A run that goes on like the last one becomes part of it; one that covers nothing is left out. */
  add(x0: number, x1: number, coverage: number): void {
    if (coverage === 0 || x1 <= x0) return
    const at = this.length * 3
    if (at > 0 && this.numbers[at - 2] === x0 && this.numbers[at - 1] === coverage) {
      this.numbers[at - 2] = x1
      return
    }
    if (at === this.numbers.length) {
      const larger = new Int32Array(at * 2)
      larger.set(this.numbers)
      this.numbers = larger
    }
    this.numbers[at] = x0
    this.numbers[at + 1] = x1
    this.numbers[at + 2] = coverage
    this.length++
  }

  copy(): RunList {
    const copy = new RunList()
    copy.length = this.length
    copy.numbers = this.numbers.slice(0, Math.max(3, this.length * 3))
    return copy
  }

  /** Replaces the runs by what two other lists share. */
  intersect(one: RunList, other: RunList): void {
    this.clear()
    const a = one.numbers
    const b = other.numbers
    const endOfA = one.length * 3
    const endOfB = other.length * 3
    for (let i = 0, j = 0; i < endOfA && j < endOfB;) {
      const x0 = Math.max(a[i]!, b[j]!)
      const x1 = Math.min(a[i + 1]!, b[j + 1]!)
      if (x0 < x1) this.add(x0, x1, Math.round((a[i + 2]! * b[j + 2]!) / 255))
      if (a[i + 1]! < b[j + 1]!) i += 3
      else j += 3
    }
  }
}
