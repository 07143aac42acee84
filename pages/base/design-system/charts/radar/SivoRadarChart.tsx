/*
 * Draws one shape for each key in `yAxisKeys`, with a row of the data for each axis. `describe`
 * looks up a value by its row and the key's position and writes it for the table and the tooltip.
 * `createRadarChartOption` gets it along with the names once theme, width and height are known.
 * Positions in `yAxisKeys` also choose the colours, so its order has to be that of the series.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { isFiniteNumber, readName, type ChartRow } from "../data/ChartRow.ts"
import { getNumericDataBounds } from "../data/stackChartData.ts"
import { getLabelStyle } from "../labels/axisLabels.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"

export interface SivoRadarChartProps {
  /** One for each axis. */
  readonly data: readonly ChartRow[]
  /** The key of the axes' names. */
  readonly xAxis: string
  /** The names of the series, and the keys of their values. */
  readonly yAxisKeys: readonly string[]
  readonly isFilled?: boolean | undefined
  readonly title?: string | undefined
  readonly className?: string | undefined
}

/**
 * In pixels, between the outermost ring and the nearest edge of the drawing.
 */
const nameRoom = 28

/** Series as shapes around a centre, with an axis for each of their values. */
export function SivoRadarChart({
  data,
  xAxis,
  yAxisKeys,
  isFilled = false,
  title,
  className
}: SivoRadarChartProps) {
  const locale = useUiLocale()
  const names = useMemo(() => data.map((row) => readName(row, xAxis)), [data, xAxis])
  const describe = useMemo(() => {
    const write = createValueWriter(
      () => data.flatMap((row) => yAxisKeys.map((key) => row[key])).filter(isFiniteNumber),
      { locale }
    )
    // Undefined for whatever is no finite number: the table shows a dash for it and the tooltip
    // leaves the axis out.
    return (row: number, at: number) => {
      const value = data[row]?.[yAxisKeys[at]!]
      return isFiniteNumber(value) ? write(value) : undefined
    }
  }, [data, locale, yAxisKeys])
  const makeOption = useCallback(
    (drawing: ChartDrawing) =>
      createRadarChartOption(drawing, { data, names, yAxisKeys, isFilled, describe }),
    [data, describe, isFilled, names, yAxisKeys]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={yAxisKeys}
      hasData={getNumericDataBounds(data, yAxisKeys) !== undefined}
      table={{
        head: ["", ...yAxisKeys],
        getRows: () =>
          names.map((name, row) =>
            [name].concat(yAxisKeys.map((_, at) => describe(row, at) ?? "–"))
          )
      }}
      makeOption={makeOption}
    />
  )
}

interface RadarContent extends Pick<SivoRadarChartProps, "data" | "yAxisKeys"> {
  readonly names: readonly string[]
  readonly isFilled: boolean
  readonly describe: (row: number, at: number) => string | undefined
}

function createRadarChartOption(
  { theme, width, height }: ChartDrawing,
  { data, names, yAxisKeys, isFilled, describe }: RadarContent
) {
  const { min, max } = getNumericDataBounds(data, yAxisKeys) ?? { min: 0, max: 1 }
  const colorOf = (at: number) => seriesColorAt(theme, at)
  const line = { lineStyle: { color: theme.border } }
  // The tooltip belongs to a whole series, not to one axis, so it lists what that series has on
  // all of them.
  const formatTooltip = ({ seriesIndex }: { readonly seriesIndex?: number }) => {
    if (seriesIndex === undefined) return ""
    const at = seriesIndex % yAxisKeys.length
    return createChartTooltipDom({
      title: yAxisKeys[at]!,
      items: names.flatMap((name, row) => {
        const value = describe(row, at)
        return value === undefined ? [] : [{ color: colorOf(at), label: name, value }]
      })
    })
  }
  // Each axis has the same range, widened to include 0: values from 3 to 8 give 0 to 8. If none is
  // above 0, the upper end is 1, so that the range is not empty. A drawing of 400 by 300 gets a
  // radius of 150 - 28 = 122, and a tiny one still 16. A missing value becomes null rather than
  // being dropped, as the values after it would otherwise move to the wrong axes.
  return {
    radar: {
      clockwise: true,
      // Around it stand the names of the axes.
      radius: Math.max(16, Math.min(width, height) / 2 - nameRoom),
      indicator: names.map((name) => ({
        name,
        min: Math.min(0, min),
        max: Math.max(0, max) || 1
      })),
      splitNumber: 4,
      axisName: getLabelStyle(theme),
      axisLine: line,
      splitLine: line,
      splitArea: { show: false }
    },
    tooltip: {
      ...makeTooltipOption(theme),
      trigger: "item",
      formatter: formatTooltip
    },
    series: yAxisKeys.map((key, at) => ({
      type: "radar",
      name: key,
      color: colorOf(at),
      symbolSize: isFilled ? 0 : 6,
      lineStyle: { width: 2 },
      ...(isFilled && { areaStyle: { opacity: 0.5 } }),
      data: [{ name: key, value: data.map((row) => (isFiniteNumber(row[key]) ? row[key] : null)) }]
    }))
  }
}
