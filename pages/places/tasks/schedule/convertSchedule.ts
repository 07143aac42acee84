/*
 * Translates between the schedule that the form edits and the one that the service takes, in both
 * directions. Recurring schedules travel as a cron string with a time zone, while a single run
 * keeps its instant unchanged.
 */
import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"
import { parseScheduledTaskCron } from "../../../parts/schedules/index.ts"
import { DEFAULT_SCHEDULE, type FormSchedule, type RecurringFormSchedule } from "./FormSchedule.ts"

/** Five fields: minute, hour, day of month, month and day of week. */
export function humanReadableToCron(schedule: RecurringFormSchedule): string {
  // `Number` drops the leading zeros, so "07:05" becomes "5 7".
  const [hour, minute] = schedule.time.split(":").map(Number)
  const time = `${minute} ${hour}`
  if (schedule.mode === "daily") return `${time} * * *`
  if (schedule.mode === "weekly") return `${time} * * ${schedule.daysOfWeek.join(",")}`
  if (schedule.mode === "monthly") return `${time} ${schedule.dayOfMonth} * *`
  return `${time} ${schedule.dayOfMonth} ${schedule.month} *`
}

export function taskFormScheduleToServiceSchedule(schedule: FormSchedule): TaskSchedule {
  if (schedule.mode === "once") return { type: "once", at: schedule.at }
  // A zone already set is kept, so saving while abroad does not move the hours of the task.
  const { timeZone = getOwnTimeZone() } = schedule
  return { type: "recurring", cron: humanReadableToCron(schedule), timeZone }
}

/** The default for a rule that has no form. */
export function taskScheduleToFormSchedule(
  schedule: TaskSchedule,
  defaultSchedule: FormSchedule = DEFAULT_SCHEDULE
): FormSchedule {
  if (schedule.type === "once") return { mode: "once", at: schedule.at }
  const parsed = parseScheduledTaskCron(schedule.cron)
  if (!parsed) return defaultSchedule
  // What remains is the mode with its own day fields, which must bear the same names as in the
  // form.
  const { hour, minute, ...rest } = parsed
  const { timeZone } = schedule
  return { ...rest, time: toTime(hour, minute), ...(timeZone !== undefined && { timeZone }) }
}

/** "07:05" */
export const toTime = (hour: number, minute: number): string =>
  [hour, minute].map((part) => String(part).padStart(2, "0")).join(":")
