import { useEffect, useMemo, useState } from "react"
import { cn } from "../../kit/cn.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { ChartLegend } from "./ChartLegend.tsx"
import { ChartRenderer, type ChartRendererProps } from "./ChartRenderer.tsx"
import { SERIES_COLORS } from "./chartTheme.ts"

interface ValueTableProps {
  readonly head: readonly string[]
  readonly getRows: () => readonly (readonly string[])[]
}

export interface ChartFigureProps extends Omit<ChartRendererProps, "label"> {
  readonly title?: string | undefined
  /** The names of the series, in the order of their colours. */
  readonly legend?: readonly string[] | undefined
  /** What the chart shows, for those who do not see it. */
  readonly table: ValueTableProps
  /** Without data a word stands in the place of the chart. */
  readonly hasData: boolean
  /** Why the values can't be drawn. They stand below it, so nothing is lost. */
  readonly notice?: string | undefined
  readonly isFluid?: boolean | undefined
}

const mostTableRows = 200
/** Whoever sees the chart waits for it, not for the table. */
const tableDelayMs = 500

/** A chart with its title, its legend, and its values as a table for screen readers. */
export function ChartFigure({
  title,
  legend,
  table,
  hasData,
  notice,
  isFluid,
  className,
  ...renderer
}: ChartFigureProps) {
  const t = useUiTranslations("Ui.components.chart")
  const items = useMemo(
    () =>
      legend?.map((name, index) => ({
        name,
        color: `var(--chart-${(index % SERIES_COLORS) + 1})`
      })) ?? [],
    [legend]
  )
  return (
    <figure
      data-llm-ui-fluid={isFluid || undefined}
      className={cn("flex w-full min-w-0 flex-col gap-2 in-[.chart-frame]:h-full", className)}
    >
      {title && <figcaption className="text-ui-md font-strong">{title}</figcaption>}
      {notice ? (
        <>
          <p className="text-ui-sm text-muted">{notice}</p>
          <ValueTable {...table} className="w-fit text-ui-sm [&_td]:pe-6" />
        </>
      ) : hasData ? (
        <>
          <ChartRenderer label={title ?? t("chart")} {...renderer} />
          {items.length > 1 && <ChartLegend items={items} />}
          <LateValueTable {...table} />
        </>
      ) : (
        <p className="py-4 text-ui-sm text-muted">{t("no_data")}</p>
      )}
    </figure>
  )
}

/** Texts may come twice; each keeps its place for as long as the data is the same. */
const numbered = <Item,>(items: readonly Item[]) => items.map((item, place) => ({ item, place }))

function LateValueTable(table: ValueTableProps) {
  const [isWanted, setIsWanted] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsWanted(true), tableDelayMs)
    return () => clearTimeout(timer)
  }, [])
  return isWanted && <ValueTable {...table} className="sr-only" />
}

function ValueTable({
  head,
  getRows,
  className
}: ValueTableProps & { readonly className: string }) {
  return (
    <table className={className}>
      <thead>
        <tr>
          {numbered(head).map(({ item, place }) => (
            <th key={place}>{item}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {numbered(getRows().slice(0, mostTableRows)).map(({ item: cells, place: row }) => (
          <tr key={row}>
            {numbered(cells).map(({ item, place }) => (
              <td key={place}>{item}</td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}
