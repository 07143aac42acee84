import {
  type ChildInOrder,
  emuAttr,
  getChild,
  getChildText,
  type XmlNode
} from "../../office-files/index.ts"
import { emuToPixels } from "../base/emuToPixels.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { isZeroBasedWorksheetColumn, isZeroBasedWorksheetRow } from "../base/worksheetPositions.ts"
import { DEFAULT_ROW_HEIGHT, defaultColumnWidth } from "../snapshot/sheetSizes.ts"
import type { SpreadsheetDrawingAnchor } from "./SpreadsheetDrawings.ts"

/** Nothing for a drawing that lies outside every sheet, or at no place at all. */
export function readDrawingAnchor({ node }: ChildInOrder): SpreadsheetDrawingAnchor | undefined {
  const from = readMarker(getChild(node, "from"))
  const to = readMarker(getChild(node, "to"))
  if (from && to) {
    const { row, column, offset } = from
    return {
      startRow: row,
      startColumn: column,
      startOffset: offset,
      // What ends at the very start of a cell covers the one before.
      endRow: Math.max(row, to.offset.y > 0 ? to.row : to.row - 1),
      endColumn: Math.max(column, to.offset.x > 0 ? to.column : to.column - 1),
      endOffset: to.offset
    }
  }
  const extent = getChild(node, "ext")
  const width = emuToPixels(emuAttr(extent, "cx") ?? 0)
  const height = emuToPixels(emuAttr(extent, "cy") ?? 0)
  const position = getChild(node, "pos")
  const startOffset = from?.offset ?? {
    x: emuToPixels(emuAttr(position, "x") ?? 0),
    y: emuToPixels(emuAttr(position, "y") ?? 0)
  }
  if ((!from && !position) || width <= 0 || height <= 0) return undefined
  const startRow = from?.row ?? 0
  const startColumn = from?.column ?? 0
  return {
    startRow,
    startColumn,
    startOffset,
    size: { width, height },
    // The file doesn't say where it ends. In cells of the usual size it is here.
    endRow: lastOf(startRow, startOffset.y + height, DEFAULT_ROW_HEIGHT, EXCEL_LIMITS.rows),
    endColumn: lastOf(
      startColumn,
      startOffset.x + width,
      defaultColumnWidth(),
      EXCEL_LIMITS.columns
    )
  }
}

const lastOf = (start: number, length: number, cellLength: number, count: number): number =>
  Math.min(count - 1, start + Math.max(0, Math.ceil(length / cellLength) - 1))

function readMarker(marker: XmlNode | undefined) {
  const row = Number(getChildText(marker, "row")?.trim() || NaN)
  const column = Number(getChildText(marker, "col")?.trim() || NaN)
  if (!isZeroBasedWorksheetRow(row) || !isZeroBasedWorksheetColumn(column)) return undefined
  return {
    row,
    column,
    offset: { x: readOffset(marker, "colOff"), y: readOffset(marker, "rowOff") }
  }
}

/** A length without an element of its own attributes: the element's text is the number. */
const readOffset = (marker: XmlNode | undefined, name: string): number => {
  const emu = Number(getChildText(marker, name))
  return Number.isFinite(emu) ? Math.max(0, emuToPixels(emu)) : 0
}
