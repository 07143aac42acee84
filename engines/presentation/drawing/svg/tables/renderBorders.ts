/*
 * Turns the borders of a laid out table into SVG lines. The cells' borders are first joined into
 * stretches that name grid lines and tracks; then running sums of the column widths and row
 * heights give these their pixels, and each end is lengthened where it meets a line of the other
 * direction.
 */
import type { Paint, RenderResult } from "../../markup/RenderResult.ts"
import { round } from "../../markup/round.ts"
import type { RendererOutline } from "../../model/RendererPaint.ts"
import type { RendererTable } from "../../model/RendererSlide.ts"
import { renderDoubleOutline } from "../../paint/outlines/renderDoubleOutline.ts"
import { outlineWidth, renderOutlineAttrs } from "../../paint/outlines/renderOutlineAttrs.ts"
import { type BorderLine, collectBorderLines } from "./collectBorderLines.ts"
import { sum } from "./layoutTableCells.ts"
import type { TableLayout } from "./layoutTableCellText.ts"

export function renderBorders(
  { rightToLeft = false }: Pick<RendererTable, "rightToLeft">,
  { columnWidths, rowHeights, cells }: TableLayout
): RenderResult {
  const grid = { rowCount: rowHeights.length, columnCount: columnWidths.length }
  const lines = collectBorderLines(cells, grid, rightToLeft)
  // Stretches count columns from the left as seen, while the widths are in the order of the file,
  // so they are turned around for a table that runs from right to left.
  const xs = gridLines(rightToLeft ? columnWidths.toReversed() : columnWidths)
  const ys = gridLines(rowHeights)
  const box = { width: sum(columnWidths), height: sum(rowHeights) }
  const reachAt = cornerReaches(lines)
  const definitions: string[] = []
  // Keyed by the object itself, which works because collectBorderLines gives borders that look
  // alike one shared outline. Their definitions are thus written once.
  const paints = new Map<RendererOutline, Paint>()
  const content = lines.map((line) => {
    const { isHorizontal, startTrack, endTrack, outline } = line
    let paint = paints.get(outline)
    if (!paint) {
      paint = renderOutlineAttrs(outline, box)
      paints.set(outline, paint)
      definitions.push(...paint.definitions)
    }
    const [across, along] = isHorizontal ? [ys, xs] : [xs, ys]
    const place = round(across[line.line]!)
    const start = round(along[startTrack]! - reachAt(line, startTrack))
    const end = round(along[endTrack]! + reachAt(line, endTrack))
    const markup = isHorizontal
      ? `<line x1="${start}" y1="${place}" x2="${end}" y2="${place}"/>`
      : `<line x1="${place}" y1="${start}" x2="${place}" y2="${end}"/>`
    // A double line needs a definition made from its own markup, so unlike the paint it can't be
    // shared between lines.
    const double = renderDoubleOutline(markup, outline, paint.attributes, box.width, box.height)
    if (!double) return markup.replace("/>", ` ${paint.attributes}/>`)
    definitions.push(double.definition)
    return double.markup
  })
  return { content: content.join(""), definitions }
}

/** Where the tracks begin, and the last one ends. */
function gridLines(tracks: readonly number[]): readonly number[] {
  // Widths of 30 and 50 give 0, 30 and 80: one place more than tracks, which an end track one past
  // the last needs.
  const places = [0]
  for (const track of tracks) places.push(places.at(-1)! + track)
  return places
}

/** Where two lines end in a corner, each goes on for half the width of the other, or the corner has a notch. */
function cornerReaches(lines: readonly BorderLine[]): (line: BorderLine, endsAt: number) => number {
  const ends = new Map<string, number>()
  for (const { isHorizontal, line, startTrack, endTrack, outline } of lines)
    for (const end of [startTrack, endTrack]) {
      // The end of a horizontal line is a column and its grid line a row; for a vertical one it is
      // the other way round. Both thus name a corner in the same order.
      const key = isHorizontal ? endKey(true, end, line) : endKey(false, line, end)
      ends.set(key, Math.max(ends.get(key) ?? 0, outlineWidth(outline) / 2))
    }
  // Looks for lines of the other direction that end here. At the end of one 4 wide the reach is 2;
  // where it merely passes through, nothing is added.
  return ({ isHorizontal, line }, endsAt) =>
    ends.get(isHorizontal ? endKey(false, endsAt, line) : endKey(true, line, endsAt)) ?? 0
}

const endKey = (isHorizontal: boolean, column: number, row: number): string =>
  `${isHorizontal ? "h" : "v"}${column}:${row}`
