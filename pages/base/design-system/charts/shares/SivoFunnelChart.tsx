/*
 * Draws a funnel with one band for each step and says beside a value what share of the first step
 * is left. The rows of `data` feed the series, the legend, the table and the keyboard navigation
 * by the same index, so `describe(row)` gives tooltip, table and navigation the same text. The
 * bands themselves carry a shorter number from a second writer.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { createTickWriter, createValueWriter } from "../labels/chartValues.ts"
import { findLeastDistance } from "../labels/fractionDigits.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"
import { isPart } from "./isPart.ts"
import { writeShare } from "./writeShare.ts"

export interface FunnelStep {
  readonly name: string
  readonly value: number
}

export interface SivoFunnelChartProps {
  /** From the first step to the last. */
  readonly data: readonly FunnelStep[]
  readonly title?: string | undefined
  readonly className?: string | undefined
}

/** How many are left after each step. */
export function SivoFunnelChart({ data, title, className }: SivoFunnelChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const describe = useMemo(() => {
    const write = createValueWriter(() => data.map(({ value }) => value), { locale })
    // The first step is what the others are measured against: 200 then 50 gives 50 / 200, so the
    // second row reads 25%. Empty data or a first step of 0 leaves out the share, which avoids a
    // division by zero.
    const first = data[0]?.value ?? 0
    return (row: number) => {
      const { value } = data[row]!
      const text = write(value)
      return first > 0 ? `${text} (${writeShare(value / first, locale)})` : text
    }
  }, [data, locale])
  const names = useMemo(() => data.map(({ name }) => name), [data])
  // The text inside a band comes from the least distance between the values, not from their
  // shares.
  const writeShort = useMemo(() => {
    const values = data.map(({ value }) => value)
    return createTickWriter(values, findLeastDistance(values), { locale })
  }, [data, locale])
  const makeOption = useCallback(
    ({ theme }: ChartDrawing) => ({
      tooltip: {
        ...makeTooltipOption(theme),
        trigger: "item",
        // `dataIndex` finds the row because the series data is mapped one to one from `data`.
        // Names could not serve as keys, since two steps may be called the same.
        formatter: ({ dataIndex, color }: { readonly dataIndex: number; readonly color: string }) =>
          createChartTooltipDom({
            items: [{ color, label: data[dataIndex]!.name, value: describe(dataIndex) }]
          })
      },
      series: [
        {
          type: "funnel",
          sort: "none",
          gap: 2,
          top: 8,
          bottom: 8,
          left: "8%",
          right: "8%",
          minSize: "4%",
          // By itself the chart gives equal names equal colours.
          data: data.map(({ name, value }, index) => ({
            name,
            value,
            itemStyle: { color: seriesColorAt(theme, index) }
          })),
          itemStyle: { borderWidth: 0 },
          label: {
            position: "inside",
            color: theme.ground,
            formatter: ({ value }: { readonly value: number }) => writeShort(value)
          }
        }
      ]
    }),
    [data, describe, writeShort]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={names}
      hasData={data.length > 0}
      notice={data.every(({ value }) => isPart(value)) ? undefined : t("no_parts")}
      table={{ head: ["", ""], getRows: () => data.map(({ name }, row) => [name, describe(row)]) }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: data.length,
          seriesCount: 1,
          // `rowCount` is the length of `data`, so a row within it has an entry here.
          describe: (row: number) => `${data[row]!.name}, ${describe(row)}`
        }),
        [data, describe]
      )}
    />
  )
}
