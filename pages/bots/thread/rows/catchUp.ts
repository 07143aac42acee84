/*
 * Decides whether an absence was long and eventful enough to sum up, and words the days and times
 * that go with it. The count comes from a thread's blocks, while the labels rest on calendar days,
 * not on spans of 24 hours.
 */
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { calendarDaysBack, formatsOf, type TimeStyle } from "../../../parts/schedules/index.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import type { ThreadEntry } from "./Wake.ts"
import { hasQuietOutcome, usedAppOf } from "./wakes.ts"

const CATCH_UP_MIN_AWAY_MS = 4 * 60 * 60 * 1000
const CATCH_UP_MIN_MESSAGES = 5

export interface CatchUp {
  readonly messages: number
  /** What the bot needs of them. */
  readonly waiting: readonly InboxItem[]
  readonly since: number
}

/** What somebody has missed who was away for long. Null when it is quickly read. */
export function catchUpOf(
  entries: readonly ThreadEntry[],
  waiting: readonly InboxItem[],
  seenAt: number | null,
  now: number
): CatchUp | null {
  if (seenAt === null || now - seenAt < CATCH_UP_MIN_AWAY_MS) return null
  // A wake without a time counts as 0, the epoch, and so as read long ago. Quiet outcomes and uses
  // of an app are no news.
  const messages = entries.filter(
    (entry) =>
      entry.kind === "wake" &&
      (entry.wake.at ?? 0) > seenAt &&
      !hasQuietOutcome(entry.wake) &&
      usedAppOf(entry.wake) === null
  ).length
  // Four messages give null, five a summary. What waits is passed on but does not count towards
  // the five.
  return messages < CATCH_UP_MIN_MESSAGES ? null : { messages, waiting, since: seenAt }
}

/** Within a week a day has its name alone. */
export function dayLabel(at: number, now: number, copy: ThreadCopy, style: TimeStyle = copy.style) {
  const daysBack = calendarDaysBack(at, now, style)
  const { longWeekday, weekdayAndDate } = formatsOf(style)
  if (daysBack === 0) return copy.today
  if (daysBack === 1) return copy.yesterday
  // Seven days back has the same weekday name as today, so it takes the date, as does a day still
  // to come.
  return (daysBack > 0 && daysBack < 7 ? longWeekday : weekdayAndDate).format(at)
}

/** As part of a sentence. */
export function sinceLabel(at: number, now: number, copy: ThreadCopy): string {
  const time = formatsOf(copy.style).ownTime.format(at)
  const daysBack = calendarDaysBack(at, now, copy.style)
  if (daysBack === 0) return time
  return daysBack === 1 ? copy.yesterdayAt(time) : copy.dayAt(dayLabel(at, now, copy), time)
}
