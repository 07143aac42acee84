/*
 * Writes a table of empty cells into a part, with equal columns and equal rows. The frame gives
 * the width, but the height only as far as the rows aren't too low for text. The cells carry no
 * look of their own: the table names a style by its id, and ensureTableStyles prepares the package
 * for it before the drawing goes in.
 */
import {
  changePartXml,
  decodeXml,
  isStrictPackage,
  type PartPath
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { tableStylesPart } from "../reading/tables/styles/resolveTableStyle.ts"
import { insertDrawing } from "../writing/insertDrawing.ts"
import { scaleToTotal, sum } from "../writing/tables/tableGrid.ts"
import { nextDrawingShapeId, withPackage } from "./changeDeck.ts"
import { ensureTableStyles } from "./clipboard/tableStyles.ts"
import type { NewShapeFrame } from "./newShapes.ts"

export interface NewTable extends NewShapeFrame {
  /**
   * Both counts must be whole and above zero, or the table would have no cells.
   */
  readonly rowCount: number
  readonly columnCount: number
}

/** In EMU, the least that a line of usual text needs. */
const LOWEST_ROW = 370_840

/** Has the style that the deck gives new tables. */
export function addTable(
  source: PptxSourceModel,
  partPath: PartPath,
  { offsetX, offsetY, width, height, rowCount, columnCount }: NewTable
): PptxSourceModel {
  const id = nextDrawingShapeId(source.packageGraph, partPath)
  // Three rows in a height of 600,000 would be too low, so the table gets 3 × 370,840 = 1,112,520.
  // The frame written below takes its height from these rows and not from the request, so that the
  // two agree.
  const rowHeights = equalTracks(rowCount, Math.max(height, rowCount * LOWEST_ROW))
  const columns = equalTracks(columnCount, width).map((size) => `<a:gridCol w="${size}"/>`)
  const cell = "<a:tc><a:txBody><a:bodyPr/><a:lstStyle/><a:p/></a:txBody><a:tcPr/></a:tc>"
  const rows = rowHeights.map((size) => `<a:tr h="${size}">${cell.repeat(columnCount)}</a:tr>`)
  // The uri tells a reader what the graphic holds, and strict packages have a different one for
  // tables.
  const uri = isStrictPackage(source.packageGraph) ? STRICT_TABLE : TABLE
  const xml = [
    `<p:graphicFrame><p:nvGraphicFramePr><p:cNvPr id="${id}" name="Table ${Number(id) - 1}"/>`,
    `<p:cNvGraphicFramePr><a:graphicFrameLocks noGrp="1"/></p:cNvGraphicFramePr><p:nvPr/></p:nvGraphicFramePr>`,
    `<p:xfrm><a:off x="${offsetX}" y="${offsetY}"/><a:ext cx="${width}" cy="${sum(rowHeights)}"/></p:xfrm>`,
    `<a:graphic><a:graphicData uri="${uri}"><a:tbl><a:tblPr firstRow="1" bandRow="1">`,
    `<a:tableStyleId>${usualStyleId(source)}</a:tableStyleId></a:tblPr>`,
    `<a:tblGrid>${columns.join("")}</a:tblGrid>${rows.join("")}</a:tbl>`,
    "</a:graphicData></a:graphic></p:graphicFrame>"
  ]
  const graph = ensureTableStyles(source, source.packageGraph)
  // Builds on the graph that ensureTableStyles returned; starting from the source's own would lose
  // what it added.
  return withPackage(
    source,
    changePartXml(graph, partPath, (root) => {
      insertDrawing(root, xml.join(""))
    })
  )
}

/**
 * Equal weights of 1, scaled until they fill the total.
 */
const equalTracks = (count: number, total: number): readonly number[] =>
  scaleToTotal(
    Array.from({ length: count }, () => 1),
    total
  )

const TABLE = "http://schemas.openxmlformats.org/drawingml/2006/table"
const STRICT_TABLE = "http://purl.oclc.org/ooxml/drawingml/table"

/**
 * Stands in when the deck has no table styles part, or one that names no default.
 */
const MEDIUM_STYLE = "{5C22544A-7EE6-4342-B048-85BDC9FD1C3A}"

/** Which style the deck gives new tables. */
function usualStyleId(source: PptxSourceModel): string {
  const { bytes } = tableStylesPart(source)
  // Takes the id in braces from the first def attribute, in either kind of quotes and in upper or
  // lower case.
  const named = bytes && /\sdef\s*=\s*["'](\{[\da-f-]+\})["']/i.exec(decodeXml(bytes))
  return named?.[1] ?? MEDIUM_STYLE
}
