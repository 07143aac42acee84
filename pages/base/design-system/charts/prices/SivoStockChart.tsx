/*
 * Turns rows of prices and volumes into one figure with a chart, a table and texts for moving from
 * period to period. `describe` writes a row's values for the table, the navigation and the
 * tooltip, so the three agree. `makeOption` waits for the theme and width that come with the
 * drawing, then `createStockChartOption` lays out the axes and up to two custom series, whose
 * shapes are made one row at a time. Names, data and both series share their row index, so none of
 * them may be filtered or sorted alone.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { isFiniteNumber } from "../data/ChartRow.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { makeNameAxis, makeNumberAxis, PLOT_GRID } from "../labels/plotAxes.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import {
  type ChartTooltipItem,
  createChartTooltipDom,
  makeTooltipOption
} from "../renderer/makeTooltip.ts"
import { drawRect, getBandSize, type ShapeApi, type ShapeParameters } from "../renderer/shapeApi.ts"
import { BODY_SHARE, getDirectionColors, getStockVolumeShapes } from "./stockShapes.ts"

export interface StockPeriod {
  readonly name: string
  readonly open?: number | undefined
  readonly high?: number | undefined
  readonly low?: number | undefined
  readonly close?: number | undefined
  readonly volume?: number | undefined
}

export interface SivoStockChartProps {
  readonly data: readonly StockPeriod[]
  readonly title?: string | undefined
  readonly className?: string | undefined
}

const prices = ["open", "high", "low", "close"] as const
const labels = {
  open: "open",
  high: "high",
  low: "low",
  close: "close",
  volume: "volume"
} as const

/** Without an opening price nobody can say that it fell. */
const isUp = ({ open, close }: StockPeriod): boolean =>
  open === undefined || close === undefined || close >= open

/** Prices of each period, from the lowest to the highest, and below them how much was traded. */
export function SivoStockChart({ data, title, className }: SivoStockChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const names = useMemo(() => data.map(({ name }) => name), [data])
  // Prices and volumes each get a writer over their own numbers, as millions of shares would say
  // nothing about how exactly to write a price.
  const describe = useMemo(() => {
    const writePrice = createValueWriter(
      () => data.flatMap((period) => prices.map((key) => period[key])).filter(isFiniteNumber),
      { locale }
    )
    const writeVolume = createValueWriter(() => data.flatMap(({ volume }) => volume ?? []), {
      locale
    })
    return (row: number) =>
      ([...prices, "volume"] as const).flatMap((key) => {
        // Only `undefined` is left out: a volume of 0 is still written. A row beyond the data
        // gives an empty list.
        const value = data[row]?.[key]
        if (value === undefined) return []
        return [
          { label: t(labels[key]), value: (key === "volume" ? writeVolume : writePrice)(value) }
        ]
      })
  }, [data, locale, t])
  const makeOption = useCallback(
    (drawing: ChartDrawing) => createStockChartOption(drawing, { data, names, locale, describe }),
    [data, describe, locale, names]
  )
  // One close or high is enough for `hasData`; rows that have nothing but volumes do not count.
  return (
    <ChartFigure
      title={title}
      className={className}
      hasData={data.some(({ close, high }) => close !== undefined || high !== undefined)}
      table={{
        head: ["", ""],
        getRows: () =>
          names.flatMap((name, row) =>
            describe(row).map((line) => [name, `${line.label} ${line.value}`])
          )
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: names.length,
          seriesCount: 1,
          describe: (row: number) =>
            [names[row], ...describe(row).map(({ label, value }) => `${label} ${value}`)].join(", ")
        }),
        [names, describe]
      )}
    />
  )
}

interface StockContent extends Pick<SivoStockChartProps, "data"> {
  readonly names: readonly string[]
  readonly locale: string
  readonly describe: (row: number) => readonly ChartTooltipItem[]
}

