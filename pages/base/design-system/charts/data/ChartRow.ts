/** One x value under the x key, and a number or nothing under each series key. */
export type ChartRow = Readonly<Record<string, unknown>>

export const isFiniteNumber = (value: unknown): value is number =>
  typeof value === "number" && Number.isFinite(value)

/** Numbers are often written as texts, with signs that only people need. */
export function normalizeSeriesValue(value: unknown): number | undefined {
  if (isFiniteNumber(value)) return value
  if (typeof value !== "string" || !value.trim()) return undefined
  const number = Number(value.replaceAll(/[\s,%$€£]/g, ""))
  return Number.isFinite(number) ? number : undefined
}
