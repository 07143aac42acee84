import { createKeptChoices } from "../createKeptChoices.ts"
import type { ToolConfirmationAnswer } from "./ToolConfirmation.ts"

/** What the user has said to one interaction so far. */
export interface HeldAnswers {
  /** "queued" waits for the end of a reply, "failed" for another try. */
  readonly status: "asking" | "queued" | "sending" | "failed"
  readonly answers: readonly ToolConfirmationAnswer[]
  /** What was typed, by item. It stays until the service has taken the answers. */
  readonly reasons: Readonly<Record<string, string>>
}

export const {
  get: getHeldAnswers,
  change: holdAnswers,
  drop: dropAnswers,
  useChoices: useHeldAnswers
} = createKeptChoices<HeldAnswers>({ status: "asking", answers: [], reasons: {} })
