/*
 * Binds a `TimePicker` to `schedule.time`, which stays a string like "07:05", so nothing is
 * converted here; the schedule must be a recurring one, since a single run holds `at` instead.
 */
import { SivoFormField } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TaskForm } from "../dialog/TaskFormValues.ts"
import { TimePicker } from "./time/TimePicker.tsx"

/** The time of day of a schedule that comes again. */
export function TimeField({ form }: { readonly form: TaskForm }) {
  const t = useTranslations("Tasks.schedule")
  return (
    <SivoFormField form={form} name="schedule.time" label={t("time")}>
      {({ field: { value, onChange } }) => <TimePicker value={value} onChange={onChange} />}
    </SivoFormField>
  )
}
