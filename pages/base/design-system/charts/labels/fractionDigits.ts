export const MAX_TOOLTIP_FRACTION_DIGITS = 6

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
  const most = values.reduce((count, value) => Math.max(count, getFractionDigitCount(value)), 0)
  return most > 0 ? Math.min(most, MAX_TOOLTIP_FRACTION_DIGITS) : getDefaultFractionDigits(values)
}

/** The smaller the numbers, the more digits tell them apart. */
export function getDefaultFractionDigits(values: readonly number[]): number {
  const largest = values.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
  if (largest === 0 || largest >= 100) return 0
  if (largest >= 10) return 1
  if (largest >= 1) return 2
  return Math.min(Math.ceil(Math.abs(Math.log10(largest))) + 1, MAX_TOOLTIP_FRACTION_DIGITS)
}
