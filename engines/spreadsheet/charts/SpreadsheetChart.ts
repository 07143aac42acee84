import type { ColorScheme, SourceColor } from "../../office-files/index.ts"
import type { SpreadsheetDrawingAnchor } from "../drawings/SpreadsheetDrawings.ts"

export interface ChartDataPoint {
  readonly index: number
  /** As written, white space included. */
  readonly value: string
}

/** Values of one series, or the outer or inner names of its categories. Indexes that a file leaves out have no point. */
export interface ChartDataLevel {
  readonly formatCode?: string | undefined
  readonly name?: string | undefined
  readonly points: readonly ChartDataPoint[]
}

export type ChartDataSource =
  /** With what the cells held when the file was written. */
  | {
      readonly kind: "formula"
      readonly formula: string
      readonly levels: readonly ChartDataLevel[]
    }
  | { readonly kind: "literal"; readonly levels: readonly ChartDataLevel[] }

export type ChartText =
  | { readonly kind: "formula"; readonly formula: string; readonly text: string | undefined }
  | { readonly kind: "literal"; readonly text: string }

/** Colours as the file names them, where it names any. */
export interface ChartSeriesStyle {
  readonly fill: SourceColor | undefined
  readonly line: SourceColor | undefined
}

/** What the author fixed of an axis with numbers. The rest follows from the values. */
export interface ChartValueAxis {
  readonly min?: number
  readonly max?: number
  /** Between two numbers beside it. */
  readonly step?: number
  readonly isLogarithmic?: true
  /** Its largest values come first. */
  readonly isReversed?: true
  /** Its own, where it doesn't write numbers as the cells do. */
  readonly formatCode?: string
}

/** How a series of a chart with axes is drawn. */
export interface ChartSeriesPlot {
  readonly kind: "bar" | "line" | "area"
  readonly stacking?: "stacked" | "percentage"
  /** Its values have the axis on the other side. */
  readonly isOnSecondAxis?: true
  /** A line of which nothing but its marks is seen. */
  readonly isJoined?: false
  /** A line has a mark at each value. */
  readonly hasMarks?: true
  /** A line has no corners. */
  readonly isSmooth?: true
  /** Each bar has the colour that a series at its place would have. */
  readonly hasManyColors?: true
  readonly axis?: ChartValueAxis
}

interface ChartSeriesBase {
  readonly index: number | undefined
  readonly order: number | undefined
  readonly name: ChartText | undefined
  readonly style: ChartSeriesStyle
  /** Days among its values are counted as old Macs did. */
  readonly countsFrom1904?: boolean
}

export interface CategoryChartSeries extends ChartSeriesBase {
  readonly categories: ChartDataSource | undefined
  /** The categories as numbers, where they are days and their axis measures time. */
  readonly dates?: ChartDataSource | undefined
  readonly values: ChartDataSource | undefined
  readonly plot?: ChartSeriesPlot
  /** Of points that have a colour of their own, by index. */
  readonly pointFills?: ReadonlyMap<number, SourceColor>
  /** Of a waterfall: points that show what the ones before come to. */
  readonly totals?: ReadonlySet<number>
}

export interface XyChartSeries extends ChartSeriesBase {
  readonly xValues: ChartDataSource | undefined
  readonly yValues: ChartDataSource | undefined
  readonly bubbleSize?: ChartDataSource | undefined
  /** Beside series with categories, its y values have the axis on the other side. */
  readonly isOnSecondAxis?: true
  /** A line leads from point to point. */
  readonly isJoined: boolean
  readonly isSmooth: boolean
  readonly hasMarks: boolean
}

export type ChartSeries = CategoryChartSeries | XyChartSeries

export const isCategorySeries = (series: ChartSeries): series is CategoryChartSeries =>
  "categories" in series

export type ChartDisplayType =
  | "column"
  /** Its bars lie. */
  | "bar"
  | "line"
  | "area"
  /** Bars, lines and areas in one. */
  | "combined"
  | "pie"
  | "doughnut"
  | "scatter"
  | "bubble"
  | "radar"
  | "stock"
  | "boxPlot"
  | "funnel"
  | "histogram"
  | "treemap"
  | "waterfall"

/** What stands beside the axes. */
export interface ChartAxisNames {
  /** Of the x values, where there are no categories. */
  readonly categories?: string
  readonly values?: string
  readonly secondValues?: string
}

export interface ChartDisplayModel {
  readonly type: ChartDisplayType
  readonly title: ChartText | undefined
  readonly series: readonly ChartSeries[]
  readonly axisNames?: ChartAxisNames
  /** Its categories begin at the other end. */
  readonly isReversed?: true
  /** What a line does where a value is missing. Without it, it has a gap there. */
  readonly gaps?: "zero" | "joined"
  /** Its values may lie in hidden rows and columns. */
  readonly showsHidden?: true
}

export interface ChartDisplayWarning {
  readonly message: string
  readonly partPath: string
  readonly reason: "unsupported-chart" | "chart-parse-failed"
}

/** A chart over the cells of a sheet. */
export interface SpreadsheetChart {
  readonly id: string
  readonly sheetName: string
  readonly anchor: SpreadsheetDrawingAnchor
  readonly zIndex: number
  /** Whether it shows what its cells hold, or what they held when the file was written. */
  readonly dataState: "live" | "fallback"
  readonly displayModel: ChartDisplayModel
  readonly fallbackDisplayModel: ChartDisplayModel
  /** Of the workbook, for colours that name a place in it. */
  readonly theme?: ColorScheme | undefined
}
