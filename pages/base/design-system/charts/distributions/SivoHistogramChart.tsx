/*
 * Draws a histogram: `countBins` shares the values out over ranges, and each range becomes a
 * category on the x axis with its count as the height of the bar. Bins, names, tooltip, table and
 * navigation are tied together by position, so `bins` and `names` must keep the same length and
 * order. `getHistogramBarShapes` works out the pixels, while `renderItem` converts the coordinates
 * for it and draws the result.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { createTickWriter, createValueWriter } from "../labels/chartValues.ts"
import { findLeastDistance } from "../labels/fractionDigits.ts"
import { makeNameAxis, makeNumberAxis, PLOT_GRID } from "../labels/plotAxes.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"
import { drawRect, getBandSize, type ShapeApi, type ShapeParameters } from "../renderer/shapeApi.ts"
import { countBins } from "./countBins.ts"
import { getHistogramBarShapes } from "./getHistogramBarShapes.ts"

export interface SivoHistogramChartProps {
  readonly values: readonly number[]
  readonly title?: string | undefined
  readonly className?: string | undefined
}

/** How many values lie in which range. */
export function SivoHistogramChart({ values, title, className }: SivoHistogramChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const bins = useMemo(() => countBins(values), [values])
  // The edges are written together, so that neighbouring ones stay distinguishable. Values 1, 2, 3
  // and 4 give the ranges 1 to 2, 2 to 3 and 3 to 4, with counts 1, 1 and 2. A bin whose ends are
  // equal, as when all values are the same, gets a single number.
  const names = useMemo(() => {
    const edges = bins.flatMap(({ from, to }) => [from, to])
    const write = createTickWriter(edges, findLeastDistance(edges), { locale })
    return bins.map(({ from, to }) => (from === to ? write(from) : `${write(from)}–${write(to)}`))
  }, [bins, locale])
  const write = useMemo(
    () => createValueWriter(() => bins.map(({ count }) => count), { locale }),
    [bins, locale]
  )
  const makeOption = useCallback(
    ({ theme, width }: ChartDrawing) => {
      const color = theme.series[0]!
      // Starts at 0, so no bins give 0 rather than an error. Counts are whole numbers, hence the
      // `minInterval` of 1 below: ticks at fractions would mean nothing.
      const max = bins.reduce((most, { count }) => Math.max(most, count), 0)
      return {
        grid: PLOT_GRID,
        xAxis: makeNameAxis(theme, names, width),
        yAxis: { ...makeNumberAxis(theme, { min: 0, max, locale }), minInterval: 1 },
        tooltip: {
          ...makeTooltipOption(theme),
          trigger: "item",
          formatter: ({ dataIndex }: { readonly dataIndex: number }) =>
            createChartTooltipDom({
              title: names[dataIndex]!,
              items: [{ color, label: t("count"), value: write(bins[dataIndex]!.count) }]
            })
        },
        series: [
          {
            type: "custom",
            data: bins.map(({ count }, at) => [at, count]),
            renderItem: ({ dataIndex, coordSys }: ShapeParameters, api: ShapeApi) => {
              // Turns the bin's position and count into pixels. A second call with the value 0
              // finds the foot of the bar, since only the difference of both gives its height.
              const [categoryCenter = 0, valuePosition = 0] = api.coord([
                dataIndex,
                bins[dataIndex]!.count
              ])
              const shapes = getHistogramBarShapes({
                categoryCenter,
                valuePosition,
                basePosition: api.coord([dataIndex, 0])[1] ?? 0,
                bandSize: getBandSize(api),
                plotStart: coordSys.y,
                plotSize: coordSys.height
              })
              // A band without width leaves nothing to draw.
              if (!shapes) return null
              const { hoverBand, bar } = shapes
              const band = drawRect(hoverBand, theme.muted, 0)
              // The band comes first, so that the bar is painted over it. It belongs to the group
              // even for an empty bin, which has no bar but can still be pointed at, and shows
              // faintly on hover.
              return {
                type: "group",
                children: [
                  { ...band, emphasis: { style: { opacity: 0.12 } } },
                  ...(bar ? [drawRect(bar.body, color, 0.85), drawRect(bar.cap, color)] : [])
                ]
              }
            }
          }
        ]
      }
    },
    [bins, locale, names, t, write]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      hasData={bins.length > 0}
      table={{
        head: ["", t("count")],
        getRows: () => bins.map(({ count }, at) => [names[at]!, write(count)])
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: bins.length,
          seriesCount: 1,
          describe: (row: number) => `${names[row]}, ${t("count")}, ${write(bins[row]!.count)}`
        }),
        [bins, names, t, write]
      )}
    />
  )
}
