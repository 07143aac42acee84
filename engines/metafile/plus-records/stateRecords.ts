/*
 * Keeps the state that drawing depends on: the world and page transforms, the quality settings and
 * the stack of saved states and containers. Nothing is drawn here; a record only changes what the
 * records after it will find, so their order matters. Two wrappers check the length and decode the
 * data before a change is made, so a record that is too short leaves the state as it was.
 */
import { IDENTITY, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { containerRectTransform } from "../plus/plusMatrices.ts"
import { plusRecordTable, type PlusRecordHandler } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { beginContainer, plusExt, popState, pushState } from "../plus/plusStack.ts"
import { readRectFromView } from "../plus/readPlusPoints.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

const APPEND = 0x2000

/** The records that place EMF+ drawings, save and restore, and set how things are drawn. */
export const plusStateRecords = plusRecordTable({
  [PLUS.save]: withId(pushState),
  [PLUS.restore]: withId(popState),
  [PLUS.endContainer]: withId(popState),
  [PLUS.beginContainerNoParams]: withId((rCtx, id) => beginContainer(rCtx, id, null)),
  [PLUS.beginContainer]: (rCtx, flags, dataOff, dataSize) => {
    // Two rectangles of four floats and the id after them: 16 + 16 + 4 bytes.
    if (dataSize < 36) return
    const dst = readRectFromView(rCtx.view, dataOff, false)
    const src = readRectFromView(rCtx.view, dataOff + 16, false)
    const id = rCtx.view.getUint32(dataOff + 32, true)
    beginContainer(rCtx, id, containerRectTransform(dst, src, flags & 0xff))
  },
  [PLUS.setWorldTransform]: withFloats(6, (rCtx, _, floats) => {
    // The cast holds because `withFloats` passes exactly six numbers, in an array made for this
    // record alone.
    rCtx.worldTransform = floats as unknown as Matrix
  }),
  [PLUS.resetWorldTransform]: (rCtx) => {
    rCtx.worldTransform = IDENTITY
  },
  [PLUS.multiplyWorldTransform]: withFloats(6, (rCtx, flags, floats) =>
    multiplyWorld(rCtx, flags, floats as unknown as Matrix)
  ),
  [PLUS.translateWorldTransform]: withFloats(2, (rCtx, flags, [dx = 0, dy = 0]) =>
    multiplyWorld(rCtx, flags, [1, 0, 0, 1, dx, dy])
  ),
  [PLUS.scaleWorldTransform]: withFloats(2, (rCtx, flags, [kx = 1, ky = 1]) =>
    multiplyWorld(rCtx, flags, [kx, 0, 0, ky, 0, 0])
  ),
  [PLUS.rotateWorldTransform]: withFloats(1, (rCtx, flags, [degrees = 0]) => {
    // A turn of 90 degrees gives about [0, 1, -1, 0, 0, 0], which takes the x axis to the y axis:
    // clockwise where y points down.
    const angle = (degrees * Math.PI) / 180
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    multiplyWorld(rCtx, flags, [cos, sin, -sin, cos, 0, 0])
  }),
  [PLUS.setPageTransform]: withFloats(1, (rCtx, flags, [scale = 1]) => {
    rCtx.pageUnit = flags & 0xff
    rCtx.pageScale = scale
  }),
  [PLUS.setAntiAliasMode]: (rCtx, flags) => {
    rCtx.antiAlias = (flags & 1) !== 0
  },
  [PLUS.setInterpolationMode]: (rCtx, flags) => {
    rCtx.interpolationMode = flags & 0xff
  },
  [PLUS.setPixelOffsetMode]: (rCtx, flags) => {
    rCtx.pixelOffsetMode = flags & 0xff
  },
  [PLUS.setTextRenderingHint]: (rCtx, flags) => {
    rCtx.textRenderingHint = flags & 0xff
  },
  [PLUS.setCompositingMode]: (rCtx, flags) => {
    plusExt(rCtx).compositingMode = flags & 0xff
  },
  [PLUS.setCompositingQuality]: (rCtx, flags) => {
    plusExt(rCtx).compositingQuality = flags & 0xff
  },
  [PLUS.setTextContrast]: (rCtx, flags) => {
    // Contrast takes twelve bits where the modes take eight, as its values in EMF+ go well beyond
    // 255.
    plusExt(rCtx).textContrast = flags & 0xfff
  },
  [PLUS.setRenderingOrigin]: (rCtx, _, dataOff, dataSize) => {
    if (dataSize < 8) return
    plusExt(rCtx).renderingOrigin = {
      x: rCtx.view.getInt32(dataOff, true),
      y: rCtx.view.getInt32(dataOff + 4, true)
    }
  }
})

function withId(change: (rCtx: ReplayContext, stackId: number) => void): PlusRecordHandler {
  return (rCtx, _, dataOff, dataSize) => {
    // The id of a saved state is a full 32-bit number in the data, unlike object ids, which are
    // the low byte of the flags.
    if (dataSize >= 4) change(rCtx, rCtx.view.getUint32(dataOff, true))
  }
}

/** For records of floats; one that is no number would make the rest of the picture vanish. */
function withFloats(
  count: number,
  change: (rCtx: ReplayContext, flags: number, floats: readonly number[]) => void
): PlusRecordHandler {
  return (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < count * 4) return
    const floats = Array.from({ length: count }, (_, index) =>
      rCtx.view.getFloat32(dataOff + index * 4, true)
    )
    // A single bad float drops the whole record, so no transform is ever set in part.
    if (floats.every((value) => Number.isFinite(value))) change(rCtx, flags, floats)
  }
}

function multiplyWorld(rCtx: ReplayContext, flags: number, matrix: Matrix): void {
  // Without the flag the new matrix acts on points before the current one, with it after. Under a
  // world scale of 2, a translation by 10 moves drawings by 20 when put in front, but by 10 when
  // appended.
  rCtx.worldTransform =
    flags & APPEND ? mulMatrix(rCtx.worldTransform, matrix) : mulMatrix(matrix, rCtx.worldTransform)
}
