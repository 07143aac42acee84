import type { Emu, ResolvedColor } from "../../../office-files/index.ts"
import type { SourceFill } from "../paint/SourceFill.ts"

// In fills and lines null is "none", said so by the file; an absent field wasn't said.

/** A chart as it is drawn. Its colours are resolved already, with the chart's own theme. */
export interface ChartModel {
  readonly chartType: ChartType
  /** By category index. */
  readonly categories: readonly string[]
  /** Present for categories that are numbers or dates. */
  readonly categoryFormatCode?: string
  /** Dates count from 1904, not 1900. */
  readonly date1904?: boolean
  /** Present when the category axis is one of time. */
  readonly dates?: ChartDates
  /** The category labels stand at the zero of the value axis, not below the plot. */
  readonly categoryLabelsAtZero?: boolean
  readonly series: readonly ChartSeries[]
  readonly barLayout?: ChartBarLayout
  readonly valueAxes?: readonly ChartValueAxis[]
  readonly plotGroups?: readonly ChartPlotGroup[]
  readonly categoryAxis?: ChartCategoryAxis
  readonly text?: ChartText
  /** "filled" draws areas. */
  readonly radarStyle?: string
  readonly valueLabelsHidden?: boolean
  /** "span" joins a line across blank points. */
  readonly displayBlanksAs?: string
  readonly title: string | null
  /** The title lies over the plot, which keeps its room. */
  readonly titleOverlay?: true
  readonly titleLayout?: ChartManualLayout
  readonly chartArea?: ChartAreaStyle
  /** The picture, gradient or pattern behind the chart, of which `chartArea` has one colour. */
  readonly chartAreaFill?: SourceFill
  readonly plotArea?: ChartAreaStyle
  readonly plotAreaLayout?: ChartManualLayout
  /** Absent when the chart has no legend. */
  readonly legend?: ChartLegend
  readonly categoryAxisTitle?: ChartAxisTitle
  readonly valueAxisTitle?: ChartAxisTitle
  /** Of the axis on the other side. */
  readonly secondValueAxisTitle?: ChartAxisTitle
  /** From the lowest to the highest line of each category, as in charts of prices. */
  readonly highLowLines?: { readonly line?: ChartLine }
  readonly upDownBars?: ChartUpDownBars
  /** Where a pie begins, in degrees clockwise from the top. */
  readonly firstSliceAngle?: number
  /** Of a doughnut, in percent of its size. */
  readonly holeSize?: number
  /** Of a pie whose smallest points have a plot of their own. */
  readonly secondPlot?: ChartSecondPlot
}

export type ChartType = ChartGroupType | "combo"

export type ChartGroupType =
  | "bar"
  | "line"
  | "area"
  | "pie"
  | "doughnut"
  | "ofPie"
  | "radar"
  | "scatter"
  | "bubble"
  | "surface"

export interface ChartSeries {
  readonly name?: string
  /** By category index; null is a blank point. */
  readonly values: readonly (number | null)[]
  /** Of a scatter or bubble chart. */
  readonly xValues?: readonly (number | null)[]
  readonly bubbleSizes?: readonly (number | null)[]
  readonly color: ResolvedColor
  readonly outline?: ChartLine
  readonly pointColors: readonly ChartPointColor[]
  readonly dataLabels?: readonly (ChartDataLabel | null)[]
  readonly noMarkers?: boolean
  /** What the file says of the markers. */
  readonly marker?: ChartMarker
  /** The line is bent through its points. */
  readonly smooth?: true
  /** Within a chart of several groups. */
  readonly chartType?: ChartGroupType
  readonly valueAxisId?: string
  readonly source?: ChartSeriesSource
}

/** Names a series of the chart part. */
export interface ChartSeriesSource {
  readonly chartType: "bar" | "line"
  readonly index: number
}

export interface ChartPointColor {
  readonly index: number
  readonly color: ResolvedColor
}

export interface ChartMarker extends ChartAreaStyle {
  /** "circle", "diamond", "square", "triangle" or another one of the file. */
  readonly symbol?: string
  /** In points. */
  readonly size?: number
}

export interface ChartDataLabel {
  /** Typed by the author, in place of all that the label would show. */
  readonly ownText?: string
  readonly showSeriesName?: true
  readonly showCategoryName: boolean
  readonly showValue: boolean
  readonly showPercent: boolean
  readonly separator: string
  readonly formatCode?: string
  readonly text?: ChartTextStyle
  /** Fractions of the chart's size. */
  readonly offset?: { readonly x: number; readonly y: number }
  /** "ctr", "inEnd", "inBase", "outEnd", "l", "t", "b", "r" or another one of the file. */
  readonly position?: string
}

/** From the first line to the last one: "up" where that is higher. */
export interface ChartUpDownBars {
  /** Percent of a bar's thickness. */
  readonly gapWidth?: number
  readonly up?: ChartAreaStyle
  readonly down?: ChartAreaStyle
}

