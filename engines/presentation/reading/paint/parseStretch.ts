/*
 * Reads the insets of a stretched picture as fractions, so 25000 becomes 0.25; a negative inset is
 * kept, and four zero or missing ones give undefined.
 */
import { getChild, numericAttr, type XmlNode } from "../../../office-files/index.ts"
import type { StretchRectangle } from "./SourceFill.ts"

/** Nothing for a picture that fills its whole box. */
export function parseStretch(stretch: XmlNode | undefined): StretchRectangle | undefined {
  const rectangle = getChild(stretch, "fillRect")
  const [left, top, right, bottom] = ["l", "t", "r", "b"].map(
    (side) => (numericAttr(rectangle, side) ?? 0) / 100000
  ) as [number, number, number, number]
  return left || top || right || bottom ? { left, top, right, bottom } : undefined
}
