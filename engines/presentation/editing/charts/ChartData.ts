import { columnName } from "../../../office-files/index.ts"

/** Null is a blank point. */
export type ChartValue = string | number | null

/** What a series takes from its sheet, by the names that charts have for it. */
export type DataName = "cat" | "val" | "xVal" | "yVal" | "bubbleSize"

export interface ChartSeries {
  readonly name: string
  readonly data: { readonly [Name in DataName]?: readonly ChartValue[] }
}

/**
 * How the data stand in the chart's sheet. Series over categories stand side by side, with the categories before
 * them; those of points stand below each other, with an empty row between them.
 */
export type ChartLayout = "category" | "scatter" | "bubble"

export const pointCountOf = ({ data }: ChartSeries): number =>
  Math.max(...Object.values(data).map(({ length }) => length))

export interface ChartData {
  readonly layout: ChartLayout
  readonly series: readonly ChartSeries[]
}

/** Both from 1 on. */
export interface Cell {
  readonly column: number
  readonly row: number
}

export interface SeriesPlaces {
  readonly name: Cell
  /** The first cell of each column. */
  readonly data: { readonly [Name in DataName]?: Cell }
}

/** Where series stand that have so many points. */
export function placeSeries(
  layout: ChartLayout,
  pointCounts: readonly number[]
): readonly SeriesPlaces[] {
  let header = 1
  return pointCounts.map((count, index) => {
    if (layout === "category") {
      const column = index + 2
      return {
        name: { column, row: 1 },
        data: { cat: { column: 1, row: 2 }, val: { column, row: 2 } }
      }
    }
    const row = header + 1
    header += count + 2
    return {
      name: { column: 2, row: row - 1 },
      data: {
        xVal: { column: 1, row },
        yVal: { column: 2, row },
        ...(layout === "bubble" && { bubbleSize: { column: 3, row } })
      }
    }
  })
}

export const cellName = ({ column, row }: Cell): string => `${columnName(column)}${row}`
