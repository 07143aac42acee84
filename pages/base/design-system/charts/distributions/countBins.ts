import { isFiniteNumber } from "../data/ChartRow.ts"

export interface HistogramBin {
  readonly from: number
  readonly to: number
  readonly count: number
}

const mostBins = 40

/** Shares values out over ranges of a round size. The last one holds its upper end too. */
export function countBins(values: readonly number[]): readonly HistogramBin[] {
  const numbers = values.filter(isFiniteNumber)
  if (numbers.length === 0) return []
  const least = numbers.reduce((a, b) => Math.min(a, b))
  const most = numbers.reduce((a, b) => Math.max(a, b))
  const range = most - least
  // Some numbers differ only for a computer, and some are further apart than it can count.
  if (range < Math.max(Math.abs(least), Math.abs(most)) * 1e-12 || range === 0) {
    return [{ from: least, to: least, count: numbers.length }]
  }
  if (range === Number.POSITIVE_INFINITY) return [{ from: least, to: most, count: numbers.length }]
  const wanted = Math.min(mostBins, Math.ceil(Math.log2(numbers.length)) + 1)
  const rough = range / wanted
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = ([1, 2, 5, 10].find((factor) => factor * power >= rough) ?? 10) * power
  const first = Math.floor(least / step + 1e-9)
  const count = Math.max(1, Math.ceil(most / step - 1e-9) - first)
  const counts = Array.from({ length: count }, () => 0)
  for (const value of numbers) counts[Math.min(count - 1, Math.floor(value / step) - first)]!++
  const edge = (index: number) => Number(((first + index) * step).toPrecision(12))
  return counts.map((found, index) => ({ from: edge(index), to: edge(index + 1), count: found }))
}
