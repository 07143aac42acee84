import { formatsOf, type TimeStyle } from "../../schedules/index.ts"
import type { Placing } from "./placingOf.ts"

/** All times are in milliseconds since the epoch, all days those of this machine's time zone. */
export type InboxDay =
  | { readonly kind: "today" }
  | { readonly kind: "yesterday" }
  | { readonly kind: "earlier"; readonly at: number }

/** A moment in pieces, for a text that puts them together. `date` is empty for a day that has a name. */
export interface NamedMoment<Day extends string> {
  readonly day: Day | "other"
  readonly date: string
  readonly time: string
}

/** What the words for times need of a page's texts. */
export interface TimeCopy extends TimeStyle {
  readonly today: string
  readonly yesterday: string
  readonly settledAt: (moment: NamedMoment<"today" | "yesterday">) => string
  /** When something that was put off comes back. */
  readonly backAt: (moment: NamedMoment<"today" | "tomorrow">) => string
}

const DAY_MS = 24 * 60 * 60_000

export const startOfDay = (at: number): number => new Date(at).setHours(0, 0, 0, 0)

/** What clocks say is in the future happened today. */
export function toInboxDay(at: number, now: number): InboxDay {
  const day = startOfDay(at)
  const today = startOfDay(now)
  if (day >= today) return { kind: "today" }
  // Not 24 hours: clocks may have changed in between.
  const yesterday = new Date(today)
  yesterday.setDate(yesterday.getDate() - 1)
  return day >= yesterday.getTime() ? { kind: "yesterday" } : { kind: "earlier", at: day }
}

export function dayLabel(
  day: InboxDay,
  { today, yesterday, ...style }: TimeStyle & Pick<TimeCopy, "today" | "yesterday">
): string {
  if (day.kind !== "earlier") return day.kind === "today" ? today : yesterday
  return formatsOf(style).longWeekdayAndDate.format(day.at)
}

export const timeOf = (at: number, style: TimeStyle): string => formatsOf(style).ownTime.format(at)

export function settledWhen(at: number, now: number, copy: TimeCopy): string {
  const day = toInboxDay(at, now)
  const isNamed = day.kind !== "earlier"
  return copy.settledAt({
    day: isNamed ? day.kind : "other",
    date: isNamed ? "" : dayLabel(day, copy),
    time: timeOf(at, copy)
  })
}

export function laterMoment(
  at: number,
  now: number,
  style: TimeStyle
): NamedMoment<"today" | "tomorrow"> {
  // Rounded, for a day on which clocks change has 23 or 25 hours.
  const days = Math.round((startOfDay(at) - startOfDay(now)) / DAY_MS)
  const time = timeOf(at, style)
  if (days <= 1) return { day: days <= 0 ? "today" : "tomorrow", date: "", time }
  const { longWeekday, date } = formatsOf(style)
  return { day: "other", date: (days < 7 ? longWeekday : date).format(at), time }
}

export interface TimedFacts {
  readonly placing: Placing
  readonly createdAt: number
}

/** The time at the end of a row. */
export function rowWhenOf(
  { placing, createdAt }: TimedFacts,
  now: number,
  formatAgo: (at: number, now: number) => string,
  copy: TimeCopy
): string {
  switch (placing.kind) {
    case "waiting":
    case "notice":
      return capitalize(formatAgo(createdAt, now), copy.locale)
    case "later":
      return capitalize(copy.backAt(laterMoment(placing.until, now, copy)), copy.locale)
    default:
      return timeOf(placing.at, copy)
  }
}

const capitalize = (text: string, locale: string): string =>
  text.charAt(0).toLocaleUpperCase(locale) + text.slice(1)
