/** Which closers a text lacks, and where: no stretch of it is searched for the same one again and again. */
export class MissingClosers {
  readonly #gaps = new Map<string, { from: number; to: number }>()

  /** Whether it is known that no `closer` begins from `start` on, or none before `end`. */
  has(closer: string, start: number, end = Infinity): boolean {
    const gap = this.#gaps.get(closer)
    return gap !== undefined && gap.from <= start && end <= gap.to
  }

  add(closer: string, from: number, to = Infinity): void {
    this.#gaps.set(closer, { from, to })
  }

  /** Whether `closer` begins in this part of `text`. */
  isBetween(text: string, closer: string, start: number, end: number): boolean {
    if (this.has(closer, start, end)) return false
    const index = text.indexOf(closer, start)
    this.add(closer, start, index < 0 ? Infinity : index)
    return index >= 0 && index < end
  }
}
