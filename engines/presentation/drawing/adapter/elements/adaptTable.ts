/*
 * Turns a computed table into the renderer's rows, columns and cells. Warnings about text are
 * gathered from the source cells first, then each computed cell has its fill, borders and text
 * adapted. Borders are kept in a map that outlives the call, so cells, tables and slides sharing
 * one borders object share the adapted result too.
 */
import { withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputedSlide, ComputedTableElement } from "../../../reading/computed/ComputedView.ts"
import type { ComputedOutline } from "../../../reading/inherited/ComputedPaint.ts"
import { bySide } from "../../../reading/tables/cellBorders.ts"
import type { ComputedTableCell, TableBorders } from "../../../reading/tables/ComputedTable.ts"
import type { RendererTable, RendererTableCell } from "../../model/RendererSlide.ts"
import { adaptEffects } from "../paint/adaptEffects.ts"
import { adaptFill } from "../paint/adaptFill.ts"
import { adaptOutline } from "../paint/adaptOutline.ts"
import type { ImageHref } from "../paint/adaptPicture.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptTextBody } from "../text/adaptTextBody.ts"
import { warnOfUndrawnText } from "../text/warnOfUndrawnText.ts"
import { adaptIdentity, adaptTransform } from "./adaptFrame.ts"

export function adaptTable(
  element: ComputedTableElement,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref: ImageHref | undefined
): RendererTable {
  const { sourcePartPath: partPath, table, sourceNode } = element
  const adaptBorders = (borders: TableBorders<ComputedOutline>): AdaptedBorders => {
    // The sides are wrapped in an object so that a stored undefined would still count as found.
    // The lookup goes by identity: equal borders in two objects are adapted twice.
    const known = adaptedBorders.get(borders)
    if (known) return known.sides
    // A longer array afterwards shows that adaptOutline warned. This relies on everything running
    // synchronously and on warnings only being added to this same array.
    const warningCount = diagnostics.length
    const sides = bySide(
      (side) => adaptOutline(borders[side], slide, diagnostics, partPath) ?? undefined
    )
    // What warns has to warn on each slide.
    if (diagnostics.length === warningCount) adaptedBorders.set(borders, { sides })
    return sides
  }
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
            // A segment whose outline comes to nothing is dropped, while the others keep their own
            // fields and get the adapted outline. A side without segments stays undefined.
            const outline = adaptOutline(segment.outline, slide, diagnostics, partPath)
            return outline ? [{ ...segment, outline }] : []
          })
        ),
      textBody:
        cell.textBody &&
        adaptTextBody(cell.textBody, (effects) =>
          adaptEffects(effects, slide, diagnostics, partPath)
        )
    })
  // This walks the rows of the source node, not those of the computed table, and runs before any
  // cell is adapted, so these warnings precede the ones about fills and borders.
  for (const { textBody } of sourceNode.table.rows.flatMap(({ cells }) => cells))
    warnOfUndrawnText(textBody, slide, diagnostics, partPath)
  return withoutUndefined({
    type: "table" as const,
    transform: adaptTransform(element.transform, slide, diagnostics, partPath),
    columns: table.columns.map(({ width }) => ({ width })),
    rows: table.rows.map(({ height, cells }) => ({ height, cells: cells.map(adaptCell) })),
    rightToLeft: sourceNode.table.styleOptions?.rightToLeft,
    ...adaptIdentity(element, slide)
  })
}

/**
 * Taken from the renderer's cell, so the stored value always has the type that a cell expects.
 */
type AdaptedBorders = RendererTableCell["borders"]

/** Most cells of a deck share the borders of their table's style. */
const adaptedBorders = new WeakMap<
  TableBorders<ComputedOutline>,
  { readonly sides: AdaptedBorders }
>()
