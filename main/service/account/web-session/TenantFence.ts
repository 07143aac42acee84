/** A service that does not answer must not hold up everything for good. */
const LONGEST_WAIT_MS = 10_000

interface Change {
  /** Of the session for which it was sent. */
  readonly version: number
  readonly answered: Promise<void>
  readonly end: () => void
}

/**
 * The service answers for the organization and workspace that are open there. While a change of them is
 * on its way, requests wait: an answer for the old ones would be shown in the new ones.
 */
export class TenantFence {
  #lastId = 0
  readonly #changes = new Map<number, Change>()

  /** Gives the id by which the change is answered. */
  switchSent(version: number): number {
    const id = ++this.#lastId
    const { promise: answered, resolve: end } = Promise.withResolvers<void>()
    this.#changes.set(id, { version, answered, end })
    setTimeout(() => this.switchAnswered(id), LONGEST_WAIT_MS).unref()
    return id
  }

  switchAnswered(id: number): void {
    this.#changes.get(id)?.end()
    this.#changes.delete(id)
  }

  /** Settles when no change is on its way for this session. */
  async pass(version: number): Promise<void> {
    const changes = [...this.#changes.values()].filter((change) => change.version === version)
    if (changes.length === 0) return
    await Promise.all(changes.map(({ answered }) => answered))
    await this.pass(version)
  }
}
