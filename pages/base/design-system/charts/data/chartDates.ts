/** Only what the ISO forms say: "Item 1" is a date for many readers of dates. */
const isoDate =
  /^\d{4}-(?:0[1-9]|1[0-2])(?:-(?:0[1-9]|[12]\d|3[01])(?:[T ]\d{2}:\d{2}(?::\d{2}(?:\.\d+)?)?(?:Z|[+-]\d{2}:?\d{2})?)?)?$/

/** The time of a date, or nothing. One without a time of day means the same day everywhere. */
export function readChartTime(value: unknown): number | undefined {
  if (value instanceof Date) {
    const time = value.getTime()
    return Number.isNaN(time) ? undefined : time
  }
  if (typeof value !== "string") return undefined
  const text = value.trim()
  if (!isoDate.test(text)) return undefined
  // By itself the 31st of June would be the 1st of July.
  const day = Number(text.slice(8, 10))
  if (day > 28 && day > countDays(Number(text.slice(0, 4)), Number(text.slice(5, 7)))) {
    return undefined
  }
  const time = Date.parse(text.replace(" ", "T"))
  return Number.isNaN(time) ? undefined : time
}

const countDays = (year: number, month: number): number =>
  new Date(Date.UTC(year, month, 0)).getUTCDate()

/** Whether a text names a day and no time. */
export const isWholeDay = (value: unknown): boolean =>
  typeof value === "string" && /^\d{4}-\d{2}(?:-\d{2})?$/.test(value.trim())
