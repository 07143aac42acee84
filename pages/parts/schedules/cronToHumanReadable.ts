import { parseScheduledTaskCron } from "./parseScheduledTaskCron.ts"

/** Writes a date by a pattern of date-fns, in the user's language. */
export type FormatDate = (date: Date, pattern: string) => string

type ScheduleKey =
  `schedule.${"daily" | "on_weekdays" | "weekly" | "monthly" | "yearly" | "day_of_month" | "elsewhere"}`
export type TranslateSchedule = (
  key: ScheduleKey,
  values: Readonly<Record<string, string | number>>
) => string

/** A recurring schedule as people say it; null for one that has no such form. */
export function cronToHumanReadable(
  cron: string,
  t: TranslateSchedule,
  format: FormatDate
): string | null {
  const schedule = parseScheduledTaskCron(cron)
  if (!schedule) return null
  const { hour, minute } = schedule
  // On this day no clock is put forward anywhere, so every time of day exists.
  const time = format(new Date(2024, 0, 15, hour, minute), "p")
  if (schedule.mode === "daily") return t("schedule.daily", { time })
  if (schedule.mode === "weekly") {
    const days = new Set(schedule.daysOfWeek)
    if (days.size === 5 && !days.has(0) && !days.has(6)) return t("schedule.on_weekdays", { time })
    // The first Sunday of that year is its seventh day.
    const names = schedule.daysOfWeek.map((day) => format(new Date(2024, 0, 7 + day), "EEEE"))
    return t("schedule.weekly", { days: names.join(", "), time })
  }
  const day = t("schedule.day_of_month", { day: schedule.dayOfMonth })
  if (schedule.mode === "monthly") return t("schedule.monthly", { day, time })
  // Short names have no cases, and some languages need one beside the day.
  const month = format(new Date(2024, schedule.month - 1), "MMMM")
  return t("schedule.yearly", { month, day, time })
}
