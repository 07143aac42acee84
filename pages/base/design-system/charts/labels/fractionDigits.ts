/** A number with more digits was worked out: a third, or 0.1 + 0.2. People write fewer. */
const MOST_WRITTEN_DIGITS = 12
const DIGITS_OF_RESULTS = 6
/** Behind the point; what is smaller is written in powers of ten. */
export const MAX_TOOLTIP_FRACTION_DIGITS = 20

/** How many digits a number has behind its point. */
export function getFractionDigitCount(value: number): number {
  if (Number.isInteger(value)) return 0
  const [digits = "", exponent = "0"] = String(value).toLowerCase().split("e")
  const fraction = digits.split(".")[1]?.length ?? 0
  return Math.max(0, fraction - Number(exponent))
}

/** As many as the most exact of the values has. */
export function getTooltipFractionDigits(values: readonly number[]): number {
  if (values.length === 0) return 0
  const most = values.reduce((count, value) => Math.max(count, countWrittenDigits(value)), 0)
  return most > 0 ? Math.min(most, MAX_TOOLTIP_FRACTION_DIGITS) : getDefaultFractionDigits(values)
}

/** Of the result of a calculation only as many as somebody reads. */
function countWrittenDigits(value: number): number {
  const count = getFractionDigitCount(value)
  if (count === 0) return 0
  const wholeDigits = Math.floor(Math.log10(Math.abs(value))) + 1
  if (wholeDigits + count <= MOST_WRITTEN_DIGITS) return count
  const rounded = Number(value.toPrecision(MOST_WRITTEN_DIGITS))
  const roundedCount = getFractionDigitCount(rounded)
  // By chance, a result ends in a few zeros, too.
  const isNoise = wholeDigits + roundedCount <= MOST_WRITTEN_DIGITS - 4
  return isNoise ? roundedCount : Math.max(2, DIGITS_OF_RESULTS - wholeDigits)
}

/** Between two values that are not the same; 0 where there are none. */
export function findLeastDistance(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b)
  const distances = sorted.slice(1).map((value, index) => value - sorted[index]!)
  return distances.reduce(
    (least, size) => (size > 0 && (least === 0 || size < least) ? size : least),
    0
  )
}

/** The smaller the numbers, the more digits tell them apart. */
export function getDefaultFractionDigits(values: readonly number[]): number {
  const largest = values.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
  if (largest === 0 || largest >= 100) return 0
  if (largest >= 10) return 1
  if (largest >= 1) return 2
  return Math.min(Math.ceil(Math.abs(Math.log10(largest))) + 1, MAX_TOOLTIP_FRACTION_DIGITS)
}
