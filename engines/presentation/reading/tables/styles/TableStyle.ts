import type { SourceColor } from "../../../../office-files/index.ts"
import type { SourceFill } from "../../paint/SourceFill.ts"
import type { SourceLine } from "../../paint/SourceLine.ts"
import type { StyleReference } from "../../shapes/ShapeNode.ts"

/** The later ones win where several hold for a cell. */
export const TABLE_STYLE_PARTS = [
  "wholeTbl",
  "band1V",
  "band2V",
  "band1H",
  "band2H",
  "lastCol",
  "firstCol",
  "lastRow",
  "firstRow",
  "seCell",
  "swCell",
  "neCell",
  "nwCell"
] as const
export type TableStylePartName = (typeof TABLE_STYLE_PARTS)[number]

export type TableStyle = { readonly [name in TableStylePartName]?: TableStylePart } & {
  /** Behind all cells. */
  readonly background?: TableStyleFill
}

export interface TableStylePart {
  readonly borders: { readonly [name in TableStyleBorderName]?: TableStyleBorder }
  readonly fill?: TableStyleFill
  readonly text: TableStyleText
}

/** The edges of the part's region, then the lines between its rows and between its columns. */
export const TABLE_STYLE_BORDER_NAMES = [
  "left",
  "right",
  "top",
  "bottom",
  "insideH",
  "insideV"
] as const
export type TableStyleBorderName = (typeof TABLE_STYLE_BORDER_NAMES)[number]

/** The line or fill itself, or one of the theme's. */
export type TableStyleBorder =
  | { readonly line: SourceLine }
  | { readonly reference: StyleReference }
export type TableStyleFill = { readonly fill: SourceFill } | { readonly reference: StyleReference }

export interface TableStyleText {
  readonly bold?: boolean
  readonly italic?: boolean
  readonly color?: SourceColor
  readonly font?: TableStyleFont
}

export interface TableStyleFont {
  readonly typeface?: string
  readonly typefaceEa?: string
  readonly typefaceCs?: string
}
