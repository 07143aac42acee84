/*
 * Turns a computed table into the renderer's table, cell by cell, handing fills, outlines, effects
 * and texts to their own adapters. Each of these gets the same slide and diagnostics list, so the
 * whole table reports into one place.
 */
import type { ComputedOutline } from "../../computed/ComputedPaint.ts"
import type { ComputedSlide, ComputedTableElement } from "../../computed/ComputedView.ts"
import { bySide } from "../../tables/cellBorders.ts"
import type { ComputedTableCell, TableBorders } from "../../tables/ComputedTable.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import { adaptEffects } from "../paint/adaptEffects.ts"
import { adaptFill } from "../paint/adaptFill.ts"
import { adaptOutline } from "../paint/adaptOutline.ts"
import type { ImageHref } from "../paint/adaptPicture.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import type { RendererTable, RendererTableCell } from "../RendererSlide.ts"
import { adaptTextBody } from "../text/adaptTextBody.ts"
import { adaptIdentity, adaptTransform } from "./adaptFrame.ts"

export function adaptTable(
  element: ComputedTableElement,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref: ImageHref | undefined
): RendererTable {
  const { sourcePartPath: partPath, table, sourceNode } = element
  // The memory lives for one call, because the result depends on this slide, part and diagnostics
  // list. Cells with the same borders object receive the same adapted object, so changing it for
  // one cell would change the others.
  const adaptBorders = rememberAll((borders: TableBorders<ComputedOutline>) =>
    bySide((side) => adaptOutline(borders[side], slide, diagnostics, partPath) ?? undefined)
  )
  const adaptCell = (cell: ComputedTableCell): RendererTableCell =>
    withoutUndefined({
      gridSpan: cell.gridSpan,
      rowSpan: cell.rowSpan,
      hMerge: cell.hMerge,
      vMerge: cell.vMerge,
      fill: cell.fill && adaptFill(cell.fill, slide, diagnostics, partPath, imageHref),
      borders: cell.borders && adaptBorders(cell.borders),
      borderSegments:
        cell.borderSegments &&
        bySide((side) =>
          cell.borderSegments?.[side]?.flatMap((segment) => {
            const outline = adaptOutline(segment.outline, slide, diagnostics, partPath)
            // A segment whose outline adapts to nothing is dropped, and flatMap closes the gap.
            return outline ? [{ ...segment, outline }] : []
          })
        ),
      textBody:
        cell.textBody &&
        adaptTextBody(cell.textBody, (effects) =>
          adaptEffects(effects, slide, diagnostics, partPath)
        )
    })
  return withoutUndefined({
    type: "table" as const,
    transform: adaptTransform(element.transform, slide, diagnostics, partPath),
    columns: table.columns.map(({ width }) => ({ width })),
    rows: table.rows.map(({ height, cells }) => ({ height, cells: cells.map(adaptCell) })),
    rightToLeft: sourceNode.table.styleOptions?.rightToLeft,
    ...adaptIdentity(element, slide)
  })
}

/** Most cells share the borders of the table's style. */
function rememberAll<Input, Output>(compute: (input: Input) => Output): (input: Input) => Output {
  // Keys are compared by identity, so equal borders in separate objects are computed separately.
  const outputs = new Map<Input, Output>()
  return (input) => {
    // Asking `has` instead of testing the value means that an undefined output is remembered too.
    if (!outputs.has(input)) outputs.set(input, compute(input))
    return outputs.get(input)!
  }
}
