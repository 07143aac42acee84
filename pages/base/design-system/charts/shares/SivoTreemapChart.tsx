/*
 * Hands a tree of named values to the treemap series of the chart library, which lays out the
 * fields itself. Beside that the tree is flattened into leaves, and these supply the table, the
 * notice, the check for data and the values that the number writer is set up with. The chart thus
 * shows the nesting, while the table shows the same parts as paths.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { makeTooltipOption, renderTooltip } from "../renderer/makeTooltip.ts"
import { isPart } from "./isPart.ts"

export interface TreemapNode {
  readonly name: string
  /** Of a node with children it is the sum of theirs. */
  readonly value?: number | undefined
  readonly children?: readonly TreemapNode[] | undefined
}

export interface SivoTreemapChartProps {
  readonly data: readonly TreemapNode[]
  readonly title?: string | undefined
  readonly className?: string | undefined
}

/**
 * A node without children, with the names that lead to it.
 */
interface Leaf {
  readonly path: string
  readonly value: number
}

/** The parts of a whole as fields, which may hold fields. */
export function SivoTreemapChart({ data, title, className }: SivoTreemapChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const leaves = useMemo(() => listLeaves(data, ""), [data])
  const write = useMemo(
    () => createValueWriter(() => leaves.map(({ value }) => value), { locale }),
    [leaves, locale]
  )
  const makeOption = useCallback(
    ({ theme }: ChartDrawing) => ({
      color: [...theme.series],
      tooltip: {
        ...makeTooltipOption(theme),
        trigger: "item",
        // A field without a name gets an empty text in place of a tooltip. The others show their
        // own name here, not the whole path as in the table.
        formatter: ({ name, value, color }: { name: string; value: number; color: string }) =>
          name ? renderTooltip({ title: "", lines: [{ color, name, value: write(value) }] }) : ""
      },
      series: [
        {
          type: "treemap",
          roam: false,
          nodeClick: false,
          breadcrumb: { show: false },
          left: 0,
          right: 0,
          top: 0,
          bottom: 0,
          data,
          itemStyle: { borderColor: theme.ground, gapWidth: 2, borderWidth: 0 },
          label: { color: theme.ground, overflow: "truncate" },
          upperLabel: { show: true, height: 20, color: theme.text, overflow: "truncate" },
          levels: [
            { upperLabel: { show: false }, itemStyle: { gapWidth: 4 } },
            { itemStyle: { gapWidth: 2 } }
          ]
        }
      ]
    }),
    [data, write]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      hasData={leaves.some(({ value }) => value > 0)}
      notice={leaves.every(({ value }) => isPart(value)) ? undefined : t("no_parts")}
      table={{
        head: ["", ""],
        // Rows come from the leaves, so a node with children has no row of its own; its name lives
        // on in the paths below it.
        getRows: () => leaves.map(({ path, value }) => [path, write(value)])
      }}
      makeOption={makeOption}
    />
  )
}

/**
 * Walks the tree depth first and carries the path along: "Fruit" inside "Food" becomes "Food,
 * Fruit". An empty `children` list counts as none, so such a node is a leaf. A leaf without a
 * value gets 0, and the value of a node with children is not read.
 */
function listLeaves(nodes: readonly TreemapNode[], before: string): readonly Leaf[] {
  return nodes.flatMap(({ name, value = 0, children }) => {
    const path = before ? `${before}, ${name}` : name
    return children?.length ? listLeaves(children, path) : { path, value }
  })
}
