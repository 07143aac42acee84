import type { ClipRegion, ClipShape } from "../clipping/ClipRegion.ts"
import {
  emptyClipShape,
  rectClipShape,
  rectsClipShape,
  transformedRectShape,
  translateClipRegion
} from "../clipping/clipShapes.ts"
import { combineClipRegions } from "../clipping/combineClipRegions.ts"
import { reapplyPlusClip } from "../clipping/reapplyClipRegion.ts"
import { opOfRegionMode } from "../clipping/regionModes.ts"
import { scanlineCombine, type CombineOp } from "../clipping/scanlineRegions.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { gdiDeviceMatrix, gmx, gmy, hasWorldRotation } from "../replay/mapping.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { readRegionRects } from "./readRegionRects.ts"

/** The records that change the clip region. */
export const handleEmfGdiClipRecord = recordFamily({
  [EMR.intersectClipRect]: (rCtx, dataOff, recSize) => {
    if (recSize >= 24) combineClip(rCtx, [readClipRectShape(rCtx, dataOff)], "intersect")
  },
  [EMR.excludeClipRect]: (rCtx, dataOff, recSize) => {
    if (recSize >= 24) combineClip(rCtx, [readClipRectShape(rCtx, dataOff)], "exclude")
  },
  [EMR.offsetClipRgn]: handleOffsetClipRgn,
  [EMR.extSelectClipRgn]: (rCtx, dataOff, recSize) => {
    if (recSize < 16) return
    const { view } = rCtx
    const size = view.getUint32(dataOff, true)
    const op = opOfRegionMode(view.getUint32(dataOff + 4, true))
    combineClip(rCtx, size === 0 ? null : readDeviceRegion(rCtx, dataOff + 8, size), op)
  }
})

/** A clip of more shapes than this becomes one of whole pixels, since each change puts all of them anew. */
const MOST_SHAPES = 12
/** What a corner of the clip costs, in pixels. */
const CORNER_COST = 200

export function combineClip(rCtx: ReplayContext, incoming: ClipRegion | null, op: CombineOp): void {
  const domain = { x: 0, y: 0, w: rCtx.canvasW, h: rCtx.canvasH }
  const { region } = combineClipRegions(rCtx.clipRegion, incoming, op, domain)
  const corners = (region ?? []).reduce((sum, { cmds }) => sum + cmds.length, 0)
  if (!rCtx.budget.takePixels(corners * CORNER_COST)) return
  const isLong = region !== null && region.length > MOST_SHAPES
  rCtx.clipRegion = isLong ? scanlineCombine(region, null, "intersect", domain).region : region
  reapplyPlusClip(rCtx)
}

function readClipRectShape(rCtx: ReplayContext, dataOff: number): ClipShape {
  const at = (index: number) => rCtx.view.getInt32(dataOff + index * 4, true)
  return clipRectShape(rCtx, at(0), at(1), at(2), at(3))
}

/** A logical rectangle as a clip shape. */
export function clipRectShape(
  rCtx: ReplayContext,
  left: number,
  top: number,
  right: number,
  bottom: number
): ClipShape {
  if (hasWorldRotation(rCtx)) {
    return transformedRectShape(left, top, right - left, bottom - top, gdiDeviceMatrix(rCtx))
  }
  // GDI clips whole pixels.
  const snap = rCtx.gdiAntialias === false ? Math.round : (value: number) => value
  const x = snap(gmx(rCtx, left))
  const y = snap(gmy(rCtx, top))
  return rectClipShape(x, y, snap(gmx(rCtx, right)) - x, snap(gmy(rCtx, bottom)) - y)
}

/** Its rectangles are in device units, whatever the mapping. */
function readDeviceRegion(rCtx: ReplayContext, at: number, size: number): ClipRegion {
  const { bounds, sx, sy } = rCtx
  const rects = readRegionRects(rCtx.view, at, size).map(([left, top, right, bottom]) => ({
    x: (left - bounds.left) * sx,
    y: (top - bounds.top) * sy,
    w: (right - left) * sx,
    h: (bottom - top) * sy
  }))
  return [rects.length > 0 ? rectsClipShape(rects) : emptyClipShape()]
}

/** The region moves by whole device pixels. */
function handleOffsetClipRgn(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 16 || !rCtx.clipRegion) return
  const m = gdiDeviceMatrix(rCtx)
  const px = rCtx.sx || 1
  const py = rCtx.sy || 1
  const x = rCtx.view.getInt32(dataOff, true) * m[0]
  const y = rCtx.view.getInt32(dataOff + 4, true) * m[3]
  rCtx.clipRegion = translateClipRegion(
    rCtx.clipRegion,
    Math.round(x / px) * px,
    Math.round(y / py) * py
  )
  reapplyPlusClip(rCtx)
}
