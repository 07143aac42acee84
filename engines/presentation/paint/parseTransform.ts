/*
 * Turns the "xfrm" child of a shape's properties into a position and size in EMU, with rotation
 * and flips where they are given.
 */
import { asOoxmlAngle } from "../units.ts"
import { withoutUndefined } from "../withoutUndefined.ts"
import { emuAttr, getAttr, getChild, isTrue, numericAttr } from "../xml/readXml.ts"
import type { XmlNode } from "../xml/XmlElement.ts"
import type { SourceTransform } from "./SourceTransform.ts"

/** Of a "spPr", a "grpSpPr" or a frame. Without a whole place there is no transform. */
export function parseTransform(properties: XmlNode | undefined): SourceTransform | undefined {
  const node = getChild(properties, "xfrm")
  const offset = getChild(node, "off")
  const extent = getChild(node, "ext")
  const offsetX = emuAttr(offset, "x")
  const offsetY = emuAttr(offset, "y")
  const width = emuAttr(extent, "cx")
  const height = emuAttr(extent, "cy")
  // An offset or extent of 0 is a value like any other; one missing number among the four drops
  // the transform, with its rotation and flips.
  if (offsetX === undefined || offsetY === undefined || width === undefined || height === undefined)
    return undefined
  const rotation = numericAttr(node, "rot")
  // A flip that is false becomes undefined, so an unflipped shape has no flip property instead of
  // a false one.
  return withoutUndefined({
    offsetX,
    offsetY,
    width,
    height,
    rotation: rotation === undefined ? undefined : asOoxmlAngle(rotation),
    flipHorizontal: isTrue(getAttr(node, "flipH")) || undefined,
    flipVertical: isTrue(getAttr(node, "flipV")) || undefined
  })
}
