/*
 * Shows seven toggles that add numbers to `schedule.daysOfWeek` or remove them, with 0 for Sunday
 * as in `Date.getDay`. The locale decides the order and the names on screen, but not the stored
 * numbers.
 */
import { readFirstWeekday, SivoFormField, SivoToggle } from "../../../base/design-system/index.ts"
import { useFormatter, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import type { TaskForm } from "../dialog/TaskFormValues.ts"

/** The days of the week, in the order of the user's calendar. */
export function WeekdaysField({ form }: { readonly form: TaskForm }) {
  const t = useTranslations("Tasks.schedule")
  const format = useFormatter()
  const firstDay = readFirstWeekday(useLocale())
  // A first day of 1 gives 1, 2, 3, 4, 5, 6, 0: the remainder wraps Sunday round to the end.
  const days = Array.from({ length: 7 }, (_, index) => (firstDay + index) % 7)
  // The seventh of that month is a Sunday, by the same clock that writes it.
  const name = (day: number, weekday: "short" | "long") =>
    format.dateTime(Date.UTC(2024, 0, 7 + day), { weekday, timeZone: "UTC" })
  return (
    <SivoFormField form={form} name="schedule.daysOfWeek" label={t("weekdays")}>
      {({ field: { value, onChange } }) => {
        const chosen: readonly number[] = value ?? []
        // Both branches build a new array, so the form's own value is not changed in place.
        // Sorting makes the order of clicks irrelevant: 5 and then 1 gives [1, 5], which becomes
        // "1,5" in the cron text.
        const toggle = (day: number): void =>
          onChange(
            chosen.includes(day)
              ? chosen.filter((other) => other !== day)
              : [...chosen, day].toSorted((a, b) => a - b)
          )
        return (
          <div role="group" aria-label={t("weekdays")} className="flex flex-wrap gap-1">
            {days.map((day) => (
              <SivoToggle
                key={day}
                variant="outline"
                aria-label={name(day, "long")}
                pressed={chosen.includes(day)}
                onPressedChange={() => toggle(day)}
                className="min-w-11 flex-1"
              >
                {name(day, "short")}
              </SivoToggle>
            ))}
          </div>
        )
      }}
    </SivoFormField>
  )
}
