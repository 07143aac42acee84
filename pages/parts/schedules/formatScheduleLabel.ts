/*
 * Puts a task's schedule into words, with the translation and the date format handed in by the
 * caller. A single moment is written as a date; a cron rule goes through cronToHumanReadable.
 */
import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"
import {
  cronToHumanReadable,
  type FormatDate,
  type TranslateSchedule
} from "./cronToHumanReadable.ts"

/** When something runs, in words. A rule that has none stays as it is written. */
export function formatScheduleLabel({
  schedule,
  t,
  format
}: {
  readonly schedule: TaskSchedule
  readonly t: TranslateSchedule
  readonly format: FormatDate
}): string {
  if (schedule.type === "once") {
    const at = new Date(schedule.at)
    // An unreadable date is shown as written, so format never gets an invalid one.
    return Number.isNaN(at.getTime()) ? schedule.at : format(at, "PPp")
  }
  const { cron, timeZone } = schedule
  const text = cronToHumanReadable(cron, t, format) ?? cron
  if (timeZone === undefined || timeZone === getOwnTimeZone()) return text
  // The hour isn't converted: 9:00 there stays 9:00, with the place named beside it.
  return t("schedule.elsewhere", { schedule: text, place: toPlace(timeZone) })
}

/** "New York" of "America/New_York". */
const toPlace = (timeZone: string): string =>
  (timeZone.split("/").at(-1) ?? timeZone).replaceAll("_", " ")
