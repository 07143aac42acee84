/*
 * Draws a bar for each gain, loss or total, hanging between the sum before it and the sum after
 * it. `getWaterfallSteps` keeps the running sum and returns an entry for each row, so an index
 * means the same in `data` and in `steps`: rows of 100, -30 and a total give 0 to 100, 100 to 70
 * and 0 to 70. A row without a value leaves an undefined entry, which draws nothing and reads as a
 * dash. Axis, shapes and texts are all taken from these steps.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { makeNameAxis, makeNumberAxis, PLOT_GRID } from "../labels/plotAxes.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"
import { getBandSize, type ShapeApi } from "../renderer/shapeApi.ts"
import { getWaterfallSteps, type WaterfallRow } from "./getWaterfallSteps.ts"

export interface SivoWaterfallChartProps {
  readonly data: readonly WaterfallRow[]
  readonly title?: string | undefined
  readonly className?: string | undefined
}

/** In the order of their colours. */
const kinds = ["increase", "decrease", "total"] as const

/** How gains and losses lead from one sum to the next. */
export function SivoWaterfallChart({ data, title, className }: SivoWaterfallChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const steps = useMemo(() => getWaterfallSteps(data), [data])
  const describe = useMemo(() => {
    // Set up with the sums at both ends of the steps, though for a gain or loss it later writes
    // the difference.
    const write = createValueWriter(
      () => steps.flatMap((step) => (step ? [step.start, step.end] : [])),
      { locale }
    )
    return (row: number) => {
      const step = steps[row]
      if (!step) return "–"
      // A total tells where the sum stands, the others how far they moved it: from 100 to 70 is
      // written as -30.
      return write(step.kind === "total" ? step.end : step.end - step.start)
    }
  }, [steps, locale])
  const makeOption = useCallback(
    ({ theme, width }: ChartDrawing) => {
      const ends = steps.flatMap((step) => (step ? [step.start, step.end] : []))
      // Both searches begin at 0, so the axis takes in zero even if all sums lie on one side of
      // it. Sums of 100 and 70 give 0 to 100, and a sum of -20 among them would lower the start to
      // -20.
      const min = ends.reduce((least, value) => Math.min(least, value), 0)
      const max = ends.reduce((most, value) => Math.max(most, value), 0)
      return {
        grid: PLOT_GRID,
        xAxis: makeNameAxis(
          theme,
          data.map(({ name }) => name),
          width
        ),
        yAxis: makeNumberAxis(theme, { min, max, locale }),
        tooltip: {
          ...makeTooltipOption(theme),
          trigger: "item",
          // A shape has one kind, whose place in `kinds` picks the series colour. The legend lists
          // its names in that same order, so reordering `kinds` changes the colours in both.
          formatter: ({ dataIndex }: { readonly dataIndex: number }) => {
            const kind = steps[dataIndex]?.kind ?? "increase"
            const color = theme.series[kinds.indexOf(kind)]!
            const item = { color, label: t(kind), value: describe(dataIndex) }
            return createChartTooltipDom({ title: data[dataIndex]!.name, items: [item] })
          }
        },
        series: [
          {
            type: "custom",
            encode: { x: 0, y: [1, 2] },
            data: steps.map((step, row) => [row, step?.start, step?.end]),
            // The library has no bar that floats between two sums, so the rectangle is worked out
            // here from the step with the same index.
            renderItem: ({ dataIndex }: { readonly dataIndex: number }, api: ShapeApi) => {
              const step = steps[dataIndex]
              if (!step) return null
              // `coord` turns a row and a sum into pixels. These grow downwards, so the smaller of
              // `from` and `to` is the upper edge, whether the step rises or falls.
              const [center = 0, from = 0] = api.coord([dataIndex, step.start])
              const [, to = 0] = api.coord([dataIndex, step.end])
              // Seven tenths of the band, at most 64 pixels: a band of 50 gives 35, while one of
              // 120 would give 84 and is held to 64.
              const width = Math.min(64, getBandSize(api) * 0.7)
              const fill = theme.series[kinds.indexOf(step.kind)]
              return {
                type: "rect",
                // A step to the same sum is a line.
                shape: {
                  x: center - width / 2,
                  y: Math.min(from, to),
                  width,
                  height: Math.max(1, Math.abs(from - to))
                },
                style: { fill }
              }
            }
          }
        ]
      }
    },
    [data, describe, locale, steps, t]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={useMemo(() => kinds.map((kind) => t(kind)), [t])}
      hasData={steps.some((step) => step !== undefined)}
      table={{
        head: ["", ""],
        getRows: () => data.map(({ name }, row) => [name, describe(row)])
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: data.length,
          seriesCount: 1,
          describe: (row: number) => `${data[row]!.name}, ${describe(row)}`
        }),
        [data, describe]
      )}
    />
  )
}
