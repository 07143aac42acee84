/*
 * Turns GDI clip records into shapes in surface pixels and combines them with the clip in force.
 * Rectangles in logical units go through the current mapping, while stored regions are in device
 * units and take just the bounds and scale of the picture. Edges are rounded where whole pixels
 * are clipped. Moving the clip replaces the region and then has to apply it to the surface again.
 */
import {
  emptyClipShape,
  rectClipShape,
  rectsClipShape,
  transformedRectShape,
  translateClipRegion
} from "../clipping/clipShapes.ts"
import { opOfRegionMode } from "../clipping/regionModes.ts"
import type { ClipRegion, ClipShape } from "../geometry/ClipRegion.ts"
import { clipsWholePixels } from "../plus-fill/pixelSnapPlusClip.ts"
import { combineClip } from "../replay-clip/combineClip.ts"
import { reapplyPlusClip } from "../replay-clip/reapplyClipRegion.ts"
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
    // The header, the size of the region data and the mode must be there; the region itself may be
    // missing.
    if (recSize < 16) return
    const { view } = rCtx
    const size = view.getUint32(dataOff, true)
    const op = opOfRegionMode(view.getUint32(dataOff + 4, true))
    // A size of 0 means that no region is given. This is passed on as null, which differs from a
    // region without rectangles.
    combineClip(rCtx, size === 0 ? null : readDeviceRegion(rCtx, dataOff + 8, size), op)
  }
})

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
  // A turned rectangle has no upright edges to round, so it is kept as a transformed shape.
  if (hasWorldRotation(rCtx)) {
    return transformedRectShape(left, top, right - left, bottom - top, gdiDeviceMatrix(rCtx))
  }
  // GDI clips whole pixels.
  const snap = clipsWholePixels(rCtx) ? Math.round : (value: number) => value
  const x = snap(gmx(rCtx, left))
  const y = snap(gmy(rCtx, top))
  // Width and height come from the rounded edges, so neighbours meet without a gap. Edges at 1.4
  // and 3.6 become 1 and 4, a width of 3, where rounding the width of 2.2 would give 2.
  return rectClipShape(x, y, snap(gmx(rCtx, right)) - x, snap(gmy(rCtx, bottom)) - y)
}

/** Its rectangles are in device units, whatever the mapping. */
function readDeviceRegion(rCtx: ReplayContext, at: number, size: number): ClipRegion {
  const { bounds, sx, sy } = rCtx
  const snap = clipsWholePixels(rCtx) ? Math.round : (value: number) => value
  const rects = readRegionRects(rCtx.view, at, size).map(([left, top, right, bottom]) => {
    const x = snap((left - bounds.left) * sx)
    const y = snap((top - bounds.top) * sy)
    return {
      x,
      y,
      w: snap((right - bounds.left) * sx) - x,
      h: snap((bottom - bounds.top) * sy) - y
    }
  })
  // Without rectangles the region covers nothing, so it becomes an empty shape instead of null.
  return [rects.length > 0 ? rectsClipShape(rects) : emptyClipShape()]
}

/** The region moves by whole device pixels. */
function handleOffsetClipRgn(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  // Without a clip there is nothing to move.
  if (recSize < 16 || !rCtx.clipRegion) return
  const m = gdiDeviceMatrix(rCtx)
  // Surface pixels for one device unit; 1 stands in for 0, which would divide by zero below.
  const px = rCtx.sx || 1
  const py = rCtx.sy || 1
  const x = rCtx.view.getInt32(dataOff, true) * m[0]
  const y = rCtx.view.getInt32(dataOff + 4, true) * m[3]
  // Rounds the shift in device units and scales it back: with 2 pixels a unit, 5 pixels are 2.5
  // units, which round to 3 and move the clip by 6.
  rCtx.clipRegion = translateClipRegion(
    rCtx.clipRegion,
    Math.round(x / px) * px,
    Math.round(y / py) * py
  )
  reapplyPlusClip(rCtx)
}
