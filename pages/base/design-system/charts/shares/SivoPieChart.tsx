/*
 * Draws slices as a pie or a ring and writes a value together with its share of the total. One
 * memo adds up the slices and builds both ways of writing from that sum, so tooltip, table and
 * navigation agree on it. Values that are no parts bring up a notice, and the table then falls
 * back to plain values without shares.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"
import { isPart } from "./isPart.ts"
import { writeShare } from "./writeShare.ts"

export interface PieSlice {
  readonly id: string
  readonly name: string
  readonly value: number
}

export interface SivoPieChartProps {
  readonly data: readonly PieSlice[]
  readonly shape?: "pie" | "donut"
  readonly title?: string | undefined
  readonly unit?: string | undefined
  readonly className?: string | undefined
}

/** The parts of a whole. Without one of them, or with a loss among them, the others' shares would be wrong. */
export function SivoPieChart(props: SivoPieChartProps) {
  const { data: slices, shape = "pie", title, unit, className } = props
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  // An empty list passes, so it brings no notice. A negative value fails, and so does NaN, as a
  // comparison with it is false.
  const areParts = slices.every(({ value }) => isPart(value))
  const { total, describe, writeAlone } = useMemo(() => {
    const values = slices.map(({ value }) => value)
    // The sum takes in all values. A single NaN makes it NaN, and `total > 0` is then false, just
    // as it is for an empty list or for zeros alone.
    const total = values.reduce((sum, value) => sum + value, 0)
    // Losses and NaN are kept from the values that the writer is set up with.
    const write = createValueWriter(() => values.filter(isPart), { locale, unit })
    return {
      total,
      // Slices of 30, 50 and 20 come to 100, so the first one gets 30 / 100, which is 30%.
      describe: (value: number) => `${write(value)} (${writeShare(value / total, locale)})`,
      // For a table without shares: NaN becomes a dash, while a loss is still written as its
      // number.
      writeAlone: (value: number) => (Number.isNaN(value) ? "–" : write(value))
    }
  }, [slices, locale, unit])
  const names = useMemo(() => slices.map(({ name }) => name), [slices])
  const makeOption = useCallback(
    ({ theme }: ChartDrawing) => ({
      tooltip: {
        ...makeTooltipOption(theme),
        trigger: "item",
        formatter: ({
          dataIndex,
          color
        }: {
          readonly dataIndex: number
          readonly color: string
        }) => {
          const { name, value } = slices[dataIndex]!
          return createChartTooltipDom({ items: [{ color, label: name, value: describe(value) }] })
        }
      },
      series: [
        {
          type: "pie",
          radius: shape === "donut" ? ["56%", "86%"] : "86%",
          // By itself the chart gives equal names equal colours.
          data: slices.map(({ name, value }, index) => ({
            name,
            value,
            itemStyle: { color: seriesColorAt(theme, index) }
          })),
          itemStyle: { borderColor: theme.ground, borderWidth: 2 },
          label: { show: false },
          emphasis: { scaleSize: 4 }
        }
      ]
    }),
    [slices, shape, describe]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={names}
      hasData={total > 0}
      notice={areParts ? undefined : t("no_parts")}
      table={{
        head: ["", ""],
        // With 30 and -10 the total is 20, and the first slice would claim 150%. That is why one
        // value that is no part takes the shares from all rows, not just from its own.
        getRows: () =>
          slices.map(({ name, value }) => [name, areParts ? describe(value) : writeAlone(value)])
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: slices.length,
          seriesCount: 1,
          describe: (row: number) => `${slices[row]!.name}, ${describe(slices[row]!.value)}`
        }),
        [slices, describe]
      )}
    />
  )
}
