/**
 * Turns the span between two times into a short, localised age in one unit.
 */
const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS
const DAY_MS = 24 * HOUR_MS

const AGE_UNITS = [
  ["year", 365 * DAY_MS],
  ["month", 30 * DAY_MS],
  ["week", 7 * DAY_MS],
  ["day", DAY_MS],
  ["hour", HOUR_MS],
  ["minute", MINUTE_MS]
] as const

/** Such as "5 min", or the language's word for now. Both times are in milliseconds. */
export function formatAge(at: number, now: number, locale: string): string {
  // A time in the future counts as now.
  const age = Math.max(0, now - at)
  // The longest unit comes first, so 49 hours stop at "day" and are floored to 2.
  const [unit, length] = AGE_UNITS.find(([, length]) => age >= length) ?? []
  if (!unit || !length)
    return new Intl.RelativeTimeFormat(locale, { numeric: "auto" }).format(0, "second")
  const format = new Intl.NumberFormat(locale, { style: "unit", unit, unitDisplay: "short" })
  return format.format(Math.floor(age / length))
}
