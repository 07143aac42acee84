import {
  parseCronFieldValue,
  type CronFieldConfig,
  type CronFieldValue
} from "./parseCronFieldValue.ts"

/** A recurring schedule that people can read. Days run from 0 for Sunday, months from 1. */
export type ParsedCron = { readonly hour: number; readonly minute: number } & (
  | { readonly mode: "daily" }
  | { readonly mode: "weekly"; readonly daysOfWeek: readonly number[] }
  | { readonly mode: "monthly"; readonly dayOfMonth: number }
  | { readonly mode: "yearly"; readonly dayOfMonth: number; readonly month: number }
)

/** Null for a rule that is no time of a day, a week, a month or a year. */
export function parseScheduledTaskCron(cron: string): ParsedCron | null {
  const texts = cron.trim().split(/\s+/)
  const values = fields.map((config, index) => parseCronFieldValue(texts[index] ?? "", config))
  const [minute, hour, dayOfMonth, month, dayOfWeek] = values
  if (texts.length !== fields.length || !dayOfMonth || !month || !dayOfWeek) return null
  if (minute?.type !== "single" || hour?.type !== "single") return null
  const time = { hour: hour.value, minute: minute.value }

  if (month.type === "any" && dayOfMonth.type === "any") {
    if (dayOfWeek.type === "any") return { ...time, mode: "daily" }
    const daysOfWeek = listValues(dayOfWeek)
    return daysOfWeek && { ...time, mode: "weekly", daysOfWeek }
  }
  if (dayOfWeek.type !== "any" || dayOfMonth.type !== "single") return null
  const day = { dayOfMonth: dayOfMonth.value }
  if (month.type === "any") return { ...time, ...day, mode: "monthly" }
  return month.type === "single" ? { ...time, ...day, mode: "yearly", month: month.value } : null
}

const numbers = (from: number, to: number): CronFieldConfig =>
  new Map(
    Array.from({ length: to - from + 1 }, (_, index) => from + index).flatMap((value) => [
      [String(value), value],
      [String(value).padStart(2, "0"), value]
    ])
  )

const names = (from: number, list: string): CronFieldConfig =>
  new Map(list.split(" ").map((name, index) => [name, from + index]))

/** In the order of the expression. */
const fields: readonly CronFieldConfig[] = [
  numbers(0, 59),
  numbers(0, 23),
  numbers(1, 31),
  new Map([...numbers(1, 12), ...names(1, "jan feb mar apr may jun jul aug sep oct nov dec")]),
  // 7 is Sunday, too.
  new Map([...numbers(0, 7), ...names(0, "sun mon tue wed thu fri sat")])
]

/** Each day once, in the order in which the rule names them. */
function listValues(value: CronFieldValue): readonly number[] | null {
  if (value.type === "any" || value.type === "step") return null
  const items = value.type === "list" ? value.values : [value]
  const days = items.flatMap((item) =>
    item.type === "single"
      ? [item.value]
      : Array.from({ length: item.to - item.from + 1 }, (_, index) => item.from + index)
  )
  return [...new Set(days.map((day) => day % 7))]
}
