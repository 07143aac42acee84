import type { LocalRequestOutcome } from "./localRequestProperties.ts"

/** The agent has not got an answer. */
export class RefusedAnswer extends Error {
  override readonly name = "RefusedAnswer"
  /** What the service says against it; null for an answer that did not get there. */
  readonly reason: string | null

  constructor(message: string, reason: string | null) {
    super(message)
    this.reason = reason
  }
}

/** What a failure to answer means for whoever counts them. */
export const outcomeOfFailure = (error: unknown): LocalRequestOutcome =>
  error instanceof RefusedAnswer && error.reason !== null
    ? { kind: "refused", reason: error.reason }
    : { kind: "not_sent" }
