/*
 * Turns a table's source data into cells with their final borders, fill and text. `computeTable`
 * first trims the spans, then builds one grid and looks up one style, which all cells share. Each
 * cell then takes what the style's parts say for its place and lays its own formatting over it.
 * Borders need the grid as well: a style's border gives way wherever the cell across the edge
 * states one itself, so a side may end up split into segments.
 */
import { type PartPath, withoutUndefined } from "../../../office-files/index.ts"
import type { ComputeContext } from "../inherited/ComputeContext.ts"
import type { ComputedOutline } from "../inherited/ComputedPaint.ts"
import type { ComputedTextBody } from "../inherited/ComputedText.ts"
import { computeFill } from "../inherited/paint/computeFill.ts"
import { deckTextStyles } from "../inherited/text/buildTextStyleChain.ts"
import { computeTextBody } from "../inherited/text/computeTextBody.ts"
import type { TableCell, TableData, TableRow, TableSide } from "../shapes/ShapeNode.ts"
import {
  bySide,
  computeCellBorders,
  mergeTableCellBorders,
  styleBorderSegments
} from "./cellBorders.ts"
import type {
  ComputedTable,
  ComputedTableCell,
  ComputedTableRow,
  TableBorders,
  TableBorderSegment,
  TableBorderSegments
} from "./ComputedTable.ts"
import { computeCellStyle } from "./styles/computeCellStyle.ts"
import { layOverBackground } from "./styles/layOverBackground.ts"
import { resolveTableStyle } from "./styles/resolveTableStyle.ts"
import type { TableStyle } from "./styles/TableStyle.ts"
import {
  openTableCellEdgeTracks,
  tableCellAnchors,
  type TableGrid,
  withTrueSpans
} from "./TableGrid.ts"

export function computeTable(
  context: ComputeContext,
  { tableStyleId, styleOptions = {}, columns, rows: sourceRows }: TableData,
  partPath: PartPath
): ComputedTable {
  // Comes before the grid, whose edges are measured by these spans. A `gridSpan` of 1000 with a
  // single `hMerge` cell after it becomes 2. The trimmed cells are also what the result holds as
  // `source`.
  const rows = withTrueSpans(sourceRows)
  const grid: TableGrid = {
    rowCount: rows.length,
    columnCount: columns.length,
    options: styleOptions,
    rows,
    anchors: hasOwnBorders(rows) ? tableCellAnchors(rows, columns.length) : NO_ANCHORS
  }
  // Without a style, a cell's borders and fill are just those it states itself.
  const style = resolveTableStyle(context.source, tableStyleId)
  return {
    columns: columns.map((column) => ({ ...column })),
    rows: rows.map((row, rowIndex) =>
      computeTableRow(context, row, partPath, style, grid, rowIndex)
    )
  }
}

/** Only for cells' own borders does anyone ask for the neighbours. */
const NO_ANCHORS: TableGrid["anchors"] = new Map()

/**
 * Covered cells count too, and so does an empty `borders` object; either one merely causes the
 * anchors to be built.
 */
function hasOwnBorders(rows: readonly TableRow[]): boolean {
  return rows.some(({ cells }) => cells.some(({ borders }) => borders))
}

/**
 * `row` has to be the grid's row at `rowIndex`, with its spans trimmed. A cell's index serves as
 * its grid column, which works because covered cells keep their place in the list.
 */
export function computeTableRow(
  context: ComputeContext,
  row: TableRow,
  partPath: PartPath,
  style: TableStyle | undefined,
  grid: TableGrid,
  rowIndex: number
): ComputedTableRow {
  return {
    source: row,
    height: row.height,
    cells: row.cells.map((cell, column) =>
      computeTableCell(context, cell, partPath, style, grid, rowIndex, column)
    )
  }
}

