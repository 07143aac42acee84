/*
 * Turns a record of a sign-in into the finished texts of its row. Each moment is worked out in
 * three ways at once, as days back, time and day, and the chosen message takes what it needs of
 * them. The clock, the bots' names, the formatter and the translations all come in through the
 * context, so the same input gives the same row.
 */
import type { SignIn } from "#shared/service/bots/computer.ts"
import type { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { calendarDaysBack, type DatesCopy } from "../../../parts/schedules/index.ts"

/** One sign-in of the bots' computer, in words. */
interface SignInRow {
  readonly site: string
  readonly account: string | null
  readonly since: string
  /** Null for one that nobody has used. */
  readonly used: {
    readonly line: string
    /** The name is null once the bot is gone. */
    readonly by: { readonly botId: string; readonly name: string | null } | null
  } | null
}

interface SignInRowContext {
  /**
   * In milliseconds since the epoch, like the getTime() that it is measured against.
   */
  readonly now: number
  /** By id. */
  readonly chonkNames: ReadonlyMap<string, string>
  readonly dates: DatesCopy
  readonly format: ReturnType<typeof useFormatter>
  readonly t: ReturnType<typeof useTranslations<"Bots.workspace.sign_ins">>
}

/** By how many days ago. */
const usedKeys = ["used_today", "used_yesterday"] as const

export function toSignInRow(
  { site, account, since, lastUsedAt, lastUsedBy }: SignIn,
  { now, chonkNames, dates, format, t }: SignInRowContext
): SignInRow {
  const momentOf = (at: string) => {
    const date = new Date(at)
    return {
      daysBack: calendarDaysBack(date.getTime(), now, dates),
      time: format.dateTime(date, { timeStyle: "short" }),
      day: format.dateTime(date, { month: "short", day: "numeric" })
    }
  }
  const begun = momentOf(since)
  const used = lastUsedAt === null ? null : momentOf(lastUsedAt)
  // A null user passes through as null, while a bot that is missing from the map keeps its id.
  const by = lastUsedBy && {
    botId: lastUsedBy.botId,
    name: chonkNames.get(lastUsedBy.botId) ?? null
  }
  // For the last use, 0 days back gives "used_today", 1 gives "used_yesterday", and 2 or more run
  // past the keys and give "used". Without a last use the bot is left out as well.
  return {
    site,
    account,
    since: t(begun.daysBack === 0 ? "since_today" : "since", begun),
    used: used && { line: t(usedKeys[used.daysBack] ?? "used", used), by }
  }
}
