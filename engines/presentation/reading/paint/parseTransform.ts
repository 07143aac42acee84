import {
  asOoxmlAngle,
  emuAttr,
  getAttr,
  getChild,
  isTrue,
  type Mutable,
  numericAttr,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SourceTransform } from "./SourceTransform.ts"

/** Of a "spPr", a "grpSpPr" or a frame. Without a whole place there is no transform. */
export function parseTransform(properties: XmlNode | undefined): SourceTransform | undefined {
  const node = getChild(properties, "xfrm")
  const box = parseBox(node, "off", "ext")
  if (!box) return undefined
  const transform: Mutable<SourceTransform> = box
  const rotation = numericAttr(node, "rot")
  if (rotation !== undefined) transform.rotation = asOoxmlAngle(rotation)
  if (isTrue(getAttr(node, "flipH"))) transform.flipHorizontal = true
  if (isTrue(getAttr(node, "flipV"))) transform.flipVertical = true
  return transform
}

/** The names are those of the children that hold the offset and the extent. */
export function parseBox(
  transform: XmlNode | undefined,
  offsetName: string,
  extentName: string
): Pick<SourceTransform, "offsetX" | "offsetY" | "width" | "height"> | undefined {
  const offset = getChild(transform, offsetName)
  const extent = getChild(transform, extentName)
  const offsetX = emuAttr(offset, "x")
  const offsetY = emuAttr(offset, "y")
  const width = emuAttr(extent, "cx")
  const height = emuAttr(extent, "cy")
  return offsetX === undefined ||
    offsetY === undefined ||
    width === undefined ||
    height === undefined
    ? undefined
    : { offsetX, offsetY, width, height }
}
