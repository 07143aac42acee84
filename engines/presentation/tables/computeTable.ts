/*
 * Resolves the fills and texts of a table's cells against the context and copies its columns, row
 * heights, spans and merge flags as they are. Rows and cells keep their order and number, merged
 * cells included, and each holds the source object it came from, so a computed cell can be traced
 * back by reference or by index.
 */
import type { ComputeContext } from "../computed/ComputedView.ts"
import { computeFill } from "../computed/paint/computeFill.ts"
import { computeTextBody } from "../computed/text/computeTextBody.ts"
import type { PartPath } from "../package/PackageGraph.ts"
import type { TableData } from "../source/ShapeNode.ts"
import { withoutUndefined } from "../withoutUndefined.ts"
import type { ComputedTable } from "./ComputedTable.ts"

export function computeTable(
  context: ComputeContext,
  table: TableData,
  partPath: PartPath
): ComputedTable {
  return {
    columns: table.columns.map((column) => ({ ...column })),
    rows: table.rows.map((row) => ({
      source: row,
      height: row.height,
      cells: row.cells.map((cell) =>
        withoutUndefined({
          source: cell,
          gridSpan: cell.gridSpan,
          rowSpan: cell.rowSpan,
          hMerge: cell.hMerge,
          vMerge: cell.vMerge,
          fill: cell.fill && computeFill(context, cell.fill, partPath),
          textBody: cell.textBody && computeTextBody(context, cell.textBody)
        })
      )
    }))
  }
}
