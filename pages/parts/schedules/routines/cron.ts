/** The five fields of a rule, as they are written. */
export interface CronLine {
  readonly minute: string
  readonly hour: string
  readonly dayOfMonth: string
  readonly month: string
  readonly dayOfWeek: string
}

export interface FieldSpec {
  readonly low: number
  readonly high: number
  /** By their place from `low` on, in lower case. */
  readonly names: readonly string[]
}

export const DAY_NAMES = ["sun", "mon", "tue", "wed", "thu", "fri", "sat"] as const
const MONTH_NAMES = "jan feb mar apr may jun jul aug sep oct nov dec".split(" ")

export const MINUTE: FieldSpec = { low: 0, high: 59, names: [] }
export const HOUR: FieldSpec = { low: 0, high: 23, names: [] }
export const DAY_OF_MONTH: FieldSpec = { low: 1, high: 31, names: [] }
export const MONTH: FieldSpec = { low: 1, high: 12, names: MONTH_NAMES }
/** Sunday is 0, and 7 as well. */
export const DAY_OF_WEEK: FieldSpec = { low: 0, high: 7, names: DAY_NAMES }

/** The words of a rule: five fields, or a day and a time. Null for anything else. */
export function cronLineOf(words: readonly string[]): CronLine | null {
  if (words.length === 5) {
    const [minute, hour, dayOfMonth, month, dayOfWeek] = words as [
      string,
      string,
      string,
      string,
      string
    ]
    return { minute, hour, dayOfMonth, month, dayOfWeek }
  }
  const [day, time] = words
  const clock = words.length === 2 ? /^(\d\d):(\d\d)$/.exec(time!) : null
  const dayOfWeek = dayOfWeekOf(day?.toLowerCase())
  if (!clock || dayOfWeek === null) return null
  const [hour, minute] = clock.slice(1).map((digits) => `${Number(digits)}`) as [string, string]
  return { minute, hour, dayOfMonth: "*", month: "*", dayOfWeek }
}

function dayOfWeekOf(day: string | undefined): string | null {
  if (day === "daily") return "*"
  if (day === "weekdays") return "1-5"
  return DAY_NAMES.some((name) => name === day) ? day! : null
}

/** From where to where a field reaches, before its steps. */
export function cronRange(
  base: string,
  hasStep: boolean,
  spec: FieldSpec
): readonly [number, number] | null {
  if (base === "*") return [spec.low, spec.high]
  const bounds = base.split("-").map((text) => cronNumber(text, spec))
  const [start, end = hasStep ? spec.high : start] = bounds
  if (bounds.length > 2 || start == null || end == null) return null
  return spec.low <= start && start <= end && end <= spec.high ? [start, end] : null
}

/** All values that a field names, in rising order. Null when a part of it can't be read. */
export function cronValues(field: string, spec: FieldSpec): readonly number[] | null {
  const values = new Set<number>()
  for (const part of field.split(",")) {
    const [base = "", stepText, ...more] = part.split("/")
    const step = stepText === undefined ? 1 : cronNumber(stepText, { names: [], low: 0 })
    const range = cronRange(base, stepText !== undefined, spec)
    if (more.length > 0 || step === null || step < 1 || !range) return null
    for (let value = range[0]; value <= range[1]; value += step) values.add(value)
  }
  return [...values].toSorted((one, other) => one - other)
}

function cronNumber(text: string, { names, low }: Pick<FieldSpec, "names" | "low">): number | null {
  const place = names.indexOf(text.toLowerCase())
  if (place !== -1) return low + place
  return /^\d{1,4}$/.test(text) ? Number(text) : null
}
