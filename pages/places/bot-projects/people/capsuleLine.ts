/*
 * Picks the one line that tells how a lead is doing, from its state, its status and the number of
 * waiting asks.
 */
import type { Project } from "../../../bots/projects/index.ts"

export interface LeadWords {
  readonly waiting: (count: number) => string
  readonly asleep: string
  readonly working: string
  readonly quiet: string
}

/** How the lead is doing, in one line. */
export function capsuleLine(
  { state, status }: Pick<Project["lead"], "state" | "status">,
  waitingCount: number,
  words: LeadWords
): string {
  switch (state) {
    case "needs":
      // The state may say "needs" while the count is still 0, and the line then speaks of 1.
      return words.waiting(Math.max(1, waitingCount))
    case "asleep":
      return words.asleep
    case "working":
      return status ?? words.working
    default:
      return status ?? words.quiet
  }
}
