import {
  type ChildOrder,
  EditableElement,
  ensureChildInOrder,
  replaceChild,
  siblingName
} from "../../office-files/index.ts"
import { type AuthoringColor, FILL_NAMES, writeFill } from "./writeFill.ts"

/** What an editor changes of a run. What is absent stays as it is. */
export interface RunPatch {
  readonly bold?: boolean
  readonly italic?: boolean
  readonly underline?: boolean
  readonly color?: AuthoringColor
  /** In points. */
  readonly fontSize?: number
  /** A family's name, or "+mj-lt" and "+mn-lt" for those of the theme. */
  readonly typeface?: string
}

const LARGEST_FONT = 4000
const IN_RUN: ChildOrder = ["rPr", "pPr", "t"]
const IN_RUN_PROPERTIES: ChildOrder = [
  "ln",
  ...FILL_NAMES,
  "effectLst",
  "effectDag",
  "highlight",
  "uLnTx",
  "uLn",
  "uFillTx",
  "uFill",
  "latin",
  "ea",
  "cs",
  "sym",
  "hlinkClick",
  "hlinkMouseOver",
  "rtl",
  "extLst"
]
const IN_LINK: ChildOrder = ["snd", "extLst"]

/** Of an `a:r`, an `a:fld` or an `a:br`. */
export function writeRunProperties(run: EditableElement, patch: RunPatch): void {
  const properties = ensureChildInOrder(run, siblingName(run, "rPr"), IN_RUN)
  writeTextProperties(properties, patch)
}

/** Of an `a:rPr`, an `a:endParaRPr` or an `a:defRPr`. */
export function writeTextProperties(properties: EditableElement, patch: RunPatch): void {
  const { bold, italic, underline, color, fontSize, typeface } = patch
  if (bold !== undefined) properties.set("b", bold ? "1" : "0")
  if (italic !== undefined) properties.set("i", italic ? "1" : "0")
  if (underline !== undefined) properties.set("u", underline ? "sng" : "none")
  if (fontSize !== undefined) {
    if (!(fontSize >= 1 && fontSize <= LARGEST_FONT)) {
      throw new Error(`fontSize must be from 1 to ${LARGEST_FONT} points`)
    }
    properties.set("sz", `${Math.round(fontSize * 100)}`)
  }
  if (color) {
    writeFill(properties, { kind: "solid", color }, IN_RUN_PROPERTIES)
    const link = properties.child("hlinkClick")
    if (link) showOwnColor(link)
  }
  if (typeface === undefined) return
  // Each script has a font of its own: with the Latin one alone nothing would happen to Korean words.
  for (const [script, suffix] of [
    ["latin", "lt"],
    ["ea", "ea"],
    ["cs", "cs"]
  ] as const) {
    const name = typeface.replace(/^(\+m[jn])-\w+$/, `$1-${suffix}`)
    const font = EditableElement.create(siblingName(properties, script), { typeface: name })
    replaceChild(properties, script, font, IN_RUN_PROPERTIES)
  }
}

/** Otherwise a link is drawn as the theme has links, whatever colour its text has. */
function showOwnColor(link: EditableElement): void {
  const list = ensureChildInOrder(link, siblingName(link, "extLst"), IN_LINK)
  const known = list.elements.flatMap((extension) => extension.child("hlinkClr") ?? [])[0]
  if (known) {
    known.set("val", "tx")
    return
  }
  const extension = EditableElement.create(siblingName(link, "ext"), {
    uri: "{A12FA001-AC4F-418D-AE19-62706E023703}"
  })
  extension.insert(
    EditableElement.create("ahyp:hlinkClr", {
      "xmlns:ahyp": "http://schemas.microsoft.com/office/drawing/2018/hyperlinkcolor",
      val: "tx"
    })
  )
  list.insert(extension)
}
