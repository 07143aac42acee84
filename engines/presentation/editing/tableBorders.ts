import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { TableCell, TableSide } from "../reading/shapes/ShapeNode.ts"
import { withTrueSpans } from "../reading/tables/TableGrid.ts"
import type { OutlinePatch } from "../writing/writeOutline.ts"
import { findShapeNodeBySourceHandle } from "./model/findShape.ts"
import { type ChangedCell, updateTableCellProperties } from "./tableOperations.ts"

/** Which lines of a region, as its border menu has them. "horizontal" and "vertical" leave out the outer ones. */
export type TableLines = keyof typeof LINES

const LINES = {
  all: { column: ["first", "inner", "last"], row: ["first", "inner", "last"] },
  inner: { column: ["inner"], row: ["inner"] },
  outer: { column: ["first", "last"], row: ["first", "last"] },
  horizontal: { column: [], row: ["inner"] },
  vertical: { column: ["inner"], row: [] },
  top: { column: [], row: ["first"] },
  bottom: { column: [], row: ["last"] },
  left: { column: ["first"], row: [] },
  right: { column: ["last"], row: [] }
} as const satisfies Readonly<
  Record<string, Readonly<Record<"column" | "row", readonly LinePart[]>>>
>

type LinePart = "first" | "inner" | "last"

/** `to` is the first track behind it. One without a track is the line at that place. */
interface TrackRange {
  readonly from: number
  readonly to: number
}

export interface TableRegion {
  readonly column: TrackRange
  readonly row: TrackRange
}

/** Neighbours share a line and both may say how it looks, so both say the same. */
export function setTableBorders(
  source: PptxSourceModel,
  handle: SourceHandle,
  region: TableRegion,
  lines: TableLines,
  outline: OutlinePatch
): PptxSourceModel {
  const shape = findShapeNodeBySourceHandle(source, handle)
  if (shape?.kind !== "table") throw new Error(`shape '${handle.nodeId}' is no table`)
  const cells = withTrueSpans(shape.table.rows).flatMap((row, rowIndex) =>
    row.cells.flatMap((cell, cellIndex): ChangedCell[] => {
      const sides = sidesAlong(region, lines, cell, rowIndex, cellIndex)
      const borders = Object.fromEntries(sides.map((side) => [side, outline]))
      return sides.length === 0 ? [] : [{ rowIndex, cellIndex, set: { borders } }]
    })
  )
  return updateTableCellProperties(source, handle, cells)
}

/** The sides of a cell that lie on wanted lines with all their length: a side has one look. */
function sidesAlong(
  { column, row }: TableRegion,
  lines: TableLines,
  { gridSpan = 1, rowSpan = 1, hMerge, vMerge }: TableCell,
  top: number,
  left: number
): readonly TableSide[] {
  if (hMerge || vMerge) return []
  const [right, bottom] = [left + gridSpan, top + rowSpan]
  const isBeside = top >= row.from && bottom <= row.to
  const isAbove = left >= column.from && right <= column.to
  const sides = {
    left: isBeside && isWanted(left, column, LINES[lines].column),
    right: isBeside && isWanted(right, column, LINES[lines].column),
    top: isAbove && isWanted(top, row, LINES[lines].row),
    bottom: isAbove && isWanted(bottom, row, LINES[lines].row)
  }
  return SIDES.filter((side) => sides[side])
}

const SIDES = ["left", "right", "top", "bottom"] as const

const isWanted = (line: number, { from, to }: TrackRange, wanted: readonly LinePart[]): boolean =>
  (line === from && wanted.includes("first")) ||
  (line === to && wanted.includes("last")) ||
  (line > from && line < to && wanted.includes("inner"))