export interface ChartSecondPlot {
  readonly type: "bar" | "pie"
  readonly pointIndexes: readonly number[]
  /** In percent of the first one's size. */
  readonly size: number
}

export interface ChartBarLayout {
  readonly grouping?: "stacked" | "percentStacked"
  /** Percent of a bar's thickness. */
  readonly gapWidth?: number
  readonly overlap?: number
  /** "bar" lies, "col" stands. */
  readonly direction?: "bar" | "col"
}

export interface ChartValueAxis {
  readonly id: string
  readonly position?: "b" | "l" | "r" | "t"
  readonly numberFormat?: ChartNumberFormat
  readonly line?: ChartLine
  /** "none" hides the tick marks. */
  readonly majorTickMark?: string
  readonly crossBetween?: string
  readonly majorGridlines?: { readonly line?: ChartLine }
  readonly min?: number
  readonly max?: number
  readonly majorUnit?: number
  /** Each step of a logarithmic axis is that many times the one before. */
  readonly logBase?: number
  /** Its numbers are divided by this before they are shown, and so are those of its series. */
  readonly displayUnit?: number
  readonly hidden?: true
  readonly labelsHidden?: true
  /** They stand beside the axis, and that at the zero of the other one. */
  readonly labelsAtZero?: true
  /** Its values grow towards the other side. */
  readonly reversed?: true
}

export interface ChartCategoryAxis {
  readonly hidden?: true
  readonly labelsHidden?: true
  /** They stand where the values are greatest. */
  readonly labelsHigh?: true
  /** The first category stands last. */
  readonly reversed?: true
  readonly line?: ChartLine
  readonly majorTickMark?: string
  readonly majorGridlines?: { readonly line?: ChartLine }
  /** Each how many categories have a label. */
  readonly labelInterval?: number
  /** In degrees. Absent when labels turn as they fit. */
  readonly labelRotation?: number
  /** The value at which it stands, and from which bars grow; infinite at an end of the value axis. */
  readonly crossesAt?: number
}

export type ChartDateUnit = "days" | "months" | "years"

export interface ChartDates {
  /** By category index, counted as in cells. */
  readonly days: readonly number[]
  /** Categories of the same one stand at the same place. Absent when the dates tell. */
  readonly baseUnit?: ChartDateUnit
  /** From one label to the next. */
  readonly labelStep?: ChartDateStep
}

export interface ChartDateStep {
  readonly count: number
  readonly unit: ChartDateUnit
}

export interface ChartNumberFormat {
  readonly formatCode: string
  readonly sourceLinked?: boolean
}

/** One of the charts that a combination lays over each other. */
export interface ChartPlotGroup {
  readonly chartType: ChartGroupType
  /** Places in the chart's `series`. */
  readonly seriesIndexes: readonly number[]
  readonly axisIds: readonly string[]
  readonly axisReferenceCount: number
  readonly categoryAxisIds: readonly string[]
  readonly valueAxisIds: readonly string[]
}

export interface ChartText {
  readonly title?: ChartTextStyle
  readonly legend?: ChartTextStyle
  readonly categoryAxis?: ChartTextStyle
  readonly valueAxis?: ChartTextStyle
}

export interface ChartTextStyle {
  readonly color: ResolvedColor
  /** In points. */
  readonly size: number
  readonly bold: boolean
  readonly italic?: true
  readonly caps?: true
  readonly fontFamily?: string
}

export interface ChartAreaStyle {
  readonly fill?: ResolvedColor | null
  readonly line?: ChartLine
}

export interface ChartLine {
  readonly color?: ResolvedColor | null
  readonly width?: Emu
  /** The name of a preset dash, such as "sysDash". */
  readonly dashStyle?: string
}

/** All numbers are fractions of the chart's size. */
export interface ChartManualLayout {
  /** Whether the rectangle holds the axis labels too ("outer"). */
  readonly target: "inner" | "outer"
  readonly xMode: LayoutMode
  readonly yMode: LayoutMode
  readonly wMode: LayoutMode
  readonly hMode: LayoutMode
  readonly x?: number
  readonly y?: number
  readonly w?: number
  readonly h?: number
}

/** A place from the chart's edge, or a distance from where it would be. */
export type LayoutMode = "edge" | "factor"

export interface ChartLegend {
  readonly position: "b" | "l" | "r" | "t" | "tr"
  /** Lies over the plot, which keeps its room. */
  readonly overlay: boolean
  readonly layout?: ChartManualLayout
  readonly area?: ChartAreaStyle
  /** Places of entries that the author took out. */
  readonly hiddenEntries?: readonly number[]
}

export interface ChartAxisTitle {
  /** Line feeds separate lines. */
  readonly text: string
  readonly style?: ChartTextStyle
  /** In degrees, 0 is upright. */
  readonly rotation: number
  readonly area?: ChartAreaStyle
}
