/*
 * Reports at most one problem, with the field it belongs to: a single run needs a day and a moment
 * after `now`, and a weekly schedule needs at least one weekday.
 */
import type { FormSchedule } from "./FormSchedule.ts"

export interface ScheduleProblem {
  readonly field: "at" | "daysOfWeek"
  readonly type: "no_day" | "past" | "no_weekday"
}

/** Why a schedule would never come. */
export function findScheduleProblem(schedule: FormSchedule, now: number): ScheduleProblem | null {
  if (schedule.mode === "once") {
    if (!schedule.at) return { field: "at", type: "no_day" }
    // A moment equal to `now` already counts as past.
    return Date.parse(schedule.at) <= now ? { field: "at", type: "past" } : null
  }
  const hasNoDay = schedule.mode === "weekly" && schedule.daysOfWeek.length === 0
  return hasNoDay ? { field: "daysOfWeek", type: "no_weekday" } : null
}
