import { computeBackoffDelay, getRetryAfterMs } from "#shared/helpers/retry/index.ts"

interface OpenQuestion {
  readonly ask: () => Promise<unknown>
  /** At least, in milliseconds. */
  readonly waitMs: number
}

export interface OpenQuestionsOptions {
  /** Whether the same question may be answered later. */
  readonly isPassing: (failure: unknown) => boolean
  /** Whoever was silent speaks again: what was answered without them can be read anew. */
  readonly onAnswered: () => void
}

const LONGEST_WAIT_MS = 60_000

/**
 * Questions that got no answer, or an older one. They are asked again, one at a time and later and later,
 * until one of them is answered.
 */
export class OpenQuestions {
  readonly #options: OpenQuestionsOptions
  readonly #questions = new Map<string, OpenQuestion>()
  #timer: NodeJS.Timeout | undefined
  #failures = 0

  constructor(options: OpenQuestionsOptions) {
    this.#options = options
  }

  /** A question that was refused is not open. */
  add(question: string, ask: OpenQuestion["ask"], failure: unknown): void {
    if (!this.#options.isPassing(failure)) return
    // Behind the others: it may be the only one that fails each time.
    this.#questions.delete(question)
    this.#questions.set(question, { ask, waitMs: getRetryAfterMs(failure) ?? 0 })
    if (!this.#timer) this.#timer = this.#askLater()
  }

  #askLater(): NodeJS.Timeout | undefined {
    const [next] = this.#questions
    if (!next) {
      this.#failures = 0
      return undefined
    }
    const [question, { ask, waitMs }] = next
    const backoffMs = computeBackoffDelay(++this.#failures, { jitter: "equal" })
    const delay = Math.min(LONGEST_WAIT_MS, Math.max(backoffMs, waitMs))
    return setTimeout(() => void this.#ask(question, ask), delay).unref()
  }

  async #ask(question: string, ask: OpenQuestion["ask"]): Promise<void> {
    this.#questions.delete(question)
    try {
      await ask()
      this.#questions.clear()
      this.#options.onAnswered()
    } catch (failure) {
      this.add(question, ask, failure)
    }
    this.#timer = this.#askLater()
  }
}
