import { AskClaims } from "../../asks/index.ts"
import type { OutboxMessage } from "../outbox/OutboxMessage.ts"
import { quoteHostOf } from "../quotes/quoteHostOf.tsx"
import type { QuoteTarget } from "../quotes/QuoteTarget.ts"

/** What the rest of a thread's page wants of its composer. */
export interface ThreadComposerTarget extends QuoteTarget {
  /** Puts words where its user has written last. */
  readonly insert: (text: string) => void
  /** Puts a message that didn't go back, before what stands there. */
  readonly restore: (message: OutboxMessage) => void
}

/** Leads from a thread to its composer, whichever of them is there first. */
export class ThreadWriting {
  readonly claims = new AskClaims()
  readonly #bringIntoSight: () => void
  #composer: ThreadComposerTarget | null = null

  /** Other things may stand over a composer when somebody is led to it. */
  constructor(bringIntoSight = () => {}) {
    this.#bringIntoSight = bringIntoSight
  }

  readonly setComposer = (composer: ThreadComposerTarget | null): void => {
    this.#composer = composer
  }

  readonly focus = (): void => {
    this.#bringIntoSight()
    this.#composer?.focus()
  }
  readonly insert = (text: string): void => this.#composer?.insert(text)

  readonly target: QuoteTarget = {
    quote: (source, note) => this.#composer?.quote(source, note) ?? false,
    focus: this.focus
  }

  readonly quotes = quoteHostOf(this.target)

  /** False when nobody takes it: then it must stay where it is. */
  readonly restore = (message: OutboxMessage): boolean => {
    this.#composer?.restore(message)
    return this.#composer !== null
  }
}
