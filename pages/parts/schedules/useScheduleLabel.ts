/*
 * Joins the translator and the date formatter into one function, so that a component can label
 * schedules without handling either. The function exists from the first render on, whether or not
 * dates can be written yet.
 */
import { useMemo } from "react"
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { formatScheduleLabel } from "./formatScheduleLabel.ts"
import { useDateFormat } from "./useDateFormat.ts"

/** Says when something runs. Empty until the user's language is there. */
export function useScheduleLabel(): (schedule: TaskSchedule) => string {
  const t = useTranslations("Tasks")
  const format = useDateFormat()
  return useMemo(
    () => (schedule) => (format ? formatScheduleLabel({ schedule, t, format }) : ""),
    [t, format]
  )
}
