/**
 * Splits a duration into hours, minutes and seconds for a locale. The units must stay ordered from
 * large to small, because each takes its share of what the one before has left.
 */
const units = [
  { unit: "hour", seconds: 3600 },
  { unit: "minute", seconds: 60 },
  { unit: "second", seconds: 1 }
] as const

/** Whole seconds in few letters, such as "1h 5m". */
export function formatDuration(ms: number, locale: string): string {
  let left = Math.round(ms / 1000)
  const parts = units.flatMap(({ unit, seconds }) => {
    const count = Math.floor(left / seconds)
    // 3900 seconds give 1 hour, and the remaining 300 give 5 minutes.
    left -= count * seconds
    return count > 0 ? [formatUnit(count, unit, "narrow", locale)] : []
  })
  // Under half a second no unit has a count, so zero seconds are written out.
  return parts.join(" ") || formatUnit(0, "second", "narrow", locale)
}

export const formatUnit = (
  count: number,
  unit: "day" | "hour" | "minute" | "second",
  unitDisplay: "narrow" | "long",
  locale: string
): string => new Intl.NumberFormat(locale, { style: "unit", unit, unitDisplay }).format(count)
