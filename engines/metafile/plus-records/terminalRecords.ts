/*
 * Plays two records that set drawing state in bulk: one carries the graphics settings and a device
 * matrix, the other a clip made of device rectangles. Both check the record's length before they
 * write to the replay context, so one that is too short leaves the state as it was. The matrix and
 * the clip land in the extension fields `tsDevice` and `tsClip`. While `tsDevice` is set,
 * plusPageToDeviceMatrix returns it in place of the world, page and container transforms.
 */
import { emptyClipShape, transformedRectShape } from "../clipping/clipShapes.ts"
import { concatClip } from "../clipping/combineClipRegions.ts"
import type { Matrix } from "../geometry/Matrix.ts"
import { pixelSnapPlusClip } from "../plus-fill/pixelSnapPlusClip.ts"
import { plusDeviceToCanvas } from "../plus/plusMatrices.ts"
import { plusRecordTable } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { plusExt } from "../plus/plusStack.ts"
import { readPointRCoord } from "../plus/readPlusPoints.ts"
import { withFewShapes } from "../replay-clip/combineClip.ts"
import { effectivePlusClip, reapplyPlusClip } from "../replay-clip/reapplyClipRegion.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

/** In device pixels. */
type DeviceRect = readonly [left: number, top: number, right: number, bottom: number]

const HAS_PALETTE = 1
/**
 * The matrix is the last field that is read: 16 + 6 * 4 = 40 bytes.
 */
const SIZE = 40
const SIZE_WITH_PALETTE = 296
/** Smoothing modes that smooth. */
const SMOOTH = new Set([2, 4, 5])

/** The records with which a terminal server hands over a whole state at once. */
export const plusTerminalRecords = plusRecordTable({
  [PLUS.setTsGraphics]: setTsGraphics,
  [PLUS.setTsClip]: setTsClip
})

function setTsGraphics(rCtx: ReplayContext, _: number, dataOff: number, dataSize: number): void {
  const { view } = rCtx
  if (dataSize < SIZE) return
  const hasPalette = (view.getUint32(dataOff, true) & HAS_PALETTE) !== 0
  if (hasPalette && dataSize < SIZE_WITH_PALETTE) return
  const byte = (offset: number) => view.getUint8(dataOff + offset)
  rCtx.antiAlias = SMOOTH.has(byte(4))
  rCtx.textRenderingHint = byte(5)
  rCtx.interpolationMode = byte(14)
  const ext = plusExt(rCtx)
  ext.compositingMode = byte(6)
  ext.compositingQuality = byte(7)
  ext.renderingOrigin = {
    x: view.getInt16(dataOff + 8, true),
    y: view.getInt16(dataOff + 10, true)
  }
  ext.textContrast = view.getUint16(dataOff + 12, true)
  const at = (index: number) => view.getFloat32(dataOff + 16 + index * 4, true)
  const worldToDevice: Matrix = [at(0), at(1), at(2), at(3), at(4), at(5)]
  // One NaN or infinity among the six keeps the former `tsDevice`, though the settings above are
  // already in force.
  if (worldToDevice.every(Number.isFinite)) ext.tsDevice = worldToDevice
}

function setTsClip(rCtx: ReplayContext, flags: number, dataOff: number, dataSize: number): void {
  const rects = readClipRects(rCtx.view, flags, dataOff, dataOff + dataSize)
  if (!rects) return
  // The rectangles are in device pixels already, so the world and page transforms must stay out of
  // this matrix.
  const matrix = plusDeviceToCanvas(rCtx)
  const shapes = rects
    .filter(([left, top, right, bottom]) => right > left && bottom > top)
    .map(([left, top, right, bottom]) =>
      transformedRectShape(left, top, right - left, bottom - top, matrix)
    )
  // A single rectangle keeps its own shape. Several are merged into one shape with all their
  // commands, so that they reach the clip as one entry. With none left, the empty shape stands in.
  const [only, ...others] = shapes
  const cmds = shapes.flatMap((shape) => shape.cmds)
  const shape = others.length > 0 ? { ...emptyClipShape(), cmds } : (only ?? emptyClipShape())
  const narrowed = concatClip(effectivePlusClip(rCtx), pixelSnapPlusClip(rCtx, [shape]))
  plusExt(rCtx).tsClip = withFewShapes(rCtx, narrowed)
  // This call gets nothing but the context, so `tsClip` has to be stored before it.
  reapplyPlusClip(rCtx)
}

const PACKED = 0x8000
const COUNT = 0x7fff

/** The rectangles of a clip record, or null when they don't fit. */
function readClipRects(
  view: DataView,
  flags: number,
  at: number,
  end: number
): readonly DeviceRect[] | null {
  const count = flags & COUNT
  if ((flags & PACKED) === 0) {
    // A count of 0 passes and gives an empty list, which clips with the empty shape; null leaves
    // the clip untouched.
    if (at + count * 8 > end) return null
    const side = (rect: number, index: number) => view.getInt16(at + rect * 8 + index * 2, true)
    return Array.from({ length: count }, (_, i) => [side(i, 0), side(i, 1), side(i, 2), side(i, 3)])
  }
  const rects: DeviceRect[] = []
  let next = at
  let [left, top, right] = [0, 0, 0]
  while (rects.length < count) {
    const steps: number[] = []
    for (let side = 0; side < 4; side++) {
      const step = readPointRCoord(view, next, end)
      if (!step) return null
      steps.push(step.value)
      next += step.size
    }
    // Each side counts from that of the rectangle before, but the bottom from the top.
    const [dLeft = 0, dTop = 0, dRight = 0, height = 0] = steps
    // After [1, 1, 3, 2], the steps 4, -1, 3, 3 give left 5, top 0, right 6 and bottom 0 + 3 = 3.
    left += dLeft
    top += dTop
    right += dRight
    rects.push([left, top, right, top + height])
  }
  return rects
}
