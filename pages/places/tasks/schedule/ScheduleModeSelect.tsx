/*
 * Offers the schedule modes and, on a choice, replaces the whole schedule object and not just its
 * mode, because each mode carries different fields. `changeScheduleMode` builds the new object
 * from the current form value.
 */
import {
  SivoFormField,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TaskForm } from "../dialog/TaskFormValues.ts"
import { changeScheduleMode } from "./changeScheduleMode.ts"
import { scheduleModes, type ScheduleMode } from "./FormSchedule.ts"

export interface ScheduleModeSelectProps {
  readonly form: TaskForm
  /** Shown beside it. */
  readonly time: string
}

export function ScheduleModeSelect({ form, time }: ScheduleModeSelectProps) {
  const t = useTranslations("Tasks.schedule")
  const change = (mode: string): void => {
    // The `time` passed here counts only when the old schedule was a single run; a recurring one
    // keeps its own.
    const schedule = changeScheduleMode(form.getValues("schedule"), {
      mode: mode as ScheduleMode,
      time
    })
    // An error such as missing weekdays belongs to the old mode, and `setValue` without validation
    // would leave it standing.
    form.clearErrors("schedule")
    form.setValue("schedule", schedule, { shouldDirty: true })
  }
  return (
    <SivoFormField form={form} name="schedule.mode" label={t("mode")}>
      {({ field: { value } }) => (
        <SivoSelect value={value} onValueChange={change}>
          <SivoSelectTrigger className="w-full" />
          <SivoSelectContent>
            {scheduleModes.map((mode) => (
              <SivoSelectItem key={mode} value={mode}>
                {t(`modes.${mode}`)}
              </SivoSelectItem>
            ))}
          </SivoSelectContent>
        </SivoSelect>
      )}
    </SivoFormField>
  )
}
