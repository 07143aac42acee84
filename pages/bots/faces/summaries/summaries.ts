/*
 * Boils the records of a bot's orchestrator, threads and inbox down to a status, counts and times.
 * The functions keep no state and take `now` from their caller, so one moment decides for a whole
 * inbox which snoozes are over. The summary and the counts by kind share one test for a waiting
 * ask, so they can't disagree on what waits.
 */
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { BotStateView, ListedKivet, WaitingByKind } from "#shared/records/bots/BotState.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"

/** All times are milliseconds since the epoch. How a bot is doing, in numbers. */
export interface BotSummary {
  readonly status: "working" | "didnt_reply" | "waiting" | "quiet"
  /** Threads at work, besides the one that hands it out. */
  readonly working: number
  /** Asks that wait for the user. */
  readonly waiting: number
  /**
   * Taken from `createdAt`: an ask that was put off comes back with its full age.
   */
  readonly oldestWaitingAt: number | null
  /**
   * Counts the orchestrator too, unlike `working`.
   */
  readonly unreachable: number
}

/**
 * One unreachable thread is enough for "blocked", even while others run.
 */
export interface KivetActivity {
  readonly activity: "blocked" | "working" | null
  readonly lastActiveAt: number | null
}

/** Notices ask nothing, and what was put off waits for its time. */
export const isWaitingAsk = (
  { status, kind, snoozedUntil }: Pick<InboxItem, "status" | "kind" | "snoozedUntil">,
  now: number
): boolean => status === "open" && kind !== "notice" && (snoozedUntil ?? 0) <= now

export const isRunning = ({ status }: Pick<BotThread, "status">): boolean =>
  status === "starting" || status === "working"

export function toBotSummary(state: BotStateView, now: number): BotSummary {
  const { orchestrator, threads, inbox } = state
  const asks = inbox.filter((item) => isWaitingAsk(item, now))
  const all = [orchestrator, ...threads]
  return {
    status: statusOf(state, asks.length),
    working: threads.filter(isRunning).length,
    waiting: asks.length,
    oldestWaitingAt: asks.length === 0 ? null : Math.min(...asks.map(({ createdAt }) => createdAt)),
    unreachable: all.filter(({ status }) => status === "unreachable").length
  }
}

/**
 * The first match wins. A bot with one thread at work and two open asks is "working", and a failed
 * orchestrator shows once no thread runs.
 */
function statusOf(
  { orchestrator, threads }: Pick<BotStateView, "orchestrator" | "threads">,
  waiting: number
): BotSummary["status"] {
  if (isRunning(orchestrator) || threads.some(isRunning)) return "working"
  if (orchestrator.status === "failed") return "didnt_reply"
  return waiting > 0 ? "waiting" : "quiet"
}

export function kivetActivityOf({
  orchestrator,
  threads
}: Pick<BotStateView, "orchestrator" | "threads">): KivetActivity {
  const all = [orchestrator, ...threads]
  // A change to an archived thread doesn't make the bot look lately active. With no times left,
  // `Math.max()` would give -Infinity, hence the null below.
  const times = all.filter(({ status }) => status !== "archived").map(({ updatedAt }) => updatedAt)
  return {
    activity: all.some(({ status }) => status === "unreachable")
      ? "blocked"
      : all.some(isRunning)
        ? "working"
        : null,
    lastActiveAt: times.length === 0 ? null : Math.max(...times)
  }
}

const countedAs = {
  question: "questions",
  approval: "approvals",
  hire: "setup",
  plugin: "plugins",
  connect: "connect",
  project: "projects"
} as const satisfies Partial<Record<InboxItem["kind"], keyof WaitingByKind>>

/**
 * Two open questions and a hire that is snoozed until later give `questions: 2` and `setup: 0`.
 */
export function waitingByKindOf(inbox: readonly InboxItem[], now: number): WaitingByKind {
  const counts = { questions: 0, approvals: 0, setup: 0, plugins: 0, connect: 0, projects: 0 }
  for (const item of inbox) {
    // The cast lets any kind be looked up: one without an entry, such as a notice, gives undefined
    // and is passed over.
    const kind = countedAs[item.kind as keyof typeof countedAs]
    if (kind && isWaitingAsk(item, now)) counts[kind] += 1
  }
  return counts
}

/** Bots that are yet to be taken on. The chief speaks for them. */
export const setupsForTheChief = (
  kivets: readonly Pick<ListedKivet, "botId" | "status" | "waitingByKind">[]
): number =>
  kivets
    .filter(({ botId, status }) => botId !== OSKA_BOT_ID && status !== "unavailable")
    .reduce((sum, { waitingByKind }) => sum + (waitingByKind?.setup ?? 0), 0)
