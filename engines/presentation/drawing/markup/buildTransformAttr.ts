import type { RendererTransform } from "../model/RendererSlide.ts"
import { emuToPixels } from "./emuToPixels.ts"

/** From an element's own box to the space around it: flipped first, then turned, then moved. */
export function buildTransformAttr(transform: RendererTransform): string {
  const { rotation, flipH, flipV } = transform
  const width = emuToPixels(transform.extentWidth)
  const height = emuToPixels(transform.extentHeight)
  const items = [`translate(${emuToPixels(transform.offsetX)}, ${emuToPixels(transform.offsetY)})`]
  if (rotation !== 0) items.push(`rotate(${rotation}, ${width / 2}, ${height / 2})`)
  if (flipH || flipV) {
    items.push(
      `translate(${flipH ? width : 0}, ${flipV ? height : 0})`,
      `scale(${flipH ? -1 : 1}, ${flipV ? -1 : 1})`
    )
  }
  return items.join(" ")
}
