/*
 * Reduces a bot's state to the numbers that matter when it is archived. It is a pure function of
 * the state and the given time, and NOTHING_IN_HAND is the result for a bot known to have no work,
 * unlike null, which means not known.
 */
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { liveLocalSessions } from "#shared/records/bots/BotThread.ts"
import { subAgentRowOf, type SubAgentStatus } from "../../../bots/faces/index.ts"

/** What a bot has in hand. */
export interface ArchiveCounts {
  /**
   * Schedules and triggers together, paused ones included.
   */
  readonly routines: number
  readonly threads: number
  readonly questions: number
  readonly approvals: number
  readonly setupCards: number
  readonly localSessions: number
  /**
   * Remote code threads of any status, archived ones too.
   */
  readonly codeThreads: number
}

/** Something is being done there, or waits for its user. */
const LIVE_THREADS: ReadonlySet<SubAgentStatus["kind"]> = new Set([
  "starting",
  "working",
  "waiting_for_user",
  "unreachable"
])

export const NOTHING_IN_HAND: ArchiveCounts = {
  routines: 0,
  threads: 0,
  questions: 0,
  approvals: 0,
  setupCards: 0,
  localSessions: 0,
  codeThreads: 0
}

export function archiveCountsOf(state: BotStateView, now: number): ArchiveCounts {
  const { schedules, triggers, threads, inbox } = state
  // Answered or otherwise closed items don't count, whatever their kind.
  const open = (kind: string): number =>
    inbox.filter((item) => item.status === "open" && item.kind === kind).length
  return {
    routines: schedules.length + triggers.length,
    threads: subAgentRowOf(state, now).filter(({ status }) => LIVE_THREADS.has(status.kind)).length,
    questions: open("question"),
    approvals: open("approval"),
    setupCards: open("hire"),
    localSessions: liveLocalSessions(threads).length,
    codeThreads: threads.filter(
      ({ placement, kind }) => placement === "remote" && kind === "code_remote"
    ).length
  }
}
