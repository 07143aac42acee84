/*
 * Edits a schedule with a single run, whose day and time are stored together as one ISO instant in
 * `schedule.at`. The watched form value is turned back into a local day and time on each render,
 * so the form holds the truth once a day is chosen. Until then the time lives in local state
 * alone, and picking a day joins the two.
 */
import { useState } from "react"
import { useWatch } from "react-hook-form"
import { SivoDatePicker, SivoField, SivoFormField } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TaskForm } from "../dialog/TaskFormValues.ts"
import { toTime } from "./convertSchedule.ts"
import { ScheduleModeSelect } from "./ScheduleModeSelect.tsx"
import { TimePicker } from "./time/TimePicker.tsx"

export interface OnceScheduleProps {
  readonly form: TaskForm
  /** Shown until somebody chooses another one. */
  readonly firstTime: string
}

/** One day and its time, by the user's clock. */
export function OnceSchedule({ form, firstTime }: OnceScheduleProps) {
  const t = useTranslations("Tasks.schedule")
  const schedule = useWatch({ control: form.control, name: "schedule" })
  const at = schedule.mode === "once" && schedule.at ? new Date(schedule.at) : undefined
  // A time may be chosen before its day, and must still be there when that comes.
  const [chosenTime, setChosenTime] = useState(firstTime)
  // With a day set, the time is read from the stored instant in local hours, so `chosenTime`
  // counts only while `at` is undefined.
  const time = at ? toTime(at.getHours(), at.getMinutes()) : chosenTime
  // Validation runs again only after a first submit, so that nobody sees errors while still
  // filling in the form.
  const store = (day: Date, time: string): void =>
    form.setValue("schedule.at", atTime(day, time).toISOString(), {
      shouldDirty: true,
      shouldValidate: form.formState.isSubmitted
    })
  return (
    <div className="grid gap-x-3 sm:grid-cols-3">
      <ScheduleModeSelect form={form} time={time} />
      <SivoFormField form={form} name="schedule.at" label={t("date")}>
        {({ fieldState: { invalid } }) => (
          <SivoDatePicker
            label={t("date")}
            selected={at}
            minDate={startOfToday()}
            onSelect={(day) => store(day, time)}
            aria-invalid={invalid || undefined}
            className="w-full justify-start"
          />
        )}
      </SivoFormField>
      <SivoField label={t("time")}>
        <TimePicker
          value={time}
          onChange={(next) => {
            setChosenTime(next)
            // Without a day there is no instant to store, and the time waits in the state above.
            if (at) store(at, next)
          }}
        />
      </SivoField>
    </div>
  )
}

/**
 * Builds the moment from local parts, while `toISOString` writes it in UTC: two hours ahead of
 * UTC, "09:30" is stored as 07:30Z.
 */
function atTime(day: Date, time: string): Date {
  const [hour, minute] = time.split(":").map(Number)
  return new Date(day.getFullYear(), day.getMonth(), day.getDate(), hour, minute)
}

function startOfToday(): Date {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate())
}
