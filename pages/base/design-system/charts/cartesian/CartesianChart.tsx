/*
 * Turns rows of data into the figure that bar and line charts share. The rows are preprocessed
 * first, and everything after that goes by their index: stacked segments, times, categories and
 * displayed values. These come together in `makeOption` for the drawing, `navigation` for single
 * points and the table, and all three take their texts from `getCategory` and `getDisplayValue`.
 * Each step is memoized on the ones before it, so a change redoes only what depends on it.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { isWholeDay, readChartTime } from "../data/chartDates.ts"
import { isFiniteNumber, type ChartRow } from "../data/ChartRow.ts"
import { preprocessChartData } from "../data/preprocessChartData.ts"
import type { ChartReferenceLine } from "../data/referenceLines.ts"
import { stackChartData, type ChartStacking } from "../data/stackChartData.ts"
import { createChartTooltipValueFormatter, formatChartTooltipValue } from "../labels/chartValues.ts"
import { makeCategoryFormatter } from "../labels/makeCategoryFormatter.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing, ChartNavigation } from "../renderer/ChartRenderer.tsx"
import type { ChartTimeCursor } from "../renderer/timeCursor.ts"
import { makeCartesianOption } from "./makeCartesianOption.ts"

/**
 * The memos compare by identity: a caller that builds `data` or `yAxisKeys` anew on each render
 * has the rows and all that follows computed again.
 */
export interface CartesianChartProps {
  readonly data: readonly ChartRow[]
  /** The key of the x value. */
  readonly xAxis: string
  /** The keys of the series, in their order. */
  readonly yAxisKeys: readonly string[]
  /** What to call a series in place of its key. */
  readonly seriesNames?: Readonly<Record<string, string>> | undefined
  readonly title?: string | undefined
  /** Such as "%", "kg" or "EUR". */
  readonly unit?: string | undefined
  /**
   * "percentage" also replaces `unit` by "%" and takes the displayed values from the segments.
   */
  readonly stacking?: ChartStacking | undefined
  readonly referenceLines?: readonly ChartReferenceLine[] | undefined
  /** Ends of the value axis in place of those that follow from the data. */
  readonly valueRange?: readonly [min: number, max: number] | undefined
  readonly preserveDataOrder?: boolean | undefined
  readonly timeCursor?: ChartTimeCursor | undefined
  readonly className?: string | undefined
  /** The chart is as wide as the interface that holds it. */
  readonly "data-llm-ui-fluid"?: boolean | undefined
}

/**
 * One shared list, because a `[]` written as the default would be new on each render and change
 * `makeOption` with it.
 */
const noLines: readonly ChartReferenceLine[] = []

