/*
 * Plays the records that change the clip and those that paint regions. Rectangles and regions
 * become shapes for combineClip, while an offset moves the existing clip itself. A region is
 * fetched by regionAt, which charges the budget, and painted by paintRects, which fills it as one
 * path under a temporary copy of the state. Regions keep logical coordinates in their slots, so
 * the mapping at the time of use decides where they lie.
 */
import { translateClipRegion, transformedRectShape } from "../clipping/clipShapes.ts"
import { clipRectShape } from "../fills/clipRecords.ts"
import { regionFrame } from "../fills/regionFrame.ts"
import type { ClipShape } from "../geometry/ClipRegion.ts"
import { replayAsFigures, type PathCommand } from "../geometry/pathCommands.ts"
import { combineClip } from "../replay-clip/combineClip.ts"
import { reapplyPlusClip } from "../replay-clip/reapplyClipRegion.ts"
import type { GdiRegion } from "../replay/GdiObject.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import { paintGdiShape } from "../shapes/paintGdiShape.ts"
import { onSurface } from "../shapes/pathRecords.ts"
import { selectResolved } from "./colors.ts"
import type { WmfPlayer } from "./WmfPlayer.ts"
import { withWords, wmfRecordTable } from "./wmfRecordFamily.ts"
import { META } from "./wmfRecordTypes.ts"

const INVERT = 6
/** What a rectangle of a region costs each time that it is used, in pixels. */
const RECT_COST = 500

/** The records that clip, and those that paint regions. */
export const wmfClipRecords = wmfRecordTable({
  [META.intersectClipRect]: withWords(4, (p, b = 0, r = 0, t = 0, l = 0) =>
    combineClip(p.rCtx, [clipRectShape(p.rCtx, l, t, r, b)], "intersect")
  ),
  [META.excludeClipRect]: withWords(4, (p, b = 0, r = 0, t = 0, l = 0) =>
    combineClip(p.rCtx, [clipRectShape(p.rCtx, l, t, r, b)], "exclude")
  ),
  [META.offsetClipRgn]: withWords(2, (p, y = 0, x = 0) => wmfOffsetClipRgn(p, x, y)),
  [META.selectClipRegion]: withWords(1, (p, slot = 0) => {
    // Null, for a slot without a region or a spent budget, is passed on as it is in place of a
    // list of shapes.
    const region = regionAt(p, slot)
    combineClip(p.rCtx, region && [regionShape(p, region.rects)], "replace")
  }),
  [META.paintRegion]: withWords(1, (p, slot = 0) => paintRects(p, regionAt(p, slot)?.rects ?? [])),
  [META.fillRegion]: withWords(2, (p, slot = 0, brush = 0) =>
    paintRects(p, regionAt(p, slot)?.rects ?? [], brush)
  ),
  [META.frameRegion]: withWords(4, (p, slot = 0, brush = 0, h = 0, w = 0) => {
    const rects = regionAt(p, slot)?.rects ?? []
    paintRects(p, regionFrame(rects, w, h, p.rCtx.budget), brush)
  }),
  [META.invertRegion]: withWords(1, (p, slot = 0) => {
    const { state } = p.rCtx
    const { rop2 } = state
    // Must be set before paintRects, which copies the state for its painting and then puts this
    // same object back, so the last line restores the mode on the live state.
    state.rop2 = INVERT
    paintRects(p, regionAt(p, slot)?.rects ?? [])
    state.rop2 = rop2
  })
})

/** The region in a slot, as long as the budget has room for it: one region can be painted thousands of times. */
function regionAt({ objects, rCtx }: WmfPlayer, slot: number): GdiRegion | null {
  const object = objects[slot]
  if (object?.kind !== "region") return null
  // Charged at each use, not once: a region of 3 rectangles takes 1500 pixels every time.
  return rCtx.budget.takePixels(object.rects.length * RECT_COST) ? object : null
}

function regionShape({ rCtx }: WmfPlayer, rects: GdiRegion["rects"]): ClipShape {
  const m = gdiDeviceMatrix(rCtx)
  const cmds: readonly PathCommand[] = rects.flatMap(
    ([left, top, right, bottom]) =>
      transformedRectShape(left, top, right - left, bottom - top, m).cmds
  )
  // With even-odd filling, places where two rectangles overlap would drop out.
  return { cmds, fillRule: "nonzero", simple: rects.length === 1 }
}

/** The clip moves by whole device units. */
function wmfOffsetClipRgn(p: WmfPlayer, x: number, y: number): void {
  const { rCtx, kx, ky } = p
  if (!rCtx.clipRegion) return
  const m = gdiDeviceMatrix(rCtx)
  // An offset is a distance, so just the scale of the matrix counts. With kx 0.5, a move of 3.3
  // surface pixels is 6.6 device units, rounded to 7, which gives 3.5 pixels.
  const dx = Math.round((m[0] * x) / kx) * kx
  const dy = Math.round((m[3] * y) / ky) * ky
  rCtx.clipRegion = translateClipRegion(rCtx.clipRegion, dx, dy)
  reapplyPlusClip(rCtx)
}

/** With the brush of a slot, which must hold one, or with the current one. */
function paintRects(p: WmfPlayer, rects: GdiRegion["rects"], brushSlot?: number): void {
  const object = brushSlot === undefined ? null : p.objects[brushSlot]
  if (brushSlot !== undefined && object?.kind !== "brush") return
  const before = p.rCtx.state
  // The brush is selected into this copy, and p.brush is not touched, so the picture's own brush
  // is current again once the old state is put back.
  p.rCtx.state = { ...before }
  if (object?.kind === "brush") selectResolved(p, object)
  const { cmds } = regionShape(p, rects)
  paintGdiShape(p.rCtx, {
    build: (target, map) => replayAsFigures(target, cmds, map),
    place: onSurface,
    fill: true,
    stroke: false
  })
  p.rCtx.state = before
}
