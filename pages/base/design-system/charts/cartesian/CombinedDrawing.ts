/*
 * Carries one combined chart's inputs from the component to the functions that make its option,
 * axes and series, with defaults already filled in. Entries of `names` and `days` belong to `rows`
 * by index, so all three must keep one order.
 */
import type { ChartRow } from "../data/ChartRow.ts"
import type { ChartTheme } from "../renderer/chartTheme.ts"
import type {
  ChartAxisNames,
  CombinedChartSeries,
  SivoCombinedChartProps
} from "./SivoCombinedChart.tsx"

export interface CombinedDrawing {
  readonly theme: ChartTheme
  readonly width: number
  readonly rows: readonly ChartRow[]
  readonly names: readonly string[]
  readonly days: readonly number[] | undefined
  readonly series: readonly CombinedChartSeries[]
  readonly axisNames: ChartAxisNames
  readonly isLying: boolean
  readonly isReversed: boolean
  readonly gaps: SivoCombinedChartProps["gaps"]
  readonly locale: string
  readonly describe: (row: number, series: number) => string | undefined
}