/** What bar and line charts have in common. */
export function CartesianChart({
  variant,
  ...props
}: CartesianChartProps & { readonly variant: "bar" | "line" }) {
  const { data, xAxis, yAxisKeys, unit, stacking, preserveDataOrder, valueRange } = props
  const { seriesNames, referenceLines = noLines } = props
  const locale = useUiLocale()
  // Kept as one object because it is used twice: for `rows`, and again in `isEstimate` with
  // another variant.
  const input = useMemo(
    () => ({ data, xAxis, yAxisKeys, variant, preserveDataOrder, locale }),
    [data, xAxis, yAxisKeys, variant, preserveDataOrder, locale]
  )
  const rows = useMemo(() => preprocessChartData(input), [input])
  // Indexed by series first, then by row.
  const segments = useMemo(
    () => (stacking ? stackChartData(rows, yAxisKeys, stacking) : undefined),
    [rows, yAxisKeys, stacking]
  )
  // `Object.hasOwn` keeps a series called "toString" from getting the inherited method as its
  // name.
  const names = useMemo(
    () =>
      yAxisKeys.map((key) =>
        seriesNames && Object.hasOwn(seriesNames, key) ? seriesNames[key]! : key
      ),
    [yAxisKeys, seriesNames]
  )
  const times = useMemo(() => rows.map((row) => readChartTime(row[xAxis])), [rows, xAxis])
  // The formatter is made from the whole column of x values, then applied to one row at a time.
  const getCategory = useMemo(() => {
    const values = rows.map((row) => row[xAxis])
    const format = makeCategoryFormatter(values, locale, times)
    return (row: number) => format(rows[row]?.[xAxis])
  }, [rows, xAxis, locale, times])
  const getDisplayValue = useMemo(() => {
    // As exact as the data: a value that was filled in has digits that nobody measured.
    const write = createChartTooltipValueFormatter({ data, yAxisKeys, locale, unit })
    const isShare = stacking === "percentage"
    // Filled at the first value asked for and then kept, so that a chart whose values nobody reads
    // is not preprocessed twice.
    let measured: readonly ChartRow[] | undefined
    /** A line goes on where nobody has measured anything. */
    const isEstimate = (sourceKey: string, rowIndex: number): boolean => {
      // Prepared as for bars, a gap stays without a number. A value that is in `rows` but not here
      // was therefore filled in, and gets the "≈". This needs both results to have the same rows
      // at the same index.
      measured ??= preprocessChartData({ ...input, variant: "bar" })
      return !isFiniteNumber(measured[rowIndex]?.[sourceKey])
    }
    return (sourceKey: string, rowIndex: number): string | undefined => {
      const series = yAxisKeys.indexOf(sourceKey)
      // `rows` holds the amounts, so a share has to come from the segments.
      const value = isShare ? segments?.[series]?.[rowIndex]?.value : rows[rowIndex]?.[sourceKey]
      // No value gives undefined, for which table and navigation write "–".
      if (typeof value !== "number") return undefined
      const text = isShare
        ? formatChartTooltipValue(value, { locale, maximumFractionDigits: 1, unit: "%" })
        : write(value)
      return isEstimate(sourceKey, rowIndex) ? `≈ ${text}` : text
    }
  }, [data, input, rows, yAxisKeys, locale, unit, stacking, segments])

  // `drawing` is spread first, so the names after it win. `hasDays` takes every x value to be a
  // whole day: a single one with a time of day turns it off, while no rows at all leave it true.
  const makeOption = useCallback(
    (drawing: ChartDrawing) =>
      makeCartesianOption({
        ...drawing,
        variant,
        rows,
        yAxisKeys,
        names,
        getCategory,
        segments,
        referenceLines,
        valueRange,
        locale,
        unit: stacking === "percentage" ? "%" : unit,
        isShare: stacking === "percentage",
        getDisplayValue,
        times,
        hasDays: rows.every((row) => isWholeDay(row[xAxis]))
      }),
    [
      variant,
      rows,
      yAxisKeys,
      names,
      getCategory,
      segments,
      referenceLines,
      valueRange,
      locale,
      unit,
      stacking,
      getDisplayValue,
      times,
      xAxis
    ]
  )
  const navigation = useMemo<ChartNavigation>(
    () => ({
      rowCount: rows.length,
      seriesCount: yAxisKeys.length,
      // Joins category, series and value: for a gap in series "Cow" at "May" it gives "May, Cow,
      // –".
      describe: (row, series) =>
        [getCategory(row), names[series], getDisplayValue(yAxisKeys[series]!, row) ?? "–"].join(
          ", "
        )
    }),
    [rows, yAxisKeys, getCategory, names, getDisplayValue]
  )
  return (
    <ChartFigure
      title={props.title}
      className={props.className}
      isFluid={props["data-llm-ui-fluid"]}
      legend={names}
      hasData={rows.some((row) => yAxisKeys.some((key) => isFiniteNumber(row[key])))}
      table={{
        head: ["", ...names],
        // A function, so that the texts are written only when the table is asked for.
        getRows: () =>
          rows.map((_, row) =>
            [getCategory(row)].concat(yAxisKeys.map((key) => getDisplayValue(key, row) ?? "–"))
          )
      }}
      makeOption={makeOption}
      navigation={navigation}
      timeCursor={props.timeCursor}
    />
  )
}
