/** Only what the ISO forms say: "Item 1" is a date for many readers of dates. */
const isoDate =
  /^(\d{4})-(\d{2})(?:-(\d{2})(?:[T ](\d{2}):(\d{2})(?::(\d{2})(?:\.\d+)?)?(Z|[+-]\d{2}:?\d{2})?)?)?$/

/** The time of a date, or nothing. One without a time of day means the same day everywhere. */
export function readChartTime(value: unknown): number | undefined {
  if (value instanceof Date) {
    const time = value.getTime()
    return Number.isNaN(time) ? undefined : time
  }
  if (typeof value !== "string") return undefined
  const found = isoDate.exec(value.trim())
  if (!found) return undefined
  const [text, , month, day, hour] = found
  const time = Date.parse(hour ? text.replace(" ", "T") : day ? text : `${text}-01`)
  const isReal = Number(month) <= 12 && Number(month) > 0 && !Number.isNaN(time)
  return isReal ? time : undefined
}

/** Whether a text names a day and no time. */
export const isWholeDay = (value: unknown): boolean =>
  typeof value === "string" && /^\d{4}-\d{2}(?:-\d{2})?$/.test(value.trim())
