export const SECOND = 1000
export const MINUTE = 60 * SECOND
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR
export const MONTH = 30 * DAY
export const YEAR = 365 * DAY

type DurationUnit = "millisecond" | "second" | "minute" | "hour" | "day" | "month" | "year"
type UnitDisplay = "long" | "short" | "narrow"

/** The first one that a duration lies below. */
const compactUnits = [
  { below: 5 * SECOND, unit: "millisecond", length: 1 },
  { below: MINUTE, unit: "second", length: SECOND },
  { below: HOUR, unit: "minute", length: MINUTE },
  { below: DAY, unit: "hour", length: HOUR },
  { below: MONTH, unit: "day", length: DAY },
  { below: YEAR, unit: "month", length: MONTH },
  { below: Infinity, unit: "year", length: YEAR }
] as const

/** Milliseconds as a whole number of one unit, such as "3 hours". */
export function formatCompact(value: number, locale: string, unitDisplay: UnitDisplay): string {
  const { unit, length } = compactUnits.find(({ below }) => value < below) ?? compactUnits.at(-1)!
  return formatUnit(Math.round(value / length), unit, locale, unitDisplay)
}

const detailedUnits = [
  { unit: "day", length: DAY },
  { unit: "hour", length: HOUR },
  { unit: "minute", length: MINUTE },
  { unit: "second", length: SECOND }
] as const

/** Milliseconds in up to three units, such as "2 hr 5 min". */
export function formatDetailed(value: number, locale: string): string {
  if (value < 6 * SECOND) return formatUnit(Math.round(value), "millisecond", locale)
  return writeUnits(value, value < DAY ? detailedUnits : detailedUnits.slice(0, 3), locale)
}

const narrowUnits = detailedUnits.slice(1)

/** Milliseconds as whole seconds in few letters, such as "1h 5m". */
export function formatDuration(value: number, locale: string): string {
  const wholeSeconds = SECOND * Math.round(value / SECOND)
  return (
    writeUnits(wholeSeconds, narrowUnits, locale, "narrow") ||
    formatUnit(0, "second", locale, "narrow")
  )
}

/** As many of each unit as fit, the largest first. Empty when the value is below all of them. */
function writeUnits(
  value: number,
  units: readonly (typeof detailedUnits)[number][],
  locale: string,
  unitDisplay?: UnitDisplay
): string {
  let rest = value
  const parts = units.flatMap(({ unit, length }) => {
    const count = Math.floor(rest / length)
    rest -= count * length
    return count > 0 ? [formatUnit(count, unit, locale, unitDisplay)] : []
  })
  return parts.join(" ")
}

export function formatUnit(
  value: number,
  unit: DurationUnit,
  locale: string,
  unitDisplay?: UnitDisplay
): string {
  return new Intl.NumberFormat(locale, {
    style: "unit",
    unit,
    ...(unitDisplay && { unitDisplay })
  }).format(value)
}
