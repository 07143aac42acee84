/** One limit for everything that a comparison does. */
export class TimeLimit {
  readonly #end: number

  constructor(ms: number) {
    this.#end = performance.now() + ms
  }

  /** In milliseconds; null when there is none left. */
  get left(): number | null {
    const left = this.#end - performance.now()
    return left > 0 ? left : null
  }
}