function computeTableCell(
  context: ComputeContext,
  cell: TableCell,
  partPath: PartPath,
  style: TableStyle | undefined,
  grid: TableGrid,
  row: number,
  column: number
): ComputedTableCell {
  const { gridSpan, rowSpan, hMerge, vMerge, textBody } = cell
  const styled = style && computeCellStyle(context, style, grid, cell, row, column)
  // Replaces the style's fill outright, whereas the cell's own borders are merged with the
  // style's.
  const ownFill = cell.fill && computeFill(context, cell.fill, partPath)
  const ownBorders = computeCellBorders(context, cell.borders, partPath)
  const free = placeStyleBorders(styled?.borders, cell, grid, row, column)
  return withoutUndefined({
    source: cell,
    gridSpan,
    rowSpan,
    hMerge,
    vMerge,
    borders: mergeTableCellBorders(free.borders, ownBorders),
    borderSegments: styleBorderSegments(free.segments, cell.borders),
    fill: layOverBackground(ownFill ?? styled?.fill, styled?.background),
    textBody:
      textBody &&
      withMargins(
        computeTextBody(
          context,
          textBody,
          [],
          undefined,
          styled?.textStyle && [styled.textStyle, ...deckTextStyles(context)]
        ),
        cell
      )
  })
}

/** A cell says itself how far its text stays away from its sides. */
function withMargins(
  text: ComputedTextBody,
  { marginLeft, marginRight, marginTop, marginBottom }: TableCell
): ComputedTextBody {
  // Undefined only when all four are; a margin of 0 counts as stated.
  if ((marginLeft ?? marginRight ?? marginTop ?? marginBottom) === undefined) return text
  // A margin spread as undefined would wipe out the one that the text's properties already have.
  const margins = withoutUndefined({ marginLeft, marginRight, marginTop, marginBottom })
  return { ...text, properties: { ...text.properties, ...margins } }
}

/**
 * A side is in both when neighbours block part of it and the cell states a border there;
 * `styleBorderSegments` then drops the pieces.
 */
interface FreeBorders {
  readonly borders?: TableBorders<ComputedOutline> | undefined
  readonly segments?: TableBorderSegments<ComputedOutline> | undefined
}

/** The style's borders where no neighbour states one: on whole sides, or on pieces of them. */
function placeStyleBorders(
  borders: TableBorders<ComputedOutline> | undefined,
  cell: TableCell,
  grid: TableGrid,
  row: number,
  column: number
): FreeBorders {
  // Nothing is in the way.
  if (!borders || grid.anchors.size === 0) return { borders }
  // One flag for each track of a side, true where the style may draw. Sides without a style border
  // get no entry.
  const tracks = bySide((side) =>
    borders[side] ? openTableCellEdgeTracks(grid, cell, row, column, side) : undefined
  )
  // False also for a side without tracks, but there the style has no border to place either.
  const isWhole = (side: TableSide) => tracks?.[side]?.every(Boolean) ?? false
  return {
    // Where the cell states a border itself, that one takes what it lacks from the style's.
    borders: bySide((side) => (isWhole(side) || cell.borders?.[side] ? borders[side] : undefined)),
    segments: bySide((side) =>
      isWhole(side) ? undefined : openSegments(tracks?.[side] ?? [], borders[side])
    )
  }
}

/**
 * Joins adjacent free tracks: true, true, false, true gives the segments 0 to 2 and 3 to 4, the
 * ends being exclusive.
 */
function openSegments(
  tracks: readonly boolean[],
  outline: ComputedOutline | undefined
): TableBorderSegment<ComputedOutline>[] | undefined {
  const segments: TableBorderSegment<ComputedOutline>[] = []
  for (let track = 0; track < tracks.length; track++) {
    if (!tracks[track] || !outline) continue
    const startTrack = track
    // Past the last track the lookup gives undefined, which ends the run.
    while (tracks[track + 1]) track++
    segments.push({ startTrack, endTrack: track + 1, outline })
  }
  // Undefined rather than an empty list, so that `bySide` leaves the side out.
  return segments.length > 0 ? segments : undefined
}
