/** What nobody has allowed stays until others push it out. */
const MOST_PLACES = 50

/**
 * Where each call was to act when its user was asked about it. A page can lead elsewhere by itself until they
 * answer, and what they allow is not that.
 */
export class AskedPlaces {
  readonly #places = new Map<string, string>()

  note(tool: string, input: object, place: string): void {
    const key = keyOf(tool, input)
    this.#places.delete(key)
    this.#places.set(key, place)
    if (this.#places.size > MOST_PLACES) this.#places.delete(this.#places.keys().next().value!)
  }

  /** Once for each question. Undefined when there was none. */
  take(tool: string, input: object): string | undefined {
    const key = keyOf(tool, input)
    const place = this.#places.get(key)
    this.#places.delete(key)
    return place
  }
}

const keyOf = (tool: string, input: object): string =>
  JSON.stringify([tool, Object.entries(input).toSorted(([a], [b]) => (a < b ? -1 : 1))])
