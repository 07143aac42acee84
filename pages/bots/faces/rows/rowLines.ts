/*
 * Picks the words for how a bot is doing, either from its state, from its waiting asks by kind, or
 * from the summary of a bot that is followed. The functions keep nothing and take their texts from
 * the copy, so the order of their checks alone decides which fact wins.
 */
import { waitingKinds, type WaitingByKind } from "#shared/records/bots/BotState.ts"
import type { ChonkState } from "../states/chonkState.ts"
import type { BotSummary } from "../summaries/summaries.ts"
import type { OskaRowCopy } from "./useOskaRowCopy.ts"

/** How a listed bot is doing, in a few words. */
export function statusLine(state: ChonkState, copy: OskaRowCopy): string {
  switch (state) {
    case "draft":
      return copy.tag
    case "working":
      return copy.thinking
    case "blocked":
      return copy.kivetOffline
    case "unavailable":
      return copy.refused
    case "idle":
    case "done":
    case "needs":
    case "asleep":
      return copy.quiet
    default:
      // Stops compiling once `ChonkState` gains a member that has no case here.
      return state satisfies never
  }
}

export const waitingOf = (byKind: WaitingByKind): number =>
  waitingKinds.reduce((sum, kind) => sum + byKind[kind], 0)

/** Names the kind where all that waits is of one, and only if the counts agree. */
export function waitsLine(
  waiting: number,
  byKind: WaitingByKind | null | undefined,
  copy: OskaRowCopy
): string {
  // Of 3 waiting, kinds that add up to 2 name nothing. Callers pass a count above zero: at 0 with
  // empty kinds, the approvals line would match.
  if (!byKind || waitingOf(byKind) !== waiting) return copy.waiting(waiting)
  if (byKind.approvals === waiting) return copy.approvalsWaiting(waiting)
  if (byKind.questions === waiting) return copy.questionsWaiting(waiting)
  return byKind.setup === waiting ? copy.setupWaits : copy.waiting(waiting)
}

export interface SummaryView {
  readonly line: string
  readonly tone: "offline" | "default" | "working" | "muted"
}

/** The same of a bot that is followed. */
export function toSummaryView(
  { status, working, waiting, unreachable }: BotSummary,
  copy: OskaRowCopy
): SummaryView {
  // Unreachable beats waiting, and waiting beats working.
  if (unreachable > 0) return { line: copy.offline(unreachable), tone: "offline" }
  if (waiting > 0) {
    const line = working > 0 ? copy.workingAndWaiting(working, waiting) : copy.waiting(waiting)
    return { line, tone: "default" }
  }
  if (status === "working") {
    // The status can say working while the count is 0, as when a turn is only expected; the line
    // then goes without a number.
    return { line: working > 0 ? copy.working(working) : copy.thinking, tone: "working" }
  }
  return { line: status === "didnt_reply" ? copy.didntReply : copy.quiet, tone: "muted" }
}
