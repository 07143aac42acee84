import {
  type ChildOrder,
  EditableElement,
  insertChildByOrder,
  replaceChild,
  siblingName
} from "../../office-files/index.ts"
import { type AuthoringFill, FILL_NAMES, writeFill } from "./writeFill.ts"

/** What it lacks stays as it is. */
export interface OutlinePatch {
  /** In EMU. */
  readonly width?: number
  readonly fill?: AuthoringFill
  /** The name of a preset dash, such as "sysDash". */
  readonly dashStyle?: string
  /** Which ends have an arrowhead. */
  readonly arrows?: { readonly start?: boolean; readonly end?: boolean }
}

const DASHES = ["prstDash", "custDash"] as const
const IN_OUTLINE: ChildOrder = [
  ...FILL_NAMES,
  ...DASHES,
  "round",
  "bevel",
  "miter",
  "headEnd",
  "tailEnd",
  "extLst"
]

/** Into the `a:ln` of a shape, or the line that a cell has on one side. */
export function writeOutline(
  line: EditableElement,
  { width, fill, dashStyle, arrows = {} }: OutlinePatch
): void {
  if (width !== undefined) line.set("w", `${width}`)
  if (fill) writeFill(line, fill, IN_OUTLINE)
  for (const [end, local] of [
    ["start", "headEnd"],
    ["end", "tailEnd"]
  ] as const) {
    if (arrows[end] === undefined) continue
    // Said in so many words, for the theme may have one.
    const head = { type: arrows[end] ? "triangle" : "none" }
    replaceChild(line, local, EditableElement.create(siblingName(line, local), head), IN_OUTLINE)
  }
  if (dashStyle === undefined) return
  for (const dash of DASHES) line.child(dash)?.remove()
  const dash = EditableElement.create(siblingName(line, "prstDash"), { val: dashStyle })
  insertChildByOrder(line, dash, IN_OUTLINE)
}
