/*
 * Sets the data of charts in three layouts: category, scatter and bubble. A handler turns the
 * series it is given into named columns, requireChartData checks them and adds the layout, and
 * setChartData makes the next model from the result. The check runs as an argument of that last
 * call, so a refusal comes before setChartData has begun.
 */
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { setChartData } from "../chartOperations.ts"
import type { ChartData, ChartLayout, ChartSeries } from "../charts/ChartData.ts"
import type { CommandsOf } from "./Command.ts"
import { requireXmlText } from "./validators.ts"

type Numbers = readonly (number | null)[]

/** A blank point is null. */
export interface ChartCommands {
  /** Of charts with categories, which all series share: those of the first one count. */
  readonly updateChartData: {
    readonly handle: SourceHandle
    readonly series: readonly {
      readonly name: string
      readonly categories: readonly (string | number)[]
      readonly values: Numbers
    }[]
  }
  readonly updateScatterChartData: {
    readonly handle: SourceHandle
    readonly series: readonly {
      readonly name: string
      readonly xValues: Numbers
      readonly yValues: Numbers
    }[]
  }
  readonly updateBubbleChartData: {
    readonly handle: SourceHandle
    readonly series: readonly {
      readonly name: string
      readonly xValues: Numbers
      readonly yValues: Numbers
      readonly bubbleSizes: Numbers
    }[]
  }
}

export const chartCommands: CommandsOf<ChartCommands> = {
  updateChartData(source, { handle, series }) {
    // With no series this is an empty list and not a fault, and requireChartData then refuses the
    // empty series. The categories of later series are ignored, even where they differ.
    const categories = series[0]?.categories ?? []
    const columns = series.map(({ name, values }) => ({
      name,
      data: { cat: categories, val: values }
    }))
    return setChartData(source, handle, requireChartData("category", columns))
  },
  updateScatterChartData(source, { handle, series }) {
    const columns = series.map(({ name, xValues, yValues }) => ({
      name,
      data: { xVal: xValues, yVal: yValues }
    }))
    return setChartData(source, handle, requireChartData("scatter", columns))
  },
  updateBubbleChartData(source, { handle, series }) {
    const columns = series.map(({ name, xValues, yValues, bubbleSizes }) => ({
      name,
      data: { xVal: xValues, yVal: yValues, bubbleSize: bubbleSizes }
    }))
    return setChartData(source, handle, requireChartData("bubble", columns))
  }
}

function requireChartData(layout: ChartLayout, series: readonly ChartSeries[]): ChartData {
  if (series.length === 0) throw new Error("series must be a non-empty array")
  series.forEach(({ name, data }, index) => {
    const columns = Object.values(data)
    const [first] = columns
    // The first column sets the number of points and the others must match it, so a blank has to
    // be given as null: 3 categories with the values [4, null, 6] pass, but with [4, 6] they are
    // refused. A series without points is refused, too.
    if (first?.length === 0 || columns.some(({ length }) => length !== first?.length)) {
      throw new Error(`series[${index}] must have a value for each of its points`)
    }
    requireXmlText(name, `series[${index}].name`)
    for (const value of columns.flat()) {
      // Of the columns built here only the categories may hold text, so the message can name them.
      // Null is a blank point and passes, while NaN and Infinity are refused.
      if (typeof value === "string") requireXmlText(value, `series[${index}].categories`)
      else if (value !== null && !Number.isFinite(value)) {
        throw new Error(`series[${index}] must have finite values`)
      }
    }
  })
  return { layout, series }
}
