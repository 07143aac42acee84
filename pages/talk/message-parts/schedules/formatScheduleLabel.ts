/*
 * Puts a schedule into words, with the translator and date formatter handed in by the caller.
 * Whatever cannot be put into words is returned as it was written, so there is always a string to
 * show.
 */
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"
import {
  cronToHumanReadable,
  type FormatDate,
  type TranslateSchedule
} from "../../../parts/schedules/index.ts"

/** When a task runs, as people say it. */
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
    // The check comes first because the format of date-fns throws on an invalid date.
    return Number.isNaN(at.getTime()) ? schedule.at : format(at, "PPp")
  }
  return cronToHumanReadable(schedule.cron, t, format) ?? schedule.cron
}
