/** "Your download will start in a moment." */
const OUTCOME_WINDOW_MS = 30_000

type Outcome = "download" | "launch"

/** What the user has done on a page last, and what the page may do because of it. */
export class UserInput {
  /** As long as the agent's input does not follow it. */
  #lastAt = Number.NEGATIVE_INFINITY
  /** They have asked for an address, and no page has come yet: it can be that of a file. */
  #isAwaited: boolean
  /** What the page has had for it. */
  readonly #outcomes = new Set<Outcome>()

  constructor(isAwaited: boolean) {
    this.#isAwaited = isAwaited
  }

  note(): void {
    this.#lastAt = performance.now()
    this.#outcomes.clear()
  }

  /** Somebody goes to another address: the user, or the agent. */
  leave(isUsers: boolean): void {
    this.forget()
    this.#isAwaited = isUsers
    if (isUsers) this.#outcomes.clear()
  }

  arrive(): void {
    this.#isAwaited = false
  }

  forget(): void {
    this.#lastAt = Number.NEGATIVE_INFINITY
    this.#isAwaited = false
  }

  isWithin(timeMs: number): boolean {
    return performance.now() - this.#lastAt <= timeMs
  }

  /** Each time that the user has done something here, the page may have one of each. */
  take(outcome: Outcome): boolean {
    const isUsers = this.#isAwaited || this.isWithin(OUTCOME_WINDOW_MS)
    if (!isUsers || this.#outcomes.has(outcome)) return false
    this.#outcomes.add(outcome)
    return true
  }
}
