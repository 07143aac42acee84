/*
 * Paints regions as sets of rectangles: filled, framed, or combined with what is there. Each
 * handler reads its rectangles and perhaps a brush, and paintWithBrush draws them all as one
 * shape. Both the brush and the inverting mode are set in the replay state just for that drawing,
 * then put back, so later records see the state unchanged.
 */
import { selectGdiObject } from "../gdi-objects/selectGdiObject.ts"
import { stockObjects } from "../gdi-objects/stockObjects.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import type { GdiObject } from "../replay/GdiObject.ts"
import { recordFamily, type EmfRecordHandler } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { paintGdiShape } from "../shapes/paintGdiShape.ts"
import { addPolygon } from "../shapes/shapeRecords.ts"
import { readRegionRects, type RegionRect } from "./readRegionRects.ts"
import { regionFrame } from "./regionFrame.ts"

const STOCK = 0x80000000
const INVERT = 6

/** The records that paint the rectangles of a region. */
export const handleEmfGdiRegionRecord = recordFamily({
  [EMR.fillRgn]: (rCtx, dataOff, recSize) => {
    if (recSize < 32) return
    const { view } = rCtx
    const rects = readRegionRects(view, dataOff + 24, view.getUint32(dataOff + 16, true))
    paintWithBrush(rCtx, brushAt(rCtx, view.getUint32(dataOff + 20, true)), rects)
  },
  [EMR.frameRgn]: (rCtx, dataOff, recSize) => {
    if (recSize < 40) return
    const { view } = rCtx
    const rects = readRegionRects(view, dataOff + 32, view.getUint32(dataOff + 16, true))
    const brush = brushAt(rCtx, view.getUint32(dataOff + 20, true))
    const w = view.getInt32(dataOff + 24, true)
    const h = view.getInt32(dataOff + 28, true)
    // Framing happens in the region's logical units, before the corners are mapped, so w and h
    // need no scaling.
    paintWithBrush(rCtx, brush, regionFrame(rects, w, h, rCtx.budget))
  },
  [EMR.paintRgn]: paintRegion,
  [EMR.invertRgn]: (rCtx, dataOff, recSize) => {
    const { rop2 } = rCtx.state
    // Must be set before paintRegion, because paintWithBrush copies the state and the copy has to
    // carry this mode.
    rCtx.state.rop2 = INVERT
    paintRegion(rCtx, dataOff, recSize)
    rCtx.state.rop2 = rop2
  }
})

function paintRegion(...[rCtx, dataOff, recSize]: Parameters<EmfRecordHandler>): void {
  if (recSize < 28) return
  const size = rCtx.view.getUint32(dataOff + 16, true)
  paintWithBrush(rCtx, null, readRegionRects(rCtx.view, dataOff + 20, size))
}

function brushAt({ gdiObjects }: ReplayContext, index: number): GdiObject | null {
  // The high bit marks a stock object: 0x80000004 looks up stock number 4. The index is read
  // unsigned, or this comparison would fail.
  const object = index >= STOCK ? stockObjects.get(index - STOCK) : gdiObjects.get(index)
  // A missing object or one of another kind gives null, and paintWithBrush then uses the current
  // brush.
  return object?.kind === "brush" ? object : null
}

/** Paints with the given brush for this once, or with the current one. */
function paintWithBrush(
  rCtx: ReplayContext,
  brush: GdiObject | null,
  rects: readonly RegionRect[]
): void {
  const before = rCtx.state
  // Selecting the brush changes this copy, so the old state can simply be put back at the end.
  rCtx.state = { ...before }
  if (brush) selectGdiObject(rCtx.state, brush)
  paintGdiShape(rCtx, {
    build: (target, map) => {
      for (const [l, t, r, b] of rects) {
        // Mapping all four corners, not just two, keeps the rectangle right when the mapping turns
        // or skews it.
        addPolygon(target, [map(l, t), map(r, t), map(r, b), map(l, b)])
      }
    },
    fill: true,
    stroke: false
  })
  rCtx.state = before
}
