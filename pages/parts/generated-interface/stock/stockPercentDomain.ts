/*
 * Finds a percent axis of four equal steps that includes 0. All finite numbers of the given
 * tickers are scanned for their extremes, then a round step is chosen and widened until the axis
 * reaches the highest value.
 */
import type { ChartRow } from "../../../base/design-system/index.ts"

const TICK_INTERVALS = 4
const NICE_STEP_MULTIPLIERS = [1, 2, 2.5, 5]
const MIN_PERCENT_STEP = 0.5

/** The ends of a value axis that holds 0 and all values in equal, round steps. */
export function getNiceStockPercentDomain(
  rows: readonly ChartRow[],
  tickers: readonly string[]
): [min: number, max: number] | undefined {
  let dataMin = 0
  let dataMax = 0
  let hasValues = false
  for (const row of rows) {
    for (const ticker of tickers) {
      const value = row[ticker]
      if (typeof value !== "number" || !Number.isFinite(value)) continue
      hasValues = true
      dataMin = Math.min(dataMin, value)
      dataMax = Math.max(dataMax, value)
    }
  }
  if (!hasValues) return undefined
  let step = selectNiceStep((dataMax - dataMin) / TICK_INTERVALS)
  let min = Math.floor(dataMin / step) * step
  // Rounding the lower end down can push the top below the data. Growing by half always reaches a
  // larger round step, such as 2.5 to 3.75 and then 5, so the loop ends.
  while (min + step * TICK_INTERVALS < dataMax) {
    step = selectNiceStep(step * 1.5)
    min = Math.floor(dataMin / step) * step
  }
  return [min, min + step * TICK_INTERVALS]
}

/** The next round number: 1, 2, 2.5 or 5 times a power of ten. */
export function selectNiceStep(roughStep: number): number {
  const bounded = Math.max(roughStep, MIN_PERCENT_STEP)
  const magnitude = 10 ** Math.floor(Math.log10(bounded))
  const normalized = bounded / magnitude
  const multiplier = NICE_STEP_MULTIPLIERS.find((nice) => nice >= normalized) ?? 10
  return Math.max(magnitude * multiplier, MIN_PERCENT_STEP)
}