function createStockChartOption(
  { theme, width }: ChartDrawing,
  { data, names, locale, describe }: StockContent
) {
  const [upBodyColor, downBodyColor] = theme.series
  // A rising period is a box in the ground's colour with a coloured outline, a falling one is
  // filled.
  const palette = {
    upBodyColor: theme.ground,
    upCapColor: upBodyColor,
    downBodyColor,
    downCapColor: downBodyColor,
    hoverColor: theme.muted
  }
  // Undefined where the theme lacks a needed colour; then neither candle nor bar is drawn. The row
  // has to exist in `data`.
  const colorsOf = (row: number) => getDirectionColors(palette, isUp(data[row]!))
  const all = data.flatMap((period) => prices.map((key) => period[key])).filter(isFiniteNumber)
  const volumes = data.flatMap(({ volume }) => volume ?? [])
  const most = volumes.reduce((largest, volume) => Math.max(largest, volume), 0)
  const min = all.reduce((least, price) => Math.min(least, price), Infinity)
  const max = all.reduce((largest, price) => Math.max(largest, price), -Infinity)
  const hasVolumes = volumes.length > 0
  const formatTooltip = ({ dataIndex }: { readonly dataIndex: number }) =>
    createChartTooltipDom({
      title: names[dataIndex],
      titleColor: colorsOf(dataIndex)?.capColor,
      items: describe(dataIndex)
    })
  // Grids, axes and series belong together by index: 0 for prices, 1 for volumes. The upper grid
  // ends at 68% of the height and the lower begins at 72%, which leaves 4% between them. If no row
  // has a volume, everything with index 1 is left out and the prices take the whole room.
  return {
    grid: hasVolumes
      ? [
          { ...PLOT_GRID, bottom: "32%" },
          { ...PLOT_GRID, top: "72%" }
        ]
      : PLOT_GRID,
    xAxis: [
      makeNameAxis(theme, names, width),
      ...(hasVolumes
        ? [{ ...makeNameAxis(theme, names, width), gridIndex: 1, axisLabel: { show: false } }]
        : [])
    ],
    yAxis: [
      { ...makeNumberAxis(theme, { min, max, locale }), scale: true },
      ...(hasVolumes
        ? [
            {
              ...makeNumberAxis(theme, { min: 0, max: most, locale }),
              gridIndex: 1,
              splitNumber: 2
            }
          ]
        : [])
    ],
    tooltip: {
      ...makeTooltipOption(theme),
      trigger: "item",
      formatter: formatTooltip
    },
    series: [
      {
        type: "custom",
        encode: { x: 0, y: [1, 2] },
        data: data.map((period, row) => {
          // These numbers give the axis its extent; the shape itself is drawn from `data`.
          const own = prices.map((key) => period[key]).filter(isFiniteNumber)
          return [row, Math.min(...own), Math.max(...own)]
        }),
        renderItem: ({ dataIndex }: ShapeParameters, api: ShapeApi) =>
          drawPeriod(data[dataIndex]!, {
            colors: colorsOf(dataIndex),
            bandSize: getBandSize(api),
            placeOf: (price) => api.coord([dataIndex, price])
          })
      },
      ...(hasVolumes
        ? [
            {
              type: "custom",
              xAxisIndex: 1,
              yAxisIndex: 1,
              data: data.map(({ volume }, row) => [row, volume]),
              renderItem: ({ dataIndex }: ShapeParameters, api: ShapeApi) => {
                const colors = colorsOf(dataIndex)
                // A missing volume is placed like 0, on the base. The bar then has no height,
                // `getStockVolumeShapes` gives nothing, and null draws nothing.
                const [categoryCenter = 0, valuePosition = 0] = api.coord([
                  dataIndex,
                  data[dataIndex]!.volume ?? 0
                ])
                const bar = getStockVolumeShapes({
                  categoryCenter,
                  valuePosition,
                  basePosition: api.coord([dataIndex, 0])[1] ?? 0,
                  bandSize: getBandSize(api)
                })
                if (!bar || !colors) return null
                const { capColor } = colors
                const children = [drawRect(bar.body, capColor, 0.5), drawRect(bar.cap, capColor)]
                return { type: "group", children }
              }
            }
          ]
        : [])
    ]
  }
}

interface PeriodDrawing {
  readonly colors: ReturnType<typeof getDirectionColors>
  readonly bandSize: number
  readonly placeOf: (price: number) => readonly number[]
}

/** A line from the lowest to the highest price, and on it a box from the first to the last, or a mark at the last. */
function drawPeriod(
  { open, high, low, close }: StockPeriod,
  { colors, bandSize, placeOf }: PeriodDrawing
) {
  // The line spans whatever prices are known, not just high and low: with only an open of 10 and a
  // close of 12 it goes from 10 to 12.
  const known = [open, high, low, close].filter(isFiniteNumber)
  if (!colors || known.length === 0) return null
  const { bodyColor, capColor, hoverColor } = colors
  const [x = 0, top = 0] = placeOf(Math.max(...known))
  const bottom = placeOf(Math.min(...known))[1] ?? 0
  // Half the box's width, at most 24 pixels: a band of 50 gives 15, and from 80 on it stays at 24.
  const half = Math.min(24, (bandSize * BODY_SHARE) / 2)
  const end = close === undefined ? undefined : placeOf(close)[1]!
  const start = open === undefined ? undefined : placeOf(open)[1]!
  const emphasis = { style: { stroke: hoverColor } }
  const line = {
    type: "line",
    shape: { x1: x, y1: top, x2: x, y2: bottom },
    style: { stroke: capColor, lineWidth: 1.5 },
    emphasis
  }
  if (end === undefined) return line
  // Without an open there is no box, only a mark from the line to the right at the close. Where
  // open and close share a place, the box would have no height, so it gets at least one pixel.
  const body =
    start === undefined
      ? { type: "line", shape: { x1: x, y1: end, x2: x + half, y2: end } }
      : {
          type: "rect",
          shape: {
            x: x - half,
            y: Math.min(start, end),
            width: 2 * half,
            height: Math.max(1, Math.abs(start - end))
          }
        }
  const style = { fill: bodyColor, stroke: capColor, lineWidth: 1.5 }
  // Later children are painted over earlier ones, so the body hides the line behind it. In the
  // other order the line would run through the box of a rising period.
  return { type: "group", children: [line, { ...body, style, emphasis }] }
}
