/*
 * Applies a partial change to one table cell, creating its `tcPr` when there is none. Clearing
 * comes first and writing second, so a property named in both ends up with the new value. Margins
 * are attributes of `tcPr`, while borders and fill are child elements whose places follow the
 * order lists here.
 */
import {
  type ChildOrder,
  type EditableElement,
  ensureChildInOrder,
  siblingName
} from "../../../office-files/index.ts"
import type { TableSide } from "../../reading/shapes/ShapeNode.ts"
import { type AuthoringFill, FILL_NAMES, writeFill } from "../writeFill.ts"
import { type OutlinePatch, writeOutline } from "../writeOutline.ts"

/** What it lacks stays as it is. Margins are EMU. */
export interface CellPatch {
  readonly fill?: AuthoringFill
  readonly marginLeft?: number
  readonly marginRight?: number
  readonly marginTop?: number
  readonly marginBottom?: number
  readonly borders?: { readonly [side in TableSide]?: OutlinePatch }
}

const MARGINS = {
  marginLeft: "marL",
  marginRight: "marR",
  marginTop: "marT",
  marginBottom: "marB"
} as const
const BORDERS = { left: "lnL", right: "lnR", top: "lnT", bottom: "lnB" } as const
/**
 * One name for each property, be it an attribute or an element; `CellProperty` takes its keys from
 * here.
 */
const CLEARED = {
  ...MARGINS,
  borderLeft: BORDERS.left,
  borderRight: BORDERS.right,
  borderTop: BORDERS.top,
  borderBottom: BORDERS.bottom
} as const

/** What a cell can say itself, or leave to the table's style. */
export type CellProperty = "fill" | keyof typeof CLEARED

const IN_CELL: ChildOrder = ["txBody", "tcPr", "extLst"]
/**
 * The borders' order in `BORDERS` decides their order in the XML, so rearranging that object would
 * misplace them.
 */
const IN_CELL_PROPERTIES: ChildOrder = [
  ...Object.values(BORDERS),
  "lnTlToBr",
  "lnBlToTr",
  "cell3D",
  ...FILL_NAMES,
  "headers",
  "extLst"
]

/** What is both cleared and set ends up set. */
export function writeCell(
  cell: EditableElement,
  { fill, borders = {}, ...margins }: CellPatch,
  clear: readonly CellProperty[] = []
): void {
  const properties = ensureChildInOrder(cell, siblingName(cell, "tcPr"), IN_CELL)
  for (const property of clear) {
    if (property === "fill") for (const name of FILL_NAMES) properties.child(name)?.remove()
    else {
      // Both forms are tried under the same name: `marL` exists only as an attribute and `lnL`
      // only as an element.
      properties.set(CLEARED[property], undefined)
      properties.child(CLEARED[property])?.remove()
    }
  }
  for (const [margin, attribute] of Object.entries(MARGINS)) {
    const width = margins[margin as keyof typeof MARGINS]
    // Zero is a real margin: `marginLeft: 0` writes `marL="0"`, whereas undefined leaves the
    // attribute alone.
    if (width !== undefined) properties.set(attribute, `${width}`)
  }
  for (const [side, line] of Object.entries(BORDERS)) {
    const outline = borders[side as TableSide]
    const name = siblingName(properties, line)
    if (outline) writeOutline(ensureChildInOrder(properties, name, IN_CELL_PROPERTIES), outline)
  }
  if (fill) writeFill(properties, fill, IN_CELL_PROPERTIES)
}
