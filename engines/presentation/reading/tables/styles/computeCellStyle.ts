/*
 * Works out what a table style gives one cell: borders, fill, background and text. The parts of
 * the style that apply to the cell's place are laid over each other, and a later part wins over an
 * earlier one. The result is remembered under a number made of the table's options and the cell's
 * place, so cells with the same number share one object. Whatever else combineParts came to depend
 * on would have to enter that key, or the first cell's look would be handed to cells that differ.
 */
import { createChainMemo, withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputeContext } from "../../inherited/ComputeContext.ts"
import type { ComputedFill, ComputedOutline } from "../../inherited/ComputedPaint.ts"
import { computeFill } from "../../inherited/paint/computeFill.ts"
import { computeOutline, resolveLineReference } from "../../inherited/paint/computeOutline.ts"
import { resolveFillReference } from "../../inherited/paint/resolveFillReference.ts"
import type { TableCell, TableStyleOptions } from "../../shapes/ShapeNode.ts"
import type { RunProperties, TextStyle } from "../../text/TextBody.ts"
import { bySide } from "../cellBorders.ts"
import type { TableBorders } from "../ComputedTable.ts"
import type { TableGrid } from "../TableGrid.ts"
import { applicableParts, tableStyleBorderName } from "./applicableParts.ts"
import { DEFAULT_TABLE_STYLES_PART } from "./builtInTableStyle.ts"
import type { TableStyle, TableStyleBorder, TableStyleFill, TableStyleText } from "./TableStyle.ts"

/** What a table's style gives a cell. */
export interface CellStyle {
  /** As if the neighbours had no borders of their own. */
  readonly borders?: TableBorders<ComputedOutline>
  readonly fill?: ComputedFill
  /** That of the whole table, seen where a cell lets it through. */
  readonly background?: ComputedFill
  readonly textStyle?: TextStyle
}

/** Whole columns of cells look alike, in all tables of a style. */
const rememberedStyles = createChainMemo(() => new Map<number, CellStyle>())
/**
 * One shared object, so that contexts without a theme have the same key on each call.
 */
const NO_THEME = {}

export function computeCellStyle(
  context: ComputeContext,
  style: TableStyle,
  grid: TableGrid,
  cell: TableCell,
  row: number,
  column: number
): CellStyle {
  const { source, colorMap, theme = NO_THEME } = context
  const styles = rememberedStyles([style, colorMap, theme, source.packageGraph.media])
  // Three numbers packed into one. With a first row and banded rows (17), the second cell of the
  // top row in a grid of 4 rows and 3 columns has row class 2 and column class 1: (17 * 16 + 2) *
  // 16 + 1 = 4385.
  const look =
    (optionsClass(grid.options) * PLACE_CLASSES + placeClass(row, cell.rowSpan, grid.rowCount)) *
      PLACE_CLASSES +
    placeClass(column, cell.gridSpan, grid.columnCount)
  let cellStyle = styles.get(look)
  if (!cellStyle) {
    cellStyle = combineParts(context, style, grid, cell, row, column)
    styles.set(look, cellStyle)
  }
  return cellStyle
}

/**
 * One bit for each option, hence 0 to 63. It is the leading part of the key and needs no upper
 * bound there.
 */
function optionsClass(options: TableStyleOptions): number {
  return (
    (options.firstRow ? 1 : 0) +
    (options.lastRow ? 2 : 0) +
    (options.firstColumn ? 4 : 0) +
    (options.lastColumn ? 8 : 0) +
    (options.bandedRows ? 16 : 0) +
    (options.bandedColumns ? 32 : 0)
  )
}

/**
 * One more than the four bits of placeClass can hold; a fifth bit there needs 32 here, or keys
 * collide.
 */
const PLACE_CLASSES = 16

/** Cells look alike when they lie alike in bands and towards the table's edges. */
function placeClass(index: number, span: number | undefined, count: number): number {
  // The last two bits differ for merged cells: at index 1 of 3 with a span of 2 the cell reaches
  // the edge without starting in the last place, which gives 1 + 8 = 9. A lone row gives 2 + 4 + 8
  // = 14.
  return (
    (index % 2) +
    (index === 0 ? 2 : 0) +
    (index === count - 1 ? 4 : 0) +
    (index + (span ?? 1) >= count ? 8 : 0)
  )
}

function combineParts(
  context: ComputeContext,
  style: TableStyle,
  grid: TableGrid,
  cell: TableCell,
  row: number,
  column: number
): CellStyle {
  // Parts that the style doesn't define drop out here; the order of the others decides who wins
  // below.
  const parts = applicableParts(grid, row, column).flatMap(([name, region]) => {
    const part = style[name]
    return part ? [{ ...part, region }] : []
  })
  // A fill is taken whole from the last part that has one.
  const fill = parts.findLast((part) => part.fill)?.fill
  // Text merges field by field, so a header that only sets bold keeps the colour of the whole
  // table. This relies on parseTableStyleText leaving out undefined fields, which would overwrite
  // earlier values.
  const text = Object.assign({}, ...parts.map(({ text }) => text)) as TableStyleText
  return withoutUndefined({
    borders: bySide((side) => {
      // Each part is asked under its own border name, since a side may lie at the edge of one
      // region and inside another.
      const border = parts
        .map(
          ({ borders, region }) => borders[tableStyleBorderName(side, region, cell, row, column)]
        )
        .findLast((border) => border !== undefined)
      return border && computeStyleBorder(context, border)
    }),
    fill: fill && computeStyleFill(context, fill),
    background: style.background && computeStyleFill(context, style.background),
    textStyle: textStyleOf(text)
  })
}

function computeStyleBorder(
  context: ComputeContext,
  border: TableStyleBorder
): ComputedOutline | undefined {
  return "line" in border
    ? computeOutline(context, border.line, DEFAULT_TABLE_STYLES_PART)
    : resolveLineReference(context, border.reference)
}

function computeStyleFill(context: ComputeContext, fill: TableStyleFill): ComputedFill | undefined {
  return "fill" in fill
    ? computeFill(context, fill.fill, DEFAULT_TABLE_STYLES_PART)
    : resolveFillReference(context, fill.reference)
}

/**
 * Without a single property there is no text style at all, rather than an empty one.
 */
function textStyleOf({ bold, italic, color, font }: TableStyleText): TextStyle | undefined {
  const defaultRunProperties: RunProperties = withoutUndefined({ ...font, bold, italic, color })
  return Object.keys(defaultRunProperties).length > 0
    ? { levels: [], defaultParagraph: { defaultRunProperties } }
    : undefined
}
