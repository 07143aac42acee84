/*
 * Works out how a table style makes one cell look. The parts of the style that apply to the cell's
 * place in the grid are layered in order, a later part winning over an earlier one, separately for
 * each border side, for the fill and for each text property. The winners are then computed into
 * outlines and fills, and the result is remembered per grid under a key made of the parts and
 * border names.
 */
import type { ComputedFill, ComputedOutline } from "../../computed/ComputedPaint.ts"
import type { ComputeContext } from "../../computed/ComputedView.ts"
import { computeFill } from "../../computed/paint/computeFill.ts"
import { computeOutline, resolveLineReference } from "../../computed/paint/computeOutline.ts"
import { resolveFillReference } from "../../computed/paint/resolveFillReference.ts"
import { deckTextStyles } from "../../computed/text/buildTextStyleChain.ts"
import type { PartPath } from "../../package/PackageGraph.ts"
import type { TableCell } from "../../source/ShapeNode.ts"
import type { RunProperties, TextStyle } from "../../text/TextBody.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import { bySide, TABLE_SIDES } from "../cellBorders.ts"
import type { TableBorders } from "../ComputedTable.ts"
import type { TableGrid } from "../TableGrid.ts"
import { applicableParts, tableStyleBorderName } from "./applicableParts.ts"
import type { TableStyle, TableStyleBorder, TableStyleFill, TableStyleText } from "./TableStyle.ts"

/** What a table's style gives a cell. */
export interface CellStyle {
  /** As if the neighbours had no borders of their own. */
  readonly borders?: TableBorders<ComputedOutline>
  readonly fill?: ComputedFill
  /** That of the whole table, seen where a cell lets it through. */
  readonly background?: ComputedFill
  /** What the cell's text inherits, the deck's styles included. */
  readonly textStyles: readonly TextStyle[]
}

/** Whole columns of cells look alike, so a table computes each look once. */
const rememberedStyles = new WeakMap<TableGrid, Map<string, CellStyle>>()

export function computeCellStyle(
  context: ComputeContext,
  style: TableStyle,
  grid: TableGrid,
  cell: TableCell,
  row: number,
  column: number,
  partPath: PartPath
): CellStyle {
  // The names in `borderNames` stand in the order of `TABLE_SIDES`, and the lookups below rely on
  // that shared index.
  const parts = applicableParts(grid, row, column).map(([name, region]) => ({
    name,
    borderNames: TABLE_SIDES.map((side) => tableStyleBorderName(side, region, cell, row, column))
  }))
  // Two cells with the same parts and the same border names get the same object. The key holds
  // neither the style, the context nor the part path, so one grid object has to go with one set of
  // these.
  const key = parts.map(({ name, borderNames }) => [name, ...borderNames].join()).join(" ")
  let known = rememberedStyles.get(grid)
  if (!known) rememberedStyles.set(grid, (known = new Map()))
  const remembered = known.get(key)
  if (remembered) return remembered

  // Parts that the style doesn't define drop out here, while the order of the others stays, which
  // decides who wins.
  const styleParts = parts.flatMap(({ name, borderNames }) => {
    const part = style[name]
    return part ? [{ ...part, borderNames }] : []
  })
  // A part wins a side only if it has a border under the name for that side. If the last part
  // states just a top border, the left one still comes from an earlier part.
  const border = (sideIndex: number) =>
    styleParts.findLast(({ borders, borderNames }) => borders[borderNames[sideIndex]!])
  const fill = styleParts.findLast((part) => part.fill)?.fill
  // Merged property by property: a later part that has only a colour leaves the bold of an earlier
  // one in place.
  const text = Object.assign({}, ...styleParts.map(({ text }) => text)) as TableStyleText
  const cellStyle: CellStyle = withoutUndefined({
    borders: bySide((side) => {
      const sideIndex = TABLE_SIDES.indexOf(side)
      const part = border(sideIndex)
      const found = part?.borders[part.borderNames[sideIndex]!]
      return found && computeStyleBorder(context, found, partPath)
    }),
    fill: fill && computeStyleFill(context, fill, partPath),
    background: style.background && computeStyleFill(context, style.background, partPath),
    textStyles: [...textStyleOf(text), ...deckTextStyles(context)]
  })
  known.set(key, cellStyle)
  return cellStyle
}

function computeStyleBorder(
  context: ComputeContext,
  border: TableStyleBorder,
  partPath: PartPath
): ComputedOutline | undefined {
  return "line" in border
    ? computeOutline(context, border.line, partPath)
    : resolveLineReference(context, border.reference, partPath)
}

function computeStyleFill(
  context: ComputeContext,
  fill: TableStyleFill,
  partPath: PartPath
): ComputedFill | undefined {
  return "fill" in fill
    ? computeFill(context, fill.fill, partPath)
    : resolveFillReference(context, fill.reference, partPath)
}

function textStyleOf({ bold, italic, color, font }: TableStyleText): TextStyle[] {
  // The style's own bold, italic and colour are spread after `font` and replace equal keys in it.
  // With nothing set, the list stays empty instead of holding a style that says nothing.
  const defaultRunProperties: RunProperties = withoutUndefined({ ...font, bold, italic, color })
  return Object.keys(defaultRunProperties).length > 0
    ? [{ levels: [], defaultParagraph: { defaultRunProperties } }]
    : []
}
