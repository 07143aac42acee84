import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { formatMeetingDuration } from "../formatMeetingDuration.ts"
import { getMeetingDate } from "./groupMeetingsByDate.ts"

type Times = Pick<MeetingSummary, "scheduledAt" | "startedAt" | "endedAt">

export interface DayLabels {
  readonly locale: string
  readonly todayLabel: string
  readonly yesterdayLabel: string
}

/** By the user's own calendar: -1 was yesterday. */
export function countDaysFromToday(date: Date): number {
  const [day, today] = [date, new Date()].map((time) =>
    Date.UTC(time.getFullYear(), time.getMonth(), time.getDate())
  )
  return (day! - today!) / 86_400_000
}

export function getMeetingDayLabel({
  date,
  locale,
  todayLabel,
  yesterdayLabel
}: DayLabels & { readonly date: Date }): string {
  const days = countDaysFromToday(date)
  if (days === 0) return todayLabel
  if (days === -1) return yesterdayLabel
  return date.toLocaleDateString(locale, {
    weekday: "long",
    day: "numeric",
    month: "long",
    // A month says enough for the months around this one.
    ...(Math.abs(days) > 180 && { year: "numeric" })
  })
}

const formatTime = (time: Date, locale: string): string =>
  time.toLocaleTimeString(locale, { timeStyle: "short" })

/** Such as "9:30 AM - 9:45 AM ". It ends with a blank, unless it is empty. */
export function getDisplayedTime({
  endedAt,
  locale,
  ...start
}: Times & { readonly locale: string }): string {
  const date = getMeetingDate(start)
  if (!date) return ""
  const times = endedAt ? [date, endedAt] : [date]
  return `${times.map((time) => formatTime(time, locale)).join(" - ")} `
}

/** Such as "Yesterday · 9:30 AM · 15 min ". It ends with a blank, unless it is empty. */
export function getDisplayedDateAndDuration({
  endedAt,
  scheduledAt,
  startedAt,
  ...labels
}: Times & DayLabels): string {
  const date = getMeetingDate({ scheduledAt, startedAt })
  if (!date) return ""
  const durationMs = endedAt && startedAt ? endedAt.getTime() - startedAt.getTime() : 0
  const parts = [
    getMeetingDayLabel({ ...labels, date }),
    formatTime(date, labels.locale),
    ...(durationMs > 0 ? [formatMeetingDuration(durationMs, labels.locale)] : [])
  ]
  return `${parts.join(" · ")} `
}
