export const DAY_MS = 86_400_000

const dayFormats = new Map<string, Intl.DateTimeFormat>()

/**
 * Of days that are the same everywhere, formats are kept: making one takes longer than drawing a line. Other times
 * are those of the zone in which somebody is just now.
 */
export function makeDateFormat(
  locale: string,
  parts: Intl.DateTimeFormatOptions,
  hasDays: boolean
): Intl.DateTimeFormat {
  if (!hasDays) return new Intl.DateTimeFormat(locale, parts)
  const key = [locale, ...Object.entries(parts)].join()
  let format = dayFormats.get(key)
  if (!format) {
    format = new Intl.DateTimeFormat(locale, { ...parts, timeZone: "UTC" })
    dayFormats.set(key, format)
  }
  return format
}

/** How dates are told apart: by their time, their day, their month or their year. */
export type DateStep = "time" | "day" | "month" | "year"

/** The one rule for dates in charts: as short as tells apart what is a `step` away, over all of `spanMs`. */
export function chooseDateParts(spanMs: number, step: DateStep): Intl.DateTimeFormatOptions {
  const time: Intl.DateTimeFormatOptions = { hour: "numeric", minute: "2-digit" }
  const day: Intl.DateTimeFormatOptions = {
    day: "numeric",
    month: "short",
    ...(spanMs >= 300 * DAY_MS && { year: "numeric" })
  }
  if (step === "time") return spanMs < DAY_MS ? time : { ...day, ...time }
  if (step === "day") return day
  return step === "month" ? { month: "short", year: "numeric" } : { year: "numeric" }
}

/** Writes days since 1970, by default each with its year. */
export function createDayWriter(locale: string, spanDays = Infinity): (day: number) => string {
  const parts = chooseDateParts(spanDays * DAY_MS, "day")
  const format = makeDateFormat(locale, parts, true)
  return (day) => format.format(day * DAY_MS)
}
