/*
 * Draws a table from a single layout that fills, borders and texts share, so that they agree on
 * where the cells lie. Each part comes back as markup with definitions, and parts with nothing to
 * show are dropped before the rest is joined in painting order. Positions are relative to the
 * table, whose transform sits on the group around them.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { renderTextLayout } from "../../layout/drawing/renderTextBody.ts"
import { buildTransformAttr } from "../../markup/buildTransformAttr.ts"
import { PRESENTATION_CELL_ATTRIBUTE } from "../../markup/editorAttributes.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import { round } from "../../markup/round.ts"
import type { RendererTable } from "../../model/RendererSlide.ts"
import { renderFill } from "../../paint/fills/renderFill.ts"
import type { LaidOutCell } from "../tables/layoutTableCells.ts"
import { type CellTextLayout, layoutTable } from "../tables/layoutTableCellText.ts"
import { renderBorders } from "../tables/renderBorders.ts"
import { tryToDraw } from "./tryToDraw.ts"

/** Borders lie over all fills, and texts over all borders. */
export function renderTable(table: RendererTable, context: RendererContext): RenderResult {
  const layout = layoutTable(table, context)
  // Each text is guarded by itself, so a failing one leaves the other cells alone. An error in a
  // fill or a border isn't caught here and goes on to the caller.
  const parts = [
    ...layout.cells.map((cell) => renderCellFill(cell, context)),
    renderBorders(table, layout),
    ...layout.texts.map((text) => tryToDraw("text", context, () => renderCellText(text, context)))
  ].filter((part) => part !== null)
  const content = parts.map((part) => part.content).join("")
  return {
    content: `<g transform="${buildTransformAttr(table.transform)}">${content}</g>`,
    definitions: parts.flatMap(({ definitions }) => definitions)
  }
}

/** With crisp edges, or the slide would shine through between neighbours. */
function renderCellFill(
  { cell, x, y, cellW, cellH }: LaidOutCell,
  context: RendererContext
): RenderResult | null {
  if (!cell.fill || cell.fill.type === "none") return null
  // The paint is made for the size of this cell, and the rect starts at its own origin; the
  // translation alone moves it into place.
  const { attributes, definitions } = renderFill(
    cell.fill,
    { width: cellW, height: cellH },
    context
  )
  const size = `width="${round(cellW)}" height="${round(cellH)}"`
  return {
    content: `<rect ${placeAt(x, y)} ${size} ${attributes} shape-rendering="crispEdges"/>`,
    definitions
  }
}

function renderCellText(
  { row, column, x, y, textBody, layout }: CellTextLayout,
  context: RendererContext
): RenderResult | null {
  const text = layout && renderTextLayout(textBody, layout, context)
  // The mark names row and column, as in "2:0", and ends with a space to keep it apart from the
  // transform that follows.
  const mark = context.marksTexts ? `${PRESENTATION_CELL_ATTRIBUTE}="${row}:${column}" ` : ""
  // Only the content is replaced, so the definitions of the text are kept. A cell without a layout
  // gives no text and drops out of the parts.
  return text && { ...text, content: `<g ${mark}${placeAt(x, y)}>${text.content}</g>` }
}

function placeAt(x: number, y: number): string {
  return `transform="translate(${round(x)}, ${round(y)})"`
}
