import {
  type ChildOrder,
  drawingName,
  type EditableElement,
  ensureChildInOrder
} from "../../office-files/index.ts"

/** What is cut off at each side, in thousandths of a percent. A negative inset leaves a margin instead. */
export interface PictureInsets {
  readonly left?: number
  readonly top?: number
  readonly right?: number
  readonly bottom?: number
}

const WHOLE = 100_000
const SIDES = [
  ["left", "l"],
  ["top", "t"],
  ["right", "r"],
  ["bottom", "b"]
] as const
const IN_PICTURE_FILL: ChildOrder = ["blip", "srcRect", "tile", "stretch"]

/** The `a:srcRect` of a picture or of a picture fill. */
export function writeCrop(fill: EditableElement, insets: PictureInsets): void {
  for (const [side] of SIDES) {
    if (!Number.isSafeInteger(insets[side] ?? 0)) {
      throw new Error(`crop.${side} must be an integer OOXML percentage`)
    }
  }
  const { left = 0, top = 0, right = 0, bottom = 0 } = insets
  if (left + right >= WHOLE) throw new Error(`left + right must be less than ${WHOLE}`)
  if (top + bottom >= WHOLE) throw new Error(`top + bottom must be less than ${WHOLE}`)
  const hasCrop = SIDES.some(([side]) => insets[side])
  if (!hasCrop && !fill.child("srcRect")) return
  const rectangle = ensureChildInOrder(fill, drawingName(fill, "srcRect"), IN_PICTURE_FILL)
  for (const [side, name] of SIDES) {
    rectangle.set(name, insets[side] ? `${insets[side]}` : undefined)
  }
}
