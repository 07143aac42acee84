/*
 * Lays out a tree of values as nested tiles by its own reckoning and draws them through a custom
 * series. `listTiles` turns the tree into a flat list for the current size of the chart: it shares
 * out a rectangle among siblings, takes a strip off for a heading and goes on inside with the
 * children. The series data are just indices into that list, by which shapes and tooltips find
 * their tile. Table, notice and the check for data use `listLeaves` instead, which also keeps the
 * parts that are too small or negative to be drawn.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"
import type { ShapeRect } from "../renderer/shapeApi.ts"
import { isPart } from "../shares/isPart.ts"
import { getBodySpan } from "./getBodySpan.ts"
import { layOutTiles } from "./layOutTiles.ts"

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

interface Leaf {
  readonly path: string
  readonly value: number
}

/** Where a name or a part is drawn. */
interface Tile {
  readonly name: string
  readonly rect: ShapeRect
  /** Among the outermost fields, which have the colours. */
  readonly place: number
  /** Nothing for the name of a field that holds others. */
  readonly leaf?: Leaf
}

/**
 * Taken from the top of a field with children, for its name.
 */
const headingHeight = 20
/**
 * A field lower than this gives all its room to its children and shows no name. At exactly 48 the
 * heading leaves them 28.
 */
const leastForHeading = 48
const textInset = 6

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
    ({ theme, width, height }: ChartDrawing) => {
      // The list depends on the size of the drawing, so it is made anew with each option. The
      // callbacks below close over this one list, which keeps their indices valid.
      const tiles = listTiles(data, { x: 0, y: 0, width, height }, "")
      const colorOf = ({ place }: Tile) => seriesColorAt(theme, place)
      return {
        tooltip: {
          ...makeTooltipOption(theme),
          trigger: "item",
          formatter: ({ dataIndex }: { readonly dataIndex: number }) => {
            const tile = tiles[dataIndex]!
            // A heading stands for no single part, so it has no tooltip.
            if (!tile.leaf) return ""
            const { path, value } = tile.leaf
            const item = { color: colorOf(tile), label: path, value: write(value) }
            return createChartTooltipDom({ items: [item] })
          }
        },
        series: [
          {
            type: "custom",
            coordinateSystem: "none",
            data: tiles.map((_, index) => index),
            renderItem: ({ dataIndex }: { readonly dataIndex: number }) => {
              const tile = tiles[dataIndex]!
              // The layout leaves no gaps; they are cut off here. A tile from 0 to 100 in a chart
              // 300 wide keeps its outer edge and loses 1 at the inner one, so 99 are drawn.
              const across = getBodySpan(tile.rect.x, tile.rect.width, width)
              const down = getBodySpan(tile.rect.y, tile.rect.height, height)
              // Text needs more than 24 pixels across and at least 17 down. A heading is 20 high
              // and loses at most 2 to the gaps, so its height passes.
              const hasText =
                across.size > 4 * textInset && down.size >= headingHeight - textInset / 2
              // `silent` lets the pointer reach the body under the text, so the tooltip does not
              // break off there. A heading has no body behind it and therefore takes the normal
              // text colour.
              const text = {
                type: "text",
                x: across.start + textInset,
                y: down.start + (tile.leaf ? textInset : textInset / 2),
                silent: true,
                style: {
                  text: tile.name,
                  fill: tile.leaf ? theme.ground : theme.text,
                  fontSize: 12,
                  width: across.size - 2 * textInset,
                  overflow: "truncate"
                }
              }
              const body = {
                type: "rect",
                shape: { x: across.start, y: down.start, width: across.size, height: down.size },
                style: { fill: colorOf(tile) }
              }
              // Body before text, as later children are painted on top. A heading too narrow for
              // its text leaves an empty group.
              return {
                type: "group",
                children: [...(tile.leaf ? [body] : []), ...(hasText ? [text] : [])]
              }
            }
          }
        ]
      }
    },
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
        getRows: () => leaves.map(({ path, value }) => [path, write(value)])
      }}
      makeOption={makeOption}
    />
  )
}

const joinPath = (before: string, name: string): string => (before ? `${before}, ${name}` : name)

/**
 * Leaves keep their value as it is, even 0 or a loss, so that the table can list them and the
 * notice can react to them.
 */
function listLeaves(nodes: readonly TreemapNode[], before: string): readonly Leaf[] {
  return nodes.flatMap(({ name, value = 0, children }) => {
    const path = joinPath(before, name)
    return children?.length ? listLeaves(children, path) : { path, value }
  })
}

/**
 * The area a node is due. A node with children gets the sum of theirs and its own `value` is not
 * read; a loss counts as 0, so children of 30 and -10 come to 30.
 */
const sumOf = ({ value = 0, children }: TreemapNode): number =>
  children?.length ? children.reduce((sum, child) => sum + sumOf(child), 0) : Math.max(0, value)

/**
 * `outer` is undefined for the outermost nodes and is their index further down, so everything
 * inside a field shares its colour.
 */
function listTiles(
  nodes: readonly TreemapNode[],
  room: ShapeRect,
  before: string,
  outer?: number
): readonly Tile[] {
  // `layOutTiles` sorts by size inside but answers in the order of its input. For 1 and 3 in a
  // room of 200 by 100 the larger takes the left 150 and the smaller the right 50, yet `rects[0]`
  // is still the smaller one.
  const rects = layOutTiles(nodes.map(sumOf), room)
  return nodes.flatMap((node, index): readonly Tile[] => {
    const { name, value = 0, children } = node
    const rect = rects[index]!
    // `??` and not `||`, because the first outermost field has place 0.
    const place = outer ?? index
    const path = joinPath(before, name)
    // Nodes that come to nothing are dropped after the layout, so the indices into `rects` still
    // fit. A tile's index in the result is therefore not its index among the nodes.
    if (sumOf(node) <= 0) return []
    if (!children?.length) return [{ name, rect, place, leaf: { path, value } }]
    if (rect.height < leastForHeading) return listTiles(children, rect, path, place)
    const { x, y, width, height } = rect
    // A field 100 high keeps 20 for its heading and gives its children the 80 below.
    const inside = { x, y: y + headingHeight, width, height: height - headingHeight }
    const heading = { name, place, rect: { x, y, width, height: headingHeight } }
    return [heading, ...listTiles(children, inside, path, place)]
  })
}
