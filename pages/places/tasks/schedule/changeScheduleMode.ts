import { daysInMonth, type FormSchedule, type ScheduleMode } from "./FormSchedule.ts"

export interface ScheduleChange {
  readonly mode: ScheduleMode
  /** For one that had no time of day. */
  readonly time: string
  readonly today?: Date
}

/** The same schedule in another rhythm. What that needs and nobody has said yet follows from today. */
export function changeScheduleMode(
  schedule: FormSchedule,
  { mode, time, today = new Date() }: ScheduleChange
): FormSchedule {
  if (mode === schedule.mode) return schedule
  if (mode === "once") return { mode, at: "" }
  const common =
    schedule.mode === "once"
      ? { time }
      : {
          time: schedule.time,
          ...(schedule.timeZone !== undefined && { timeZone: schedule.timeZone })
        }
  const dayOfMonth = "dayOfMonth" in schedule ? schedule.dayOfMonth : today.getDate()
  if (mode === "daily") return { mode, ...common }
  if (mode === "weekly") return { mode, ...common, daysOfWeek: [today.getDay()] }
  if (mode === "monthly") return { mode, ...common, dayOfMonth }
  const month = today.getMonth() + 1
  // There is no 31 June: the task would never run.
  return { mode, ...common, dayOfMonth: Math.min(dayOfMonth, daysInMonth(month)), month }
}
