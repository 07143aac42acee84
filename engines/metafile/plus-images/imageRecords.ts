/*
 * Handles the EMF+ records that draw an image, plus the one that carries an effect. Both drawing
 * handlers reduce their destination to three corners and hand them to draw, which builds the
 * matrix from the source rectangle to world units, asks for a resampling spec and passes the
 * result on to drawPlusImage. An effect record has to come before the image it changes, since it
 * only leaves the parsed effect in rCtx.ext.
 */
import { mulMatrix, type Matrix, type Point } from "../geometry/Matrix.ts"
import { plusWorldMatrix } from "../plus/plusMatrices.ts"
import { plusRecordTable } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { readRecordPoints, readRectFromView } from "../plus/readPlusPoints.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { drawPlusImage } from "./drawPlusImage.ts"
import { parseImageEffect } from "./effects/parseImageEffect.ts"
import { imageResampleSpec } from "./imageResampleSpec.ts"

const COMPRESSED = 0x4000

/** The records that draw images, and the one that names an effect for the next of them. */
export const plusImageRecords = plusRecordTable({
  [PLUS.serializableObject]: (rCtx, _, dataOff, dataSize) => {
    rCtx.ext ??= {}
    // An effect that cannot be parsed clears one still waiting, because the field is overwritten
    // either way.
    rCtx.ext.pendingEffect = parseImageEffect(rCtx.view, dataOff, dataSize) ?? undefined
  },
  [PLUS.drawImage]: (rCtx, flags, dataOff, dataSize) => {
    const compressed = (flags & COMPRESSED) !== 0
    // The rectangle starts at byte 24 and takes 8 bytes when compressed, otherwise 16, hence 32
    // and 40.
    if (dataSize < (compressed ? 32 : 40)) return
    const { x, y, w, h } = readRectFromView(rCtx.view, dataOff + 24, compressed)
    const corners = [
      { x, y },
      { x: x + w, y },
      { x, y: y + h }
    ]
    draw(rCtx, flags, dataOff, corners, false)
  },
  [PLUS.drawImagePoints]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 28) return
    const { view } = rCtx
    const count = view.getUint32(dataOff + 24, true)
    const corners = readRecordPoints(view, dataOff + 28, dataOff + dataSize, count, flags)
    draw(rCtx, flags, dataOff, corners, true)
  }
})

/** Draws the source rectangle between its top left, top right and bottom left corners. */
function draw(
  rCtx: ReplayContext,
  flags: number,
  dataOff: number,
  [topLeft, topRight, bottomLeft]: readonly Point[],
  pointsForm: boolean
): void {
  const source = readRectFromView(rCtx.view, dataOff + 8, false)
  const image = rCtx.objectTable.get(flags & 0xff)
  if (image?.kind !== "plus-image" || !topLeft || !topRight || !bottomLeft) return
  if (source.w === 0 || source.h === 0) return
  // One source unit moves by (a, b) across and by (c, d) down: a source 2 wide drawn from x 10 to
  // 50 gives a = 20, b = 0.
  const [a, b] = [(topRight.x - topLeft.x) / source.w, (topRight.y - topLeft.y) / source.w]
  const [c, d] = [(bottomLeft.x - topLeft.x) / source.h, (bottomLeft.y - topLeft.y) / source.h]
  const toWorld: Matrix = [
    a,
    b,
    c,
    d,
    topLeft.x - a * source.x - c * source.y,
    topLeft.y - b * source.x - d * source.y
  ]
  const resample = imageResampleSpec(rCtx, dataOff, image.type === 2, toWorld, pointsForm)
  drawPlusImage(rCtx, image, source, mulMatrix(toWorld, plusWorldMatrix(rCtx)), resample)
}
