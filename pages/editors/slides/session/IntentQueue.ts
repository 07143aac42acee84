import type { IntentAnswer } from "#shared/records/presentations/editorMessages.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"

/** "rejected": nobody may change the deck now, and the worker was not asked. */
export type IntentOutcome = IntentAnswer["outcome"] | "rejected"

/** Changes of a deck, one after the other. One that fails holds up none behind it. */
export class IntentQueue {
  readonly #send: (intent: PresentationIntent) => Promise<IntentOutcome>
  readonly #mayChange: () => boolean
  #tail: Promise<unknown> = Promise.resolve()
  #pending = 0

  constructor(
    send: (intent: PresentationIntent) => Promise<IntentOutcome>,
    mayChange: () => boolean
  ) {
    this.#send = send
    this.#mayChange = mayChange
  }

  get isBusy(): boolean {
    return this.#pending > 0
  }

  readonly applyIntent = async (intent: PresentationIntent): Promise<IntentOutcome> => {
    if (!this.#mayChange()) return "rejected"
    this.#pending += 1
    const sent = this.#tail.then(() => this.#send(intent))
    this.#tail = sent.catch(() => {})
    return sent.finally(() => {
      this.#pending -= 1
    })
  }

  /** Settles when all that was queued until then is done. */
  async drained(): Promise<void> {
    await this.#tail
  }
}
