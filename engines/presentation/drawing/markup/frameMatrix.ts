/*
 * Composes the matrix that takes a point of an element's own box, in pixels, to its place outside:
 * mirrored first, then turned about the box's centre, then moved by the offset.
 */
import type { RendererTransform } from "../model/RendererSlide.ts"
import { emuToPixels } from "./emuToPixels.ts"
import { frameSize } from "./frameSize.ts"
import { type Matrix, multiplyMatrices, translation } from "./matrix.ts"
import { turnAbout } from "./turnAbout.ts"

/** What `buildTransformAttr` writes, as a matrix. */
export function frameMatrix(transform: RendererTransform): Matrix {
  const { offsetX, offsetY, rotation, flipH, flipV } = transform
  const { width, height } = frameSize(transform)
  // A mirrored axis is shifted back into the box: at width 100, `flipH` takes x = 30 to -30 + 100
  // = 70.
  return multiplyMatrices(
    translation(emuToPixels(offsetX), emuToPixels(offsetY)),
    turnAbout(rotation, width / 2, height / 2),
    [flipH ? -1 : 1, 0, 0, flipV ? -1 : 1, flipH ? width : 0, flipV ? height : 0]
  )
}
