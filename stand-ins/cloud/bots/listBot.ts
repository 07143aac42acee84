/*
 * Sums up a stored bot for a list: what waits for the user, whether it is busy and when it was
 * last active. Everything is worked out from the inbox and the threads at the given time, and
 * nothing is stored.
 */
import type { ListedKivet, WaitingByKind } from "#shared/records/bots/BotState.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { StoredBot } from "./StoredBot.ts"

/**
 * Kinds that are missing here, such as `notice`, aren't counted. The market watcher's open
 * question and notice thus give one waiting item.
 */
const countedAs = {
  question: "questions",
  approval: "approvals",
  hire: "setup",
  plugin: "plugins",
  connect: "connect",
  project: "projects"
} as const satisfies Partial<Record<InboxItem["kind"], keyof WaitingByKind>>

/** A bot as lists show it. */
export function listBot(bot: StoredBot, now: number): ListedKivet {
  const { orchestrator, threads, inbox, botName, role, hireStatus } = bot.state
  const waitingByKind = {
    questions: 0,
    approvals: 0,
    setup: 0,
    plugins: 0,
    connect: 0,
    projects: 0
  }
  for (const item of inbox as readonly InboxItem[]) {
    // Without a snooze the time counts as 0, so the item waits at once. One snoozed until exactly
    // `now` is back, too.
    const isWaiting = item.status === "open" && (item.snoozedUntil ?? 0) <= now
    const kind = countedAs[item.kind as keyof typeof countedAs]
    if (isWaiting && kind) waitingByKind[kind] += 1
  }
  const all = [orchestrator, ...threads]
  const isAny = (...statuses: readonly string[]): boolean =>
    all.some(({ status }) => statuses.includes(status))
  const active = all.filter(({ status }) => status !== "archived")
  // Unreachable wins over working when threads differ. The check for an empty list is needed
  // because `Math.max` of nothing is -Infinity.
  return {
    botId: bot.botId,
    name: botName,
    role: role ?? null,
    whatItsFor: bot.whatItsFor,
    hireStatus: hireStatus ?? null,
    status: "available",
    waiting: Object.values(waitingByKind).reduce((sum, count) => sum + count, 0),
    waitingByKind,
    activity: isAny("unreachable") ? "blocked" : isAny("starting", "working") ? "working" : null,
    lastActiveAt:
      active.length === 0 ? null : Math.max(...active.map(({ updatedAt }) => updatedAt)),
    didntReply: false,
    avatarSeed: bot.avatarSeed,
    avatarLook: bot.avatarLook,
    avatarDefaultLook: null
  }
}
