/*
 * Draws series of number pairs as dots, bubbles or joined lines, and puts the same points into
 * words. One memoised `describe` writes a point for the tooltip, the table and the navigation, so
 * the three agree. `makeOption` turns the points into axes and line series once `ChartFigure`
 * supplies a theme. Series and points are addressed by their index throughout, so nothing may be
 * sorted or filtered on the way to the chart.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { createDayWriter } from "../labels/chooseDateParts.ts"
import {
  isFarFromZero,
  makeAxisName,
  makeDateAxis,
  makeNumberAxis,
  NAMED_PLOT_GRID,
  PLOT_GRID
} from "../labels/plotAxes.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"

/**
 * Sizes are compared across the whole chart: a point without one, drawn among bubbles, stays an
 * ordinary dot.
 */
export interface ScatterPoint {
  readonly x: number
  readonly y: number
  /** Of a bubble: its area. */
  readonly size?: number | undefined
}

export interface ScatterSeries {
  readonly name: string
  readonly points: readonly ScatterPoint[]
  /** A line leads from point to point, in their order. */
  readonly isJoined?: boolean | undefined
  /** The line has no corners. */
  readonly isSmooth?: boolean | undefined
  /** Without dots, a line is all that is seen. */
  readonly hasMarks?: boolean | undefined
}

/**
 * With `areDays`, `unit` is ignored, both on the axis and in the written values.
 */
interface ScatterAxis {
  /** What it measures, in words. */
  readonly name?: string | undefined
  /** Such as "%", "kg" or "EUR". */
  readonly unit?: string | undefined
  /** Its values are days since 1970. */
  readonly areDays?: boolean | undefined
}

export interface SivoScatterChartProps {
  readonly data: readonly ScatterSeries[]
  readonly xAxis?: ScatterAxis | undefined
  readonly yAxis?: ScatterAxis | undefined
  readonly title?: string | undefined
  readonly className?: string | undefined
}

/**
 * One shared object, because a `{}` written as the default would be new at each render and would
 * make `describe` and `makeOption` anew each time.
 */
const NO_AXIS: ScatterAxis = {}
const dotSize = 8
const largestBubble = 56
const leastBubble = 4

/** Pairs of numbers as points, or as bubbles where they have a third one. */
export function SivoScatterChart({
  data,
  xAxis = NO_AXIS,
  yAxis = NO_AXIS,
  title,
  className
}: SivoScatterChartProps) {
  const locale = useUiLocale()
  const points = useMemo(() => data.map((series) => series.points), [data])
  const describe = useMemo(() => {
    // The writer gets the values of all series along one axis, not of one series, since a single
    // writer serves them all.
    const makeWriter = ({ unit, areDays }: ScatterAxis, of: "x" | "y") =>
      areDays
        ? createDayWriter(locale)
        : createValueWriter(() => points.flat().map((point) => point[of]), { locale, unit })
    const writeX = makeWriter(xAxis, "x")
    const writeY = makeWriter(yAxis, "y")
    // Missing sizes drop out through the empty array, while a size of 0 stays, as `??` replaces
    // only null and undefined.
    const writeSize = createValueWriter(() => points.flat().flatMap(({ size }) => size ?? []), {
      locale
    })
    return ({ x, y, size }: ScatterPoint) =>
      [writeX(x), writeY(y), ...(size === undefined ? [] : [writeSize(size)])].join(" · ")
  }, [points, locale, xAxis, yAxis])
  const makeOption = useCallback(
    ({ theme }: ChartDrawing) => {
      const all = points.flat()
      // Stays 0 if no point has a size other than 0, which means a chart of plain dots. Sizes
      // below 0 count by their magnitude. Reducing also avoids spreading a very long list into the
      // arguments of `Math.max`.
      const largest = all.reduce((most, { size = 0 }) => Math.max(most, Math.abs(size)), 0)
      const makeAxis = ({ name, unit, areDays }: ScatterAxis, numbers: readonly number[]) => {
        const min = numbers.reduce((least, value) => Math.min(least, value), Infinity)
        const max = numbers.reduce((most, value) => Math.max(most, value), -Infinity)
        const range = { min, max, locale }
        return {
          ...(areDays ? makeDateAxis(theme, range) : makeNumberAxis(theme, { ...range, unit })),
          ...makeAxisName(theme, name),
          scale: areDays || isFarFromZero(min, max),
          // The outermost bubbles need room around their middle.
          ...(largest > 0 && { boundaryGap: ["12%", "12%"] })
        }
      }
      // Tooltip and series both take their colour from here, by the place of the series in `data`.
      const colorOf = (at: number) => seriesColorAt(theme, at)
      return {
        grid: xAxis.name || yAxis.name ? NAMED_PLOT_GRID : PLOT_GRID,
        xAxis: makeAxis(
          xAxis,
          all.map(({ x }) => x)
        ),
        yAxis: makeAxis(
          yAxis,
          all.map(({ y }) => y)
        ),
        tooltip: {
          ...makeTooltipOption(theme),
          trigger: "item",
          // Both indexes lead straight back into `data`, because the series and their points are
          // mapped below without leaving any out.
          formatter: ({ seriesIndex, dataIndex }: { seriesIndex: number; dataIndex: number }) => {
            const { name, points: own } = data[seriesIndex]!
            const value = describe(own[dataIndex]!)
            return createChartTooltipDom({
              items: [{ color: colorOf(seriesIndex), label: name, value }]
            })
          }
        },
        series: data.map(
          ({ name, points: own, isJoined, isSmooth = false, hasMarks = true }, at) => ({
            // A line that isn't seen: with it all points, joined or not, are drawn in one way.
            type: "line",
            name,
            color: colorOf(at),
            lineStyle: { width: isJoined ? 2 : 0 },
            smooth: isSmooth,
            symbol: "circle",
            showAllSymbol: true,
            // The root makes the area, not the diameter, follow the size: with a largest size of
            // 100, a size of 25 gives 56 × √0.25 = 28 pixels, half the width and a quarter of the
            // area. Tiny sizes, and 0 beside larger ones, are held at 4 pixels so that they can
            // still be seen.
            symbolSize: (_: unknown, { dataIndex }: { readonly dataIndex: number }) => {
              const { size } = own[dataIndex]!
              if (size === undefined || largest === 0) return dotSize
              return Math.max(leastBubble, largestBubble * Math.sqrt(Math.abs(size) / largest))
            },
            // The pointer finds them all the same.
            itemStyle: { opacity: isJoined && !hasMarks ? 0 : largest > 0 ? 0.6 : 1 },
            data: own.map(({ x, y }) => [x, y]),
            emphasis: { disabled: true }
          })
        )
      }
    },
    [data, describe, locale, points, xAxis, yAxis]
  )
  const names = useMemo(() => data.map(({ name }) => name), [data])
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={names}
      hasData={points.some((own) => own.length > 0)}
      table={{
        head: ["", ""],
        // Each point is a row of its own, with the name of its series repeated, since the series
        // share no x values to line up by.
        getRows: () =>
          data.flatMap(({ name, points: own }) => own.map((one) => [name, describe(one)]))
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: points.reduce((most, { length }) => Math.max(most, length), 0),
          seriesCount: data.length,
          // `row` is a point's index within series `at`. The row count is that of the longest
          // series, so shorter ones run out: with 3 and 5 points, rows 3 and 4 of the first read
          // "–".
          describe: (row: number, at: number) => {
            const point = points[at]?.[row]
            return `${names[at]}, ${point ? describe(point) : "–"}`
          }
        }),
        [data, points, names, describe]
      )}
    />
  )
}
