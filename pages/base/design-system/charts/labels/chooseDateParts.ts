export const DAY_MS = 86_400_000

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
