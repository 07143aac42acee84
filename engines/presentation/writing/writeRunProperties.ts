import {
  type ChildOrder,
  EditableElement,
  ensureChildInOrder,
  replaceChild,
  siblingName
} from "../../office-files/index.ts"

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

/** One of its own, or one that follows the theme. 1 is opaque. */
export type AuthoringColor =
  | { readonly kind: "srgb"; readonly hex: string; readonly alpha?: number }
  | { readonly kind: "scheme"; readonly scheme: string; readonly alpha?: number }

const IN_RUN: ChildOrder = ["rPr", "pPr", "t"]
const FILLS = ["noFill", "solidFill", "gradFill", "blipFill", "pattFill", "grpFill"] as const
const IN_RUN_PROPERTIES: ChildOrder = [
  "ln",
  ...FILLS,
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
  if (fontSize !== undefined) properties.set("sz", `${Math.round(fontSize * 100)}`)
  if (color) {
    for (const fill of FILLS) properties.child(fill)?.remove()
    const fill = EditableElement.create(siblingName(properties, "solidFill"))
    fill.insert(colorElement(fill, color))
    replaceChild(properties, "solidFill", fill, IN_RUN_PROPERTIES)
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

export function colorElement(fill: EditableElement, color: AuthoringColor): EditableElement {
  const [name, value] =
    color.kind === "srgb" ? ["srgbClr", color.hex.toUpperCase()] : ["schemeClr", color.scheme]
  const element = EditableElement.create(siblingName(fill, name), { val: value })
  if (color.alpha !== undefined && color.alpha < 1) {
    const alpha = `${Math.round(color.alpha * 100_000)}`
    element.insert(EditableElement.create(siblingName(fill, "alpha"), { val: alpha }))
  }
  return element
}
