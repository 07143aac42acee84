/*
 * Chooses the inputs that fit the mode of the watched schedule. A single run goes to
 * `OnceSchedule`; the recurring modes share a mode select and a time, to which weekly adds
 * weekdays, monthly a day, and yearly a month and a day. The last recurring time is kept here,
 * because a single run has no `time` field, and is handed on when the mode changes to once.
 */
import { useState, type ReactNode } from "react"
import { useWatch } from "react-hook-form"
import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TaskForm } from "../dialog/TaskFormValues.ts"
import { DEFAULT_TIME } from "./FormSchedule.ts"
import { MonthDaySelect, MonthSelect } from "./MonthDayFields.tsx"
import { OnceSchedule } from "./OnceSchedule.tsx"
import { ScheduleModeSelect, type ScheduleModeSelectProps } from "./ScheduleModeSelect.tsx"
import { TimeField } from "./TimeField.tsx"
import { WeekdaysField } from "./WeekdaysField.tsx"

/** When the task runs. */
export function ScheduleFields({ form }: { readonly form: TaskForm }) {
  const schedule = useWatch({ control: form.control, name: "schedule" })
  const [lastTime, setLastTime] = useState(DEFAULT_TIME)
  // This return has to stand before the next line, which reads a `time` that a single run lacks,
  // and after the hooks, whose order must not change.
  if (schedule.mode === "once") return <OnceSchedule form={form} firstTime={lastTime} />
  // State set during render makes React render again at once, and the comparison ends that after
  // one more pass. A daily 06:45 changed to once therefore starts at 06:45 and not at the default.
  if (schedule.time !== lastTime) setLastTime(schedule.time)
  return (
    <div className="flex flex-col gap-1">
      {schedule.mode === "monthly" || schedule.mode === "yearly" ? (
        <div className="grid gap-x-3 sm:grid-cols-2">
          <ScheduleModeSelect form={form} time={schedule.time} />
          <TimeField form={form} />
          {schedule.mode === "yearly" && <MonthSelect form={form} />}
          <MonthDaySelect form={form} />
        </div>
      ) : (
        <DailySchedule form={form} time={schedule.time} />
      )}
      {schedule.mode === "weekly" && <WeekdaysField form={form} />}
      <ForeignClock timeZone={schedule.timeZone} />
      <RecurringTaskJitterAlert />
    </div>
  )
}

/**
 * Serves weekly schedules as well as daily ones: their weekdays follow below this grid.
 */
export const DailySchedule = ({ form, time }: ScheduleModeSelectProps) => (
  <div className="grid gap-x-3 sm:grid-cols-2">
    <ScheduleModeSelect form={form} time={time} />
    <TimeField form={form} />
  </div>
)

/** Somebody who travels still sees the hours of the place for which the task was made. */
function ForeignClock({ timeZone }: { readonly timeZone: string | undefined }): ReactNode {
  const t = useTranslations("Tasks.schedule")
  // A schedule without a zone gets the user's own when it is converted, so there is no foreign
  // clock to name. Zone names have underscores for spaces: "America/New_York" is shown as
  // "America/New York".
  if (timeZone === undefined || timeZone === getOwnTimeZone()) return null
  return (
    <p className="pb-2 text-ui-xs text-muted">
      {t("by_clock_of", { place: timeZone.replaceAll("_", " ") })}
    </p>
  )
}

export function RecurringTaskJitterAlert({ className }: { readonly className?: string }) {
  const t = useTranslations("Tasks")
  return (
    <SivoAlert className={className} title={t("schedule.jitter_notice.title")}>
      {t("schedule.jitter_notice.description")}
    </SivoAlert>
  )
}
