/*
 * Draws each entity as a table and leaves the placing of tables and edges to `drawGraph`. Every
 * label is measured first: `layoutTable` turns the measures into column widths and row heights,
 * and the total becomes the size of the node. Once a box has been placed, `renderTable` draws that
 * same table into it, so layout and drawing rest on the same numbers.
 */
import type { Box } from "../../graph/Graph.ts"
import { drawGraph, type DrawnNode } from "../../layered/drawGraph.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import type { ShapeStyle } from "../../source/readShapeStyle.ts"
import { escapeXml } from "../../svg/escapeXml.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import { cardinalitySign } from "./cardinalitySign.ts"
import type { Entity, ErDiagram } from "./parseErDiagram.ts"

const limit = 300
/**
 * Room on either side of a cell's text, so a column is wider than its text by twice this.
 */
const cellRoom = 10
const rowRoom = 4

/** An entity as a table: a name, and rows of type, name, keys and comment. */
interface EntityTable {
  readonly title: MeasuredLabel
  readonly rows: readonly (readonly MeasuredLabel[])[]
  /**
   * Widths of type, name, keys and comment, in the order of the labels in a row. Zero stands for a
   * column without text.
   */
  readonly columns: readonly number[]
  readonly rowHeights: readonly number[]
  readonly headHeight: number
  readonly width: number
  readonly height: number
}

export function renderErDiagram(diagram: ErDiagram, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const size = fontSize * 0.8125
  const measure = (text: string, style = 0) => measureLabel(text, { measurer, size, limit, style })
  return drawGraph(
    {
      kind: "er",
      ...diagram,
      nodes: [...diagram.entities.values()].map((entity): DrawnNode => {
        // The table is laid out once and kept by `render`, which needs its columns and rows again
        // when the box is known.
        const table = layoutTable(entity, measure)
        const style = diagram.styles.styleOf(entity.id)
        const render = (box: Box) => renderTable(table, box, style, entity.id)
        return { id: entity.id, size: table, cluster: -1, render }
      }),
      edges: diagram.relationships.map(({ from, to, start, end, isIdentifying, label }) => ({
        from,
        to,
        line: isIdentifying ? "normal" : "dotted",
        label: label ? measure(label) : undefined,
        start: cardinalitySign(start),
        end: cardinalitySign(end)
      })),
      layerGap: 84,
      endGap: 28
    },
    options
  )
}

function layoutTable(
  { label, attributes }: Entity,
  measure: (text: string, style?: number) => MeasuredLabel
): EntityTable {
  const title = measure(label, TextStyle.bold)
  const rows = attributes.map(({ type, name, keys, comment }) => [
    measure(type),
    measure(name),
    measure(keys),
    measure(comment)
  ])
  const columns = [0, 1, 2, 3].map((column) => {
    const widest = rows.reduce((most, row) => Math.max(most, row[column]!.width), 0)
    // A column that is empty in all rows takes no room, not even its padding.
    return widest > 0 ? widest + 2 * cellRoom : 0
  })
  const rowHeights = rows.map((row) =>
    row.reduce((most, { height }) => Math.max(most, height + 2 * rowRoom), 0)
  )
  // A head without rows below it is the whole table and gets more room.
  const headHeight = title.height + (rows.length > 0 ? 12 : 24)
  const used = columns.reduce((sum, width) => sum + width, 0)
  // With columns of 60, 50, 0 and 0 and a title 120 wide, `used` is 110 and the width is 152. The
  // names then grow by 42 to 92, so that the columns again add up to the width.
  const width = Math.max(used, title.width + 32, 90)
  // What the title needs beyond the columns goes to the names.
  if (used > 0) columns[1]! += width - used
  const height = rowHeights.reduce((sum, row) => sum + row, headHeight)
  return { title, rows, columns, rowHeights, headHeight, width, height }
}

function renderTable(table: EntityTable, box: Box, style: ShapeStyle, id: string): string {
  const { title, rows, columns, rowHeights, headHeight, width } = table
  // The box gives its centre, while rectangles and cells are placed from their top left corner.
  const [left, top] = [box.x - box.width / 2, box.y - box.height / 2]
  const fill = style.color ? ` fill="${style.color}"` : ""
  const look = `${fill}${style.text}`
  const outline = `x="${n(left)}" y="${n(top)}" width="${n(width)}" height="${n(box.height)}" rx="3"`
  let drawn = `<rect ${outline} fill="var(--_n)" stroke="var(--_l)"${style.shape}/>`
  let y = top + headHeight
  for (const [index, row] of rows.entries()) {
    const height = rowHeights[index]!
    // Every other row has a ground of its own; one pixel less leaves the outline free.
    if (index % 2 === 0) {
      // The last row is also one pixel lower in height, which leaves the bottom outline free.
      drawn += `<rect x="${n(left + 0.5)}" y="${n(y)}" width="${n(width - 1)}" height="${n(height - (index === rows.length - 1 ? 1 : 0))}" fill="var(--_a)"/>`
    }
    let x = left
    for (const [column, label] of row.entries()) {
      // Names stand out and the other columns are muted, unless the entity has a text colour of
      // its own, which then holds for all cells.
      const isQuiet = column !== 1
      const color = isQuiet && !style.color ? ' fill="var(--_m)"' : look
      if (label.width > 0) {
        drawn += renderLeftAlignedLabel(label, x + cellRoom, y + (height - label.height) / 2, color)
      }
      // The step is taken for empty cells too, or later cells would slip out of their columns.
      x += columns[column]!
    }
    y += height
  }
  drawn += renderLabel(title, box.x, top + headHeight / 2, look)
  return `<g class="tavrin-node" data-id="${escapeXml(id)}">${drawn}</g>`
}
