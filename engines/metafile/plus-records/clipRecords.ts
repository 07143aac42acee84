/*
 * Turns each clip record into shapes in surface pixels and merges them into the clip region of the
 * replay. Rectangles, paths and stored regions go through the world matrix as it stands when the
 * record plays. They share one way in, which snaps them and takes the mode from the flags; reset
 * and offset write the region themselves and must then reapply it.
 */
import { translateClipRegion, transformedRectShape } from "../clipping/clipShapes.ts"
import { opOfPlusMode } from "../clipping/regionModes.ts"
import type { ClipRegion } from "../geometry/ClipRegion.ts"
import { pixelSnapPlusClip } from "../plus-fill/pixelSnapPlusClip.ts"
import { flattenRegionNode, plusPathShape } from "../plus/flattenRegionNode.ts"
import { pathAt } from "../plus/pathAt.ts"
import { plusWorldMatrix } from "../plus/plusMatrices.ts"
import { plusRecordTable } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { readRectFromView } from "../plus/readPlusPoints.ts"
import { combineClip, surfaceDomain } from "../replay-clip/combineClip.ts"
import { reapplyPlusClip } from "../replay-clip/reapplyClipRegion.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

/** The records that clip EMF+ drawings. */
export const plusClipRecords = plusRecordTable({
  [PLUS.resetClip]: (rCtx) => {
    rCtx.clipRegion = null
    reapplyPlusClip(rCtx)
  },
  [PLUS.setClipRect]: (rCtx, flags, dataOff, dataSize) => {
    if (dataSize < 16) return
    const { x, y, w, h } = readRectFromView(rCtx.view, dataOff, false)
    combine(rCtx, [transformedRectShape(x, y, w, h, plusWorldMatrix(rCtx))], flags)
  },
  [PLUS.setClipPath]: (rCtx, flags) => {
    const path = pathAt(rCtx, flags)
    if (path) combine(rCtx, [plusPathShape(path, plusWorldMatrix(rCtx))], flags)
  },
  [PLUS.setClipRegion]: (rCtx, flags) => {
    const region = rCtx.objectTable.get(flags & 0xff)
    if (region?.kind !== "plus-region") return
    const world = plusWorldMatrix(rCtx)
    const flat = flattenRegionNode(region.root, world, 0, surfaceDomain(rCtx), rCtx.budget)
    combine(rCtx, flat.region, flags)
  },
  [PLUS.offsetClip]: (rCtx, _, dataOff, dataSize) => {
    // Null is the state after a reset, without any clip, so there is nothing to move.
    if (dataSize < 8 || !rCtx.clipRegion) return
    const [a, b, c, d] = plusWorldMatrix(rCtx)
    const x = rCtx.view.getFloat32(dataOff, true)
    const y = rCtx.view.getFloat32(dataOff + 4, true)
    // An offset is a distance, so the translation of the matrix stays out of it. With a scale of 2
    // and a shift of 100, an offset of 5 moves the clip by 10, not by 110.
    rCtx.clipRegion = translateClipRegion(rCtx.clipRegion, a * x + c * y, b * x + d * y)
    reapplyPlusClip(rCtx)
  }
})

/** The mode of the combination stands in the flags. */
function combine(rCtx: ReplayContext, incoming: ClipRegion | null, flags: number): void {
  // Bits 8 to 11 hold the mode, so flags of 0x0103 give mode 1; the low byte is the id that the
  // region record looks up.
  combineClip(rCtx, pixelSnapPlusClip(rCtx, incoming), opOfPlusMode((flags >> 8) & 15))
}
