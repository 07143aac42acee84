import { Cron } from "croner"
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"

/** For rules that name no clock. */
const serviceTimeZone = "UTC"
const secondMs = 1000

/** When a schedule comes next. Null when it never does, or when nobody can follow it. */
export function findNextRun(schedule: TaskSchedule, after: number): number | null {
  if (schedule.type === "once") {
    const at = Date.parse(schedule.at)
    return at > after ? at : null
  }
  return readRule(schedule, (rule) => rule.nextRun(new Date(after))?.getTime() ?? null)
}

/** When it came last within that time, however often it did. */
export function findLastRun(schedule: TaskSchedule, after: number, until: number): number | null {
  if (schedule.type === "once") {
    const at = Date.parse(schedule.at)
    return at > after && at <= until ? at : null
  }
  return readRule(schedule, (rule) => {
    // It looks only before the moment that it is given, and this very one counts, too.
    const last = rule
      .previousRuns(2, new Date(until + secondMs))
      .map((run) => run.getTime())
      .find((run) => run <= until)
    return last !== undefined && last > after ? last : null
  })
}

function readRule(
  { cron, timeZone = serviceTimeZone }: Extract<TaskSchedule, { type: "recurring" }>,
  read: (rule: Cron) => number | null
): number | null {
  try {
    return read(new Cron(cron, { timezone: timeZone, mode: "5-part" }))
  } catch {
    return null
  }
}
