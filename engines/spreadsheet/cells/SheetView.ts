import type { IWorksheetData } from "@univerjs/core"
import { parseCellReference } from "../base/cellReference.ts"
import { NO, YES } from "../base/univerValues.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { XmlScan } from "../xml/XmlScan.ts"

/** How its author left a sheet. */
export interface SheetView {
  readonly showGridLines: boolean
  readonly showHeaders: boolean
  readonly rightToLeft: boolean
  /** 1 is as large as it is. */
  readonly zoom: number
  /** The first cell that is shown. */
  readonly topLeft: { readonly row: number; readonly column: number }
  /** Rows above and columns beside the part that scrolls. */
  frozen?: { readonly rows: number; readonly columns: number }
}

const ORIGIN = { row: 0, column: 0 }

export function readSheetView(scan: XmlScan): SheetView {
  const zoom = scan.wholeAttribute("zoomScale") ?? 100
  return {
    showGridLines: parseXmlBoolean(scan.attribute("showGridLines")) ?? true,
    showHeaders: parseXmlBoolean(scan.attribute("showRowColHeaders")) ?? true,
    rightToLeft: parseXmlBoolean(scan.attribute("rightToLeft")) ?? false,
    zoom: zoom >= 10 && zoom <= 400 ? zoom / 100 : 1,
    topLeft: parseCellReference(scan.attribute("topLeftCell") ?? "") ?? ORIGIN
  }
}

/** What is frozen can't be scrolled, and no screen has room for as many rows. */
const MOST_FROZEN = 1000

/** A pane that is only split scrolls on both sides, which the grid doesn't know. */
export function readFrozenPane(scan: XmlScan): SheetView["frozen"] {
  if (!scan.attribute("state")?.startsWith("frozen")) return undefined
  const count = (name: string): number => {
    const written = Math.trunc(Number(scan.attribute(name)))
    return written > 0 && written < MOST_FROZEN ? written : 0
  }
  const frozen = { rows: count("ySplit"), columns: count("xSplit") }
  return frozen.rows > 0 || frozen.columns > 0 ? frozen : undefined
}

export function applySheetView(
  data: IWorksheetData,
  { showGridLines, showHeaders, rightToLeft, zoom, topLeft, frozen }: SheetView
): void {
  data.showGridlines = showGridLines ? YES : NO
  data.rightToLeft = rightToLeft ? YES : NO
  data.zoomRatio = zoom
  if (!showHeaders) {
    data.rowHeader.hidden = YES
    data.columnHeader.hidden = YES
  }
  if (!frozen) return
  data.freeze = {
    xSplit: frozen.columns,
    ySplit: frozen.rows,
    startRow: frozen.rows > 0 ? topLeft.row + frozen.rows : 0,
    startColumn: frozen.columns > 0 ? topLeft.column + frozen.columns : 0
  }
}
