import {
  type ChildOrder,
  EditableElement,
  insertChildByOrder,
  siblingName
} from "../../office-files/index.ts"

/** One of its own, or one that follows the theme. 1 is opaque. */
export type AuthoringColor =
  | { readonly kind: "srgb"; readonly hex: string; readonly alpha?: number | undefined }
  | { readonly kind: "scheme"; readonly scheme: string; readonly alpha?: number | undefined }

export type AuthoringFill =
  | { readonly kind: "none" }
  | { readonly kind: "solid"; readonly color: AuthoringColor }

/** All that can fill a shape, a line, a cell or a text. */
export const FILL_NAMES: ChildOrder = [
  "noFill",
  "solidFill",
  "gradFill",
  "blipFill",
  "pattFill",
  "grpFill"
]

/** In place of what fills it now. `order` is that of the parent's children, `nameOf` gives theirs their prefix. */
export function writeFill(
  parent: EditableElement,
  fill: AuthoringFill,
  order: ChildOrder,
  nameOf: (parent: EditableElement, local: string) => string = siblingName
): void {
  const local = fill.kind === "none" ? "noFill" : "solidFill"
  const element = EditableElement.create(nameOf(parent, local))
  if (fill.kind === "solid") element.insert(colorElement(element, fill.color))
  for (const name of FILL_NAMES) parent.child(name)?.remove()
  insertChildByOrder(parent, element, order)
}

/** "phClr" is for the theme's own styles. */
const SCHEME_COLORS = /^(?:(?:bg|tx|dk|lt)[12]|accent[1-6]|hlink|folHlink)$/

export function colorElement(fill: EditableElement, color: AuthoringColor): EditableElement {
  if (color.kind === "scheme" && !SCHEME_COLORS.test(color.scheme)) {
    throw new Error(`no theme has a colour '${color.scheme}'`)
  }
  const [name, value] =
    color.kind === "srgb" ? ["srgbClr", color.hex.toUpperCase()] : ["schemeClr", color.scheme]
  const element = EditableElement.create(siblingName(fill, name), { val: value })
  if (color.alpha !== undefined && color.alpha < 1) {
    const alpha = `${Math.round(color.alpha * 100_000)}`
    element.insert(EditableElement.create(siblingName(fill, "alpha"), { val: alpha }))
  }
  return element
}
