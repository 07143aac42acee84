/*
 * Offers the selects for the month and the day of a schedule, both built on one select for
 * numbers. They work together through the form: the days on offer depend on the month watched
 * there, and choosing a month pulls the day back into its range. A monthly schedule names no
 * month, so it offers 31 days and adds a note for days that short months lack.
 */
import { useWatch } from "react-hook-form"
import {
  SivoFormField,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import type { TaskForm } from "../dialog/TaskFormValues.ts"
import { daysInMonth } from "./FormSchedule.ts"

/**
 * countTo(3) gives [1, 2, 3].
 */
const countTo = (last: number): number[] => Array.from({ length: last }, (_, index) => index + 1)

/** All months have the first 28 days. */
const commonDays = 28

export function MonthDaySelect({ form }: { readonly form: TaskForm }) {
  const t = useTranslations("Tasks.schedule")
  const schedule = useWatch({ control: form.control, name: "schedule" })
  // Null stands for a schedule without a month. In a yearly one the list follows the month: 29
  // days for February, 30 for April. The note needs null and a day above 28, so it first appears
  // at 29.
  const month = schedule.mode === "yearly" ? schedule.month : null
  return (
    <SivoFormField form={form} name="schedule.dayOfMonth" label={t("day_in_month")}>
      {({ field: { value: day, onChange } }) => (
        <>
          <NumberSelect
            value={day}
            numbers={countTo(month === null ? 31 : daysInMonth(month))}
            getLabel={String}
            onChange={onChange}
          />
          {month === null && day > commonDays && (
            <p className="pt-1 text-ui-xs text-muted">{t("short_months", { day })}</p>
          )}
        </>
      )}
    </SivoFormField>
  )
}

export function MonthSelect({ form }: { readonly form: TaskForm }) {
  const t = useTranslations("Tasks.schedule")
  const format = useFormatter()
  // Takes the place of the field's own onChange because two fields may have to change. From 31
  // January to April the day becomes min(31, 30) = 30, and going back to January leaves it at 30.
  const change = (month: number): void => {
    form.setValue("schedule.month", month, { shouldDirty: true })
    // No 31 February: the task would never run.
    const day = Math.min(form.getValues("schedule.dayOfMonth"), daysInMonth(month))
    form.setValue("schedule.dayOfMonth", day, { shouldDirty: true })
  }
  // The labels come from the first of each month at midnight UTC and are formatted in UTC too. In
  // a zone west of it, 1 March would otherwise read as February.
  return (
    <SivoFormField form={form} name="schedule.month" label={t("month")}>
      {({ field: { value } }) => (
        <NumberSelect
          value={value}
          numbers={countTo(12)}
          getLabel={(month) =>
            format.dateTime(Date.UTC(2024, month - 1), { month: "long", timeZone: "UTC" })
          }
          onChange={change}
        />
      )}
    </SivoFormField>
  )
}

interface NumberSelectProps {
  readonly value: number
  readonly numbers: readonly number[]
  readonly getLabel: (number: number) => string
  readonly onChange: (number: number) => void
}

/**
 * The select deals in strings, so numbers pass through String on the way in and Number on the way
 * out, and the form keeps numbers.
 */
const NumberSelect = ({ value, numbers, getLabel, onChange }: NumberSelectProps) => (
  <SivoSelect value={String(value)} onValueChange={(chosen) => onChange(Number(chosen))}>
    <SivoSelectTrigger className="w-full" />
    <SivoSelectContent className="max-h-64">
      {numbers.map((number) => (
        <SivoSelectItem key={number} value={String(number)}>
          {getLabel(number)}
        </SivoSelectItem>
      ))}
    </SivoSelectContent>
  </SivoSelect>
)
