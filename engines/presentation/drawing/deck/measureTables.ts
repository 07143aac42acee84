/*
 * Finds the tables of a view's first slide and measures them as they are drawn. Each chosen table
 * is adapted on its own, then its column widths give the row heights, and both give the cells and
 * border lines. The results are keyed by source node, so that a caller can get from a table in the
 * file to its drawn sizes. One font setup and one context serve the whole call.
 */
import type { ComputedElement, ComputedView } from "../../reading/computed/ComputedView.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { ShapeNode } from "../../reading/shapes/ShapeNode.ts"
import { adaptSlide } from "../adapter/adaptSlide.ts"
import type { FontOptions } from "../fonts/createPresentationRenderOptions.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import { emuToPixels } from "../markup/emuToPixels.ts"
import type { RendererTable } from "../model/RendererSlide.ts"
import { type BorderLine, collectBorderLines } from "../svg/tables/collectBorderLines.ts"
import { type LaidOutCell, layoutTableCells } from "../svg/tables/layoutTableCells.ts"
import { measureTableRows } from "../svg/tables/measureTableRows.ts"
import { createLayoutContext } from "./createLayoutContext.ts"
import { createOpentypeSetup } from "./createOpentypeSetup.ts"

/** A table as people see it, in pixels. */
export interface DrawnTable {
  /** In the order of the file, which begins on the right in some tables. */
  readonly columnWidths: readonly number[]
  /**
   * At least partly set by the texts, and the heights with which cells and lines are laid out.
   */
  readonly rowHeights: readonly number[]
  /** What the texts of each row need. */
  readonly minRowHeights: readonly number[]
  readonly cells: readonly LaidOutCell[]
  readonly lines: readonly BorderLine[]
}

type ComputedTable = Extract<ComputedElement, { readonly kind: "table" }>

/** Those that stand on the first slide of the view itself. */
export function tablesOf({ slides: [slide] }: ComputedView): readonly ComputedTable[] {
  // Goes into groups at any depth and keeps the order of the elements. Tables from another layer,
  // such as a layout or master, are left out.
  const collect = (elements: readonly ComputedElement[]): readonly ComputedTable[] =>
    elements.flatMap((element) => {
      if (element.kind === "group") return collect(element.children)
      return element.kind === "table" && element.sourceLayer === "slide" ? [element] : []
    })
  return collect(slide?.elements ?? [])
}

/** Measures some of them. One without a place is not drawn. */
export async function measureTables(
  source: PptxSourceModel,
  view: ComputedView,
  tables: readonly ComputedTable[],
  options: FontOptions
): Promise<ReadonlyMap<ShapeNode, DrawnTable>> {
  const [slide] = view.slides
  const setup = await createOpentypeSetup(options)
  const context = createLayoutContext(source, view, options, setup)
  // One entry for each table, undefined where nothing came of it, so that places here still match
  // those in tables.
  const adapted = tables.map((element) =>
    slide ? adaptSlide({ ...slide, elements: [element] }, []).elements[0] : undefined
  )
  return new Map(
    adapted.flatMap((table, place) =>
      table?.type === "table" ? [[tables[place]!.sourceNode, measureTable(table, context)]] : []
    )
  )
}

/**
 * The order matters: texts wrap within the column widths, so row heights need these first, and
 * cells need both. Border lines are then collected from the finished cells.
 */
function measureTable(table: RendererTable, context: RendererContext): DrawnTable {
  const columnWidths = table.columns.map(({ width }) => emuToPixels(width))
  const { heights, needed } = measureTableRows(table, columnWidths, context)
  const cells = layoutTableCells(table, columnWidths, heights)
  // Counted from the measured heights and widths, so the grid agrees with the cells laid out from
  // them.
  const grid = { rowCount: heights.length, columnCount: columnWidths.length }
  return {
    columnWidths,
    rowHeights: heights,
    minRowHeights: needed,
    cells,
    lines: collectBorderLines(cells, grid, table.rightToLeft ?? false)
  }
}
