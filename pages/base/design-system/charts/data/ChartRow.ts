/** One x value under the x key, and a number or nothing under each series key. */
export type ChartRow = Readonly<Record<string, unknown>>

export const isFiniteNumber = (value: unknown): value is number =>
  typeof value === "number" && Number.isFinite(value)

/** As "1,234.5" or "1 234": what parts thousands stands before three digits, and never after a 0. */
const grouped = /^[+-]?[1-9]\d{0,2}(?:([,\s])\d{3})(?:\1\d{3})*(?:\.\d+)?$/
/** As much of the world writes "3,5". */
const decimalComma = /^[+-]?\d+,\d+$/

/** Numbers are often written as texts, with signs that only people need. What is ambiguous is none. */
export function normalizeSeriesValue(value: unknown): number | undefined {
  if (isFiniteNumber(value)) return value
  if (typeof value !== "string") return undefined
  const text = value
    .replaceAll(/[%$€£]/g, "")
    .trim()
    .replace(/^([+-])\s+/, "$1")
  if (!text) return undefined
  const plain = grouped.test(text)
    ? text.replaceAll(/[,\s]/g, "")
    : decimalComma.test(text)
      ? text.replace(",", ".")
      : text
  const number = Number(plain)
  return Number.isFinite(number) ? number : undefined
}
